/*
 * Reads the keyboard once per frame and decides who gets a key. OnFrame offers it in turn to an
 * open dialog, the hand-over sheet, the briefing and Escape; if none of them takes it and nothing
 * waits to be read, ReadKeys goes on to the orders of the battle. There the table kShortcuts pairs
 * keys with actions, and IsMet checks what each one needs. Many actions click the button on the
 * screen, so key and button take the same path.
 */
#include "ui/battle/ui_manager.h"

#include "battle/combat/targets.h"
#include "battle/pointer/click.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/supply/supply_routes.h"
#include "battle/unit_orders.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "host/clock.h"
#include "host/controls/tooltip_host.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/pointer.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/map_looks.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/game/quick_save.h"
#include "ui/battle/map/map_switches.h"
#include "ui/battle/nations/graph_panel.h"
#include "ui/battle/news/chat_box.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/units/command_bar.h"
#include "ui/battle/units/disbanding.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/dialogs.h"
#include "ui/sound_panel.h"

static const InScene<UIManager> kUIManagerInScene({Scene::Game}, {.creation = Creation::Orders});

void UIManager::OnCreate() {
    language_ = LocalizationManager::CurrentLanguage();
    // This runs when the panels of a turn are to close. Beside the panels it resets what the last
    // player left behind: the tooltip, his place in the unit cycle and the hiding of units.
    Install(Shell::CloseTurnPanels, [] {
        PanelBar::instance->CloseWithTurn();
        TooltipHost::Dismiss();
        RestartUnitCycle();
        MapSwitches::ShowHideAllUnits(true);
    });
}

namespace {

using Keys = PlayerSettings;

// The key is a pointer to a member of PlayerSettings, not a key code, so a key that the player has
// bound anew works from the next press. Each need after Nothing includes the ones before it:
// RestingUnit asks for a selected unit that stands still, in a person's turn.
struct Shortcut {
    KeyCode Keys::*key;
    enum Needs { Nothing, Person, PersonsUnit, RestingUnit } needs;
    void (*act)();
};

UnitGO& Selected() {
    // There is no check for a missing selection. The table calls this only from entries that need
    // PersonsUnit or RestingUnit, for which IsMet has just found a selected unit; a new entry that
    // uses it must ask for one of these too.
    return *Selection::now().selectedUnitGO;
}

// The supply route is worked out first, since it decides what the unit may take. It isn't drawn.
void Resupply(void (CommandBar::*service)()) {
    CalculateSupplyRoute(Selected());
    (CommandBar::instance->*service)();
    Board::instance->overlays.supplyLine = {};
}

// Keys that need a person's turn do nothing while a panel holds the input.
const Shortcut kShortcuts[] = {
    {&Keys::Disengage, Shortcut::Person, ClearTargetedUnits},
    {&Keys::ShowBuilding, Shortcut::Nothing, [] { MapSwitches::instance->buildings.Click(); }},
    {&Keys::FocusOnSelectedUnit, Shortcut::PersonsUnit, [] { FocusOn(Selected(), 0.2f); }},
    {&Keys::SwitchNATOGraphics, Shortcut::Nothing, [] { MapSwitches::instance->nato.Click(); }},
    {&Keys::Undo, Shortcut::PersonsUnit, [] { CommandBar::instance->undo_Button.Click(); }},
    {&Keys::Quicksave, Shortcut::Nothing, QuickSave},
    {&Keys::HideAllUnits, Shortcut::Nothing, [] { MapSwitches::instance->hideUnits.Click(); }},
    {&Keys::ToggleSuppliesMap, Shortcut::Nothing, [] { MapSwitches::instance->supplyMap.Click(); }},
    {&Keys::ResupplyManpower, Shortcut::RestingUnit, [] { Resupply(&CommandBar::ResupplyHP); }},
    {&Keys::ResupplyAmmo, Shortcut::RestingUnit, [] { Resupply(&CommandBar::ResupplyAmmo); }},
    {&Keys::ResupplyFuel, Shortcut::RestingUnit, [] { Resupply(&CommandBar::ResupplyFuel); }},
    {&Keys::ResupplyAmmoAndFuel, Shortcut::RestingUnit, [] { Resupply(&CommandBar::ResupplyAmmoAndFuel); }},
    {&Keys::ShowHideGroundAirUnit, Shortcut::Nothing, [] { MapSwitches::instance->layer.Click(); }},
    {&Keys::TogglePoliticalMap, Shortcut::Nothing, [] { MapSwitches::instance->politicalMap.Click(); }},
    {&Keys::ManageMinimap, Shortcut::Nothing, [] { MapSwitches::instance->minimap.Click(); }},
    {&Keys::ToggleAISpeed, Shortcut::Nothing, [] { CommandBar::instance->aiSpeed.Click(); }},
    {&Keys::Disband, Shortcut::PersonsUnit, [] { AskToDisband(Selected().unit); }},
    {&Keys::EndTurn, Shortcut::Person, [] { CommandBar::instance->endTurn.Click(); }},
};

bool IsMet(Shortcut::Needs needs) {
    if (needs == Shortcut::Nothing) return true;
    if (!MayPersonCommand() || InputLock::isUIOpen()) return false;
    const UnitGO* selected = Selection::now().selectedUnitGO;
    // With no unit selected, only Person is met. With a selected unit on the move, PersonsUnit is
    // met as well, but RestingUnit is not.
    return needs == Shortcut::Person || (selected && !(needs == Shortcut::RestingUnit && selected->isMoving));
}

// Unselects the unit with the key for that, a right click by default, but not by clicks on the interface.
void ReadUnselect() {
    const KeyCode key = PlayerSettings::Instance().UnselectUnit;
    if (!Input::WasPressed(key) || !Input::Touches().empty() || InputLock::isUIOpen()) return;
    // The left button also works the panels, so when it is the key for unselecting, the place of
    // the pointer counts. Any other key isn't asked where the pointer is.
    const bool isOnPanel = key == KeyCode::Mouse0 && Pointer::IsOverInterface();
    if (FindUnitToCommand() && !IsForOrders(key) && !isOnPanel) UnselectUnit();
}

// While this key is held the map shows where all units are bound for. The key may be released under a panel,
// or in another nation's turn.
void ReadWaypoints() {
    const KeyCode key = PlayerSettings::Instance().Waypoints;
    auto& shown = Board::instance->overlays.withWaypoints;
    // Only the press asks for a person's turn and a free map. The release below is heard
    // regardless, or the routes of all units would stay on the map once a panel had opened.
    if (Input::WasPressed(key) && IsMet(Shortcut::Person)) {
        shown.clear();
        for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
            // Reserves are left out, and so are units without a counter on the board.
            if (unit->unitGO && !unit->IsReserve) shown.push_back(unit->unitGO);
        }
    } else if (Input::WasReleased(key)) {
        shown.clear();
        UnitGO* const selected = Selection::now().selectedUnitGO;
        // After the release the selected unit alone keeps its waypoints, unless it belongs to a
        // computer.
        if (selected && !selected->unit->OwnerPlayer->IsComputer) shown = {selected};
    }
}

