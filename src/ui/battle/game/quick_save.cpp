/*
 * Saves the running battle under a name that tells the player what it holds, and reports how that
 * went. The name is put together from translated words, the scenario, the turn and the local time,
 * and stripped of characters that files can't carry. A failed save ends in a message instead of an
 * exception for the caller.
 */
#include "ui/battle/game/quick_save.h"

#include "battle/saving.h"
#include "core/persistence/game_data.h"
#include "core/persistence/reason.h"
#include "core/world/map.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"

#include <QDateTime>
#include <QRegularExpression>

namespace {

// Without characters that can't stand in a file's name.
QString Clean(QString text) {
    return text.remove(QRegularExpression(R"([\x00-\x1f\x7f:/.\\*?"<>|])"));
}

}  // namespace

void QuickSave() {
    Sounds::PlayUISound("Click");
    const Map& map = *GameData::Instance().map;
    const auto text = [](const char* key) { return Clean(Translate(key)); };
    // An h stands between hours and minutes because Clean would drop a colon and turn 14:05 into
    // 1405. Saves of one turn within the same minute get the same name.
    const QString now = QDateTime::currentDateTime().toString("dd-MM-yyyy  HH'h'mm");
    // One call of arg with all the texts fills the places in a single pass, so a %1 inside a
    // scenario's name stays as it is.
    const QString name = QString("%1 - %2 - %3 %4 (%5)")
                             .arg(text("txt-quicksave"), Clean(map.ScenarioName), text("txt-turn"),
                                  QString::number(map.turnCount), now);
    try {
        SaveBattle(Clean(name));
        Dialogs::ShowMessage(Translate("info-quicksaved"), 2);
    } catch (const std::exception& error) {
        Dialogs::ShowMessage(Translate("error-game not saved") + '\n' + ReasonOf(error), Dialogs::kUntilRead);
    }
}
