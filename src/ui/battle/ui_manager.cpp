#include "ui/battle/ui_manager.h"

#include "battle/combat/targets.h"
#include "battle/map_go.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/controls/text_field.h"
#include "host/input.h"
#include "host/pointer.h"
#include "host/scenes.h"
#include "panels/reserve_panel.h"
#include "ports/dialogs.h"
#include "ports/map_looks.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "ui/battle/briefing.h"
#include "ui/battle/command_bar.h"
#include "ui/battle/end_panel.h"
#include "ui/battle/game_menu.h"
#include "ui/battle/game_speed.h"
#include "ui/battle/graph_panel.h"
#include "ui/battle/objectives_panel.h"
#include "ui/battle/quick_save.h"
#include "ui/battle/turn_summary.h"
#include "ui/battle/unit_cycle.h"
#include "ui/battle/unit_panels.h"
#include "ui/dialogs.h"
#include "units/unit.h"
#include "units/unit_words.h"

static const InScene<UIManager> kInScene({Scene::Game}, {.creation = -6});

void UIManager::OnCreate() {
    instance = this;
    Session::now().showAirUnit = false;
    Install(Shell::CloseTurnPanels, [] {
        ReservePanelGO::instance->CloseReservePanel();
        ObjectivesPanel::instance->Hide();
    });
}

void UIManager::OnDestroy() {
    instance = nullptr;
}

void UIManager::ShowHideAllUnits(bool show) {
    const Session& session = Session::now();
    const bool isBusy = session.selectedUnitGO && session.selectedUnitGO->isMoving;
    if (!isBusy && session.currPlayer && !session.currPlayer->IsComputer) {
        MapGO::instance->overlays.hidesUnits = !show;
    }
}

void UIManager::ShowHideAirGroundUnit(bool doesSound) {
    Session& session = Session::now();
    UnitGO* const selected = session.selectedUnitGO;
    ClearTargetedUnits();
    if (doesSound) {
        Sounds::PlayUISound("Click");
        session.showAirUnit = !session.showAirUnit;
        for (const auto& unitGO : MapGO::instance->units().objects()) unitGO->isCovered = false;
    } else if (selected) {
        session.showAirUnit = selected->unit->Type == UnitTypes::Plane;
    }
    if (selected) ShowPotentialTargets(*selected);
}

void UIManager::SwitchNATOrepresentation() {
    Sounds::PlayUISound("Click");
    Session::now().isNATO = !Session::now().isNATO;
    for (const auto& unitGO : MapGO::instance->units().objects()) {
        if (!unitGO->HasEnded()) unitGO->SetSprite();
    }
}