void ReadSpeed() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    // If both keys go down in the same frame, faster wins. The pause is read apart from them and
    // can come on top.
    if (Input::WasPressed(settings.TimeSpeedUp)) {
        GameSpeed::instance->SpeedUp();
    } else if (Input::WasPressed(settings.TimeSlowDown)) {
        GameSpeed::instance->SlowDown();
    }
    if (Input::WasPressed(settings.PauseGame)) GameSpeed::instance->PauseUnpause();
}

void ReadUnitCycle() {
    if (InputLock::isUIOpen()) return;
    const PlayerSettings& settings = PlayerSettings::Instance();
    UnitGO* const selected = Selection::now().selectedUnitGO;
    // Sleep asks for more than skipping does: the unit must stand still and nobody may be drawing
    // on the map. A moving unit can still be skipped.
    const bool canSleep = IsMet(Shortcut::RestingUnit) && !MapLooks::IsErasingOrDrawing();
    if (canSleep && Input::WasPressed(settings.PutUnitToSleep)) {
        Sounds::PlayUISound("Click");
        CycleSleep(*selected);
    } else if (IsMet(Shortcut::PersonsUnit) && Input::WasPressed(settings.SkipUnit)) {
        ToggleSkip(*selected);
    }
    const KeyCode next[] = {settings.NextUnit, settings.NextUnitGround, settings.NextUnitAir,
                            settings.NextUnitNaval};
    // Four keys lead to the same call, which isn't told which of them was pressed. The key for the
    // previous unit is read only if none of the four went down.
    if (std::any_of(std::begin(next), std::end(next), Input::WasPressed)) {
        NextUnit();
    } else if (Input::WasPressed(settings.PreviousUnit)) {
        PrevUnit();
    }
}

bool IsExplained() {
    return BriefingPanel::instance && BriefingPanel::instance->shown();
}

