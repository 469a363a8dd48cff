// Buttons that bring armies onto the map under edit and take them away: the store, the reserve, and the tools
// for all nations.
#include "core/players/turn.h"
#include "editor/map/editor_bar.h"
#include "editor/map/editor_button.h"
#include "editor/map/hand.h"
#include "editor/map/map_tool.h"
#include "editor/map/units/garrisons.h"
#include "editor/map/units/unit_places.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"

namespace {

// Tells the author why nothing happens when no nation is chosen. Both menus below ask this before
// they touch the hand or any window, so a refused press changes nothing.
bool HasNation() {
    if (Turn::now().currPlayer) return true;
    Dialogs::ShowMessage(Translate("error-no player selected"), 2);
    return false;
}

// Opens the store, or hides it if it is already shown. The tool and the chosen hex are dropped in
// both cases, even when the press only closes the store.
void ManageStoreMenu() {
    Sounds::PlayUISound("Click");
    if (!HasNation()) return;
    Hand::now().DropTool();
    Hand::now().selectedPlacedTile = nullptr;
    StoreGO& store = *StoreGO::instance;
    // This test has to come before CloseWindow. Asked afterwards, a store that had just been
    // closed would count as hidden, and the press would open it again.
    if (store.shown()) return store.Hide();
    EditorBar::instance->CloseWindow();
    store.OpenPanelInPurchaseMode();
}

// Unlike the store, the reserve panel is called whether it is shown or not, and the decision what
// to do is left to its own ManageReserveMenu. Here only the editor's other window is closed, and
// only if the reserve isn't shown yet. The chosen hex stays chosen.
void ManageReserveMenu() {
    if (!HasNation()) return;
    Hand::now().DropTool();
    ReservePanelGO& reserve = *ReservePanelGO::instance;
    if (!reserve.shown()) EditorBar::instance->CloseWindow();
    reserve.ManageReserveMenu();
}

// The panel is given as a function, because this constant is built at program start, while
// StoreGO::instance has to be read at the time someone asks for it. The press goes through
// ManageStoreMenu, so that the check for a nation and the closing of the other window come first.
const EditorButton kStore({.group = EditorButton::Windows,
                           .place = 30,
                           .icon = "basket",
                           .caption = "txt-store",
                           .tooltip = "tooltip-editor store",
                           .panel = [] { return StoreGO::instance; },
                           .press = ManageStoreMenu});
// As with the store, the instance is read on demand and the press has its own handler.
const EditorButton kReserve({.group = EditorButton::Windows,
                             .place = 40,
                             .icon = "reserve",
                             .caption = "txt-reserve",
                             .tooltip = "tooltip-editor reserve",
                             .panel = [] { return ReservePanelGO::instance; },
                             .press = ManageReserveMenu});

// Each of these tools changes many hexes at once, so each has a question, which makes MapToolRow
// ask before it calls press. The two that fill towns share one question and differ only in the
// Garrisons value they pass on. Of the two that remove, the first empties the hexes of victory
// points, while the second also empties the armies of all nations, reserves included. None sets a
// refusal or a condition, so their buttons stay enabled even if there is nothing to fill or
// remove.
const MapTool kArmyTools[] = {MapTool({.section = MapTool::Units,
                                       .place = 10,
                                       .icon = "army",
                                       .caption = "btn-spawn units in vps",
                                       .tooltip = "tooltip-spawn units in vps",
                                       .press = [] { FillTowns(Garrisons::AnyInfantry); },
                                       .question = "confirmation.fillTowns"}),
                              MapTool({.section = MapTool::Units,
                                       .place = 20,
                                       .icon = "shield",
                                       .caption = "btn-spawn garrisons in vps",
                                       .tooltip = "tooltip-spawn garrisons in vps",
                                       .press = [] { FillTowns(Garrisons::OnlyGarrisons); },
                                       .question = "confirmation.fillTowns"}),
                              MapTool({.section = MapTool::Units,
                                       .place = 30,
                                       .icon = "trash",
                                       .caption = "btn-remove all units on vps only",
                                       .tooltip = "tooltip-remove all units vps only",
                                       .press = RemoveUnitsFromTowns,
                                       .question = "confirmation.removeTownUnits"}),
                              MapTool({.section = MapTool::Units,
                                       .place = 40,
                                       .icon = "trash",
                                       .caption = "btn-remove all units",
                                       .tooltip = "tooltip-remove all units",
                                       .press = RemoveAllUnits,
                                       .question = "confirmation.removeAllUnits"})};

}  // namespace