namespace {

using Settings = PlayerSettings;

struct Shortcut {
    KeyCode Settings::*key;
    enum Needs { Nothing, Person, PersonsUnit } needs;
    void (*act)();
};

UnitGO& Selected() {
    return *Session::now().selectedUnitGO;
}

const Shortcut kShortcuts[] = {
    {&Settings::TimeSpeedUp, Shortcut::Nothing, [] { GameSpeed::instance->SpeedUp(); }},
    {&Settings::TimeSlowDown, Shortcut::Nothing, [] { GameSpeed::instance->SlowDown(); }},
    {&Settings::PauseGame, Shortcut::Nothing, [] { GameSpeed::instance->PauseUnpause(); }},
    {&Settings::Objectives, Shortcut::Nothing, [] { ObjectivesPanel::instance->ManageObjectivesPanel(); }},
    {&Settings::Disengage, Shortcut::Person, ClearTargetedUnits},
    {&Settings::FocusOnSelectedUnit, Shortcut::PersonsUnit, [] { FocusOn(Selected(), 0.2f); }},
    {&Settings::SwitchNATOGraphics, Shortcut::Nothing,
     [] { UIManager::instance->SwitchNATOrepresentation(); }},
    {&Settings::Undo, Shortcut::PersonsUnit, [] { CommandBar::instance->undo_Button.Click(); }},
    {&Settings::Quicksave, Shortcut::Nothing, QuickSave},
    {&Settings::HideAllUnits, Shortcut::Nothing,
     [] { UIManager::instance->ShowHideAllUnits(MapGO::instance->overlays.hidesUnits); }},
    {&Settings::ToggleSuppliesMap, Shortcut::Nothing,
     [] { MapLooks::ToggleSupplyMap(Session::now().currPlayer); }},
    {&Settings::ResupplyManpower, Shortcut::PersonsUnit, [] { CommandBar::instance->ResupplyHP(); }},
    {&Settings::ResupplyAmmo, Shortcut::PersonsUnit, [] { CommandBar::instance->ResupplyAmmo(); }},
    {&Settings::ResupplyFuel, Shortcut::PersonsUnit, [] { CommandBar::instance->ResupplyFuel(); }},
    {&Settings::ResupplyAmmoAndFuel, Shortcut::PersonsUnit,
     [] { CommandBar::instance->ResupplyAmmoAndFuel(); }},
    {&Settings::ShowHideGroundAirUnit, Shortcut::Nothing,
     [] { UIManager::instance->ShowHideAirGroundUnit(true); }},
    {&Settings::ManageMinimap, Shortcut::Nothing, [] { MapGO::instance->TogglePoliticalMap(); }},
    {&Settings::ToggleAISpeed, Shortcut::Nothing, [] { CommandBar::instance->aiSpeed.Click(); }},
    {&Settings::EndTurn, Shortcut::Person, [] { CommandBar::instance->endTurn.Click(); }},
    {&Settings::Disband, Shortcut::PersonsUnit, [] { CommandBar::instance->disband.Click(); }},
};

bool IsMet(Shortcut::Needs needs) {
    const Session& session = Session::now();
    const bool isPerson = session.currPlayer && !session.currPlayer->IsComputer;
    const UnitGO* selected = session.selectedUnitGO;
    return needs == Shortcut::Nothing ||
           (isPerson && (needs == Shortcut::Person || (selected && !selected->isMoving)));
}

// A right click leaves the unit, unless it ends on the interface.
void ReadUnselect() {
    const Session& session = Session::now();
    const KeyCode key = Settings::Instance().UnselectUnit;
    const UnitGO* selected = session.selectedUnitGO;
    const bool isOurs =
        selected && session.currPlayer && session.currPlayer->CanControlUnitsOf(selected->unit->OwnerPlayer);
    const bool isOnPanel = key == KeyCode::Mouse0 && Pointer::IsOverInterface();
    if (Input::WasPressed(key) && Input::Touches().empty() && isOurs && !isOnPanel) UnselectUnit();
}

// Held, it shows where all units are bound for.
void ReadWaypoints() {
    const KeyCode key = Settings::Instance().Waypoints;
    auto& shown = MapGO::instance->overlays.withWaypoints;
    if (Input::WasPressed(key)) {
        shown.clear();
        for (const auto& unit : Session::now().currPlayer->ListOfUnits) {
            if (unit->unitGO && !unit->IsReserve) shown.push_back(unit->unitGO);
        }
    } else if (Input::WasReleased(key)) {
        shown.clear();
        if (UnitGO* selected = Session::now().selectedUnitGO) shown = {selected};
    }
}

void ReadUnitCycle() {
    const Settings& settings = Settings::Instance();
    UnitGO* const selected = Session::now().selectedUnitGO;
    const bool canSleep = IsMet(Shortcut::PersonsUnit) && !MapLooks::IsErasingOrDrawing();
    if (canSleep && Input::WasPressed(settings.PutUnitToSleep)) {
        Sounds::PlayUISound("Click");
        CycleSleep(*selected);
    } else if (IsMet(Shortcut::PersonsUnit) && Input::WasPressed(settings.SkipUnit)) {
        ToggleSkip(*selected);
    }
    const KeyCode next[] = {settings.NextUnit, settings.NextUnitGround, settings.NextUnitAir,
                            settings.NextUnitNaval};
    if (std::any_of(std::begin(next), std::end(next), Input::WasPressed)) {
        NextUnit();
    } else if (Input::WasPressed(settings.PreviousUnit)) {
        PrevUnit();
    }
}

}  // namespace

void UIManager::OnFrame() {
    auto* const news = Scenes::Root().Find<EventMessageWindow>();
    const bool isStroke = MapLooks::IsErasingOrDrawing() &&
                          (Input::IsHeld(KeyCode::Mouse0) || Input::IsHeld(KeyCode::Mouse1));
    const bool isReturn = Input::WasPressed(KeyCode::Return);
    const bool isEscape = Input::WasPressed(KeyCode::Escape) && !isStroke;  // which it ends
    if (isReturn && ConfirmationWindowGO::active) {
        ConfirmationWindowGO::active->AnswerByKey();
    } else if ((isReturn || isEscape) && news && !ConfirmationWindowGO::active) {
        news->close_button.Click();
    } else if (isEscape) {
        Escape();
    } else if (!Session::now().isUIOpen && !Session::now().isOver && Session::now().currPlayer) {
        ReadKeys();
    }
}

void UIManager::ReadKeys() {
    ReadUnselect();
    if (TextField::IsTyping() || ConfirmationWindowGO::active) return;
    if (IsMet(Shortcut::Person)) ReadWaypoints();
    for (const Shortcut& shortcut : kShortcuts) {
        if (Input::WasPressed(Settings::Instance().*shortcut.key) && IsMet(shortcut.needs)) shortcut.act();
    }
    ReadUnitCycle();
}

// What lies on top goes first; with nothing open the menu comes.
void UIManager::Escape() {
    if (ConfirmationWindowGO::active) {
        ConfirmationWindowGO::active->Close();
    } else if (BriefingPanel::instance && BriefingPanel::instance->shown()) {
        BriefingPanel::instance->Start();
    } else if (ReservePanelGO::instance->shown()) {
        ReservePanelGO::instance->ManageReserveMenu();
    } else if (UnitStatsPanelUI::instance->shown()) {
        UnitStatsPanelUI::instance->Hide();
    } else if (GraphPanelGO::instance->shown()) {
        GraphPanelGO::instance->ManageGraphPanel();
    } else if (EndPanel::instance->shown() && EndPanel::instance->closeEndOfGameMenu_button.visible()) {
        EndPanel::instance->CloseEndOfGameStatsPanel();
    } else if (!Session::now().isUIOpen && TurnSummary::instance->shown()) {
        TurnSummary::instance->ShowPreviousTurnSummary(true);
    } else if (!Session::now().isUIOpen && ObjectivesPanel::instance->shown()) {
        ObjectivesPanel::instance->ManageObjectivesPanel();
    } else {
        GameMenu::instance->ManageInGameMenu();
    }
}