// Whether the player must read or confirm something first.
bool MustKeysWait() {
    // The briefing counts here even when the hand-over sheet lies above it, whereas IsBriefing
    // leaves that case out, so that Enter and Escape don't start a briefing nobody can see yet.
    return IsExplained() || HandOverPanel::IsCovering() || EventMessageWindow::active;
}

bool IsBriefing() {
    return IsExplained() && !HandOverPanel::IsCovering();
}

}  // namespace

// Units' names are made of words of the player's language.
void UIManager::RenameUnits() {
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) unit->SetUnitCustomName();
    }
}

void UIManager::OnFrame() {
    const GameLanguages language = LocalizationManager::CurrentLanguage();
    // The exchange stores the new language and hands back the old one, so the units are renamed
    // once per change and not on each frame. OnCreate has set the first value, so a battle doesn't
    // begin with a renaming.
    if (std::exchange(language_, language) != language) RenameUnits();
    // This comes before any return below, because the release of the key must be noticed even
    // while a dialog takes the others.
    if (Turn::now().currPlayer) ReadWaypoints();
    const bool isStroke =
        MapLooks::IsErasingOrDrawing() && (Input::IsHeld(KeyCode::Mouse0) || Input::IsHeld(KeyCode::Mouse1));
    const bool isReturn = Input::WasEnterPressed();
    // During a stroke of the pen the key only ends that.
    const bool isEscape = Input::WasPressed(KeyCode::Escape) && !isStroke;
    if (!isStroke && Dialog::HearKeys()) return;
    // If the game menu lies above the sheet, Enter doesn't start the turn beneath it.
    if (isReturn && HandOverPanel::IsCovering() && !GameMenu::instance->shown()) {
        HandOverPanel::instance->startTurn.Click();
    } else if (isReturn && IsBriefing()) {
        BriefingPanel::instance->Start();
    } else if (isEscape) {
        Escape();
    } else if (Turn::now().currPlayer && !MustKeysWait() &&
               (!InputLock::isUIOpen() || PanelBar::instance->IsPanelOpen())) {
        ReadKeys();
    }
}

void UIManager::ReadKeys() {
    ReadUnselect();
    // An open confirmation stops everything but unselecting.
    if (ConfirmationWindowGO::active) return;
    ReadSpeed();
    // After the end of the battle the player may still unselect and change the speed, but no
    // longer give orders.
    if (Session::now().isOver) return;
    // The loop doesn't stop at the first match: if two entries share a key, both act, in the order
    // of the table. Needs are checked right before each action, so the second sees what the first
    // has changed.
    for (const Shortcut& shortcut : kShortcuts) {
        if (Input::WasPressed(PlayerSettings::Instance().*shortcut.key) && IsMet(shortcut.needs))
            shortcut.act();
    }
    PanelBar::instance->ReadKeys();
    ReadUnitCycle();
}

// Closes whatever lies on top; when nothing does, opens the menu.
void UIManager::Escape() {
    // The order of the tests is the order in which things lie on top of each other. Each of them
    // returns, so that one press closes one thing; a new panel needs its place in this row.
    TextField& name = SelectedUnitUI::instance->unitName_inputField;
    if (name.focused()) return name.SetFocused(false);
    if (Shell::CloseSheet()) return;
    if (GraphPanelGO::instance->shown()) return GraphPanelGO::instance->ManageGraphPanel();
    if (EndPanel::instance->shown()) {
        // The end panel stays open when its figures aren't visible, and Escape hides the chat
        // instead.
        const bool areFigures = EndPanel::instance->closeEndOfGameMenu_button.visible();
        return areFigures ? EndPanel::instance->CloseEndOfGameStatsPanel() : ChatBox::instance->Hide();
    }
    auto* const sound = Scenes::Root().Find<SoundPanel>();
    // With the game menu open the sound panel is passed over, and the press goes to the menu.
    if (sound->shown() && !GameMenu::instance->shown()) return sound->Hide();
    TooltipHost::Dismiss();
    const bool isOnTop = !GameMenu::instance->shown() && !HandOverPanel::IsCovering();
    if (isOnTop && ChatBox::instance->shown()) return ChatBox::instance->Hide();
    if (IsBriefing()) return BriefingPanel::instance->Start();
    GameMenu::instance->ManageInGameMenu();
    // Below the sheet that hands over lie the next person's panels.
    if (!HandOverPanel::IsCovering()) PanelBar::instance->CloseAll();
}
