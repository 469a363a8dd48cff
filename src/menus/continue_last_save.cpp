// "Continue": the newest save.
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "menus/main_menu.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"

namespace {

std::optional<QFileInfo> NewestSave() {
    try {
        return Utils::GetMostRecentSaveFile();
    } catch (const std::exception& error) {
        Log::Warning(QString::fromUtf8(error.what()));
        return std::nullopt;
    }
}

void ContinueLastSave() {
    if (const auto save = NewestSave()) OpenSave(*save);
}

const MenuEntry kContinueEntry({.place = 10,
                                .icon = "save",
                                .caption = "btn-continue",
                                .press = ContinueLastSave,
                                .isOffered = [] { return NewestSave().has_value(); },
                                .note =
                                    [] {
                                        const QFileInfo save = *NewestSave();
                                        const QString battle = BattleOf(save.filePath());
                                        return battle.isEmpty() ? Utils::GetFileNameWithoutExtension(save)
                                                                : battle;
                                    }});

}  // namespace
