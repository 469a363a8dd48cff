// The entry "Tutorial": it opens its map, with the first nation for the person.
#include "core/persistence/scenario_files.h"
#include "i18n/translate.h"
#include "menus/file_order.h"
#include "menus/menu_entry.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"

namespace {

// Opens the first map that IsTutorial accepts; without one the press does nothing. The list is
// kept in a local because the iterator points into it.
void StartTutorial() {
    const auto maps = Utils::GetAllCustomUserMadeMaps();
    const auto tutorial = std::find_if(maps.begin(), maps.end(), IsTutorial);
    if (tutorial != maps.end()) OpenFirstBattle(*tutorial);
}

const MenuEntry kTutorialEntry({.section = MenuSection::Play,
                                .place = 5,
                                .icon = "book",
                                .caption = "btn-tutorial",
                                .press = StartTutorial,
                                .note = [] {
                                    // Worked out at each call, so the hint goes once there is a
                                    // save.
                                    return ListSaves().empty() ? Translate("txt-begin here") : QString();
                                }});

}  // namespace
