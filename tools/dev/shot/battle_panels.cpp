// Panels of the battle's interface.
#include "battle/campaign.h"
#include "battle/combat/attack.h"
#include "battle/combat/attack_rules.h"
#include "battle/events/unread_messages.h"
#include "battle/selection.h"
#include "battle/supply/supply_routes.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/device.h"
#include "host/host.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/readouts.h"
#include "shot.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/nations/graph_panel.h"
#include "ui/battle/news/turn_summary.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/story/objectives_panel.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/command_bar.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/tutorial/manual_panel.h"
#include "ui/tutorial/tutorial_window.h"
#include "view/camera_go.h"

namespace {

// Brings a running battle into the state in which a certain panel has something to show. The table
// battlePanels pairs a name with a function for each case; they take no picture themselves. The
// functions work through the shared instances of the interface and on the player whose turn it is,
// and some build on others: LetThemFight uses the selection that AimAtSomebody leaves in
// Selection::now(). Host::RunFor lets time pass where a later step needs the earlier one to have
// taken effect. The changes to units, dates and the map stay in the battle.
void OpenStatistics() {
    GameMenu::instance->ManageInGameMenu();
    EndPanel::instance->ShowStatsMidGame();
}

void OpenCharts() {
    OpenStatistics();
    GraphPanelGO::instance->ManageGraphPanel();
}

// Selects the first unit that can fire, and points at its target.
void AimAtSomebody() {
    // If nobody has a target, the loop runs out: no preview appears, and the unit tried last stays
    // selected.
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        if (!unit->unitGO || unit->IsReserve) continue;
        // The list of targets belongs to the selection, so each candidate has to be selected
        // before its targets can be read.
        SelectUnit(*unit->unitGO, false);
        for (const TileGO* hex : Selection::now().listOfTargetedUnit) {
            UnitGO* target = hex->groundUnitGO;
            // A hex on the list need not hold a ground unit, and one that it holds must still pass
            // the rules of attack.
            if (!target || !CanAttackUnit(*unit, target, false)) continue;
            FocusOn(*unit->unitGO, 0.2f);
            TurnSummary::instance->Hide();
            Host::RunFor(0.6);
            // The result depends on where the camera stands, so it is asked for only after FocusOn
            // and the wait.
            const QPointF at = CameraGO::instance->WorldToViewportPoint(target->position.toPointF());
            // The viewport counts in fractions of the screen: (0.5, 0.25) on 1600 by 900 becomes
            // the pixel (800, 225).
            Input::MoveMouse({at.x() * Screen::Size().width(), at.y() * Screen::Size().height()});
            Host::RunFor(0.6);
            Readouts::HoverUnit(*target);
            // Leaves both loops, so that the first match keeps the selection and the mouse.
            return Readouts::ShowBattlePreview(*target);
        }
    }
}

// Lets these two units fight, until the numbers of their losses rise.
void LetThemFight() {
    AimAtSomebody();
    UnitGO* const attacker = Selection::now().selectedUnitGO;
    const auto& targets = Selection::now().listOfTargetedUnit;
    // The search may have found nobody; then there is no fight and the screen stays as it is.
    if (!attacker || targets.empty() || !targets.front()->groundUnitGO) return;
    AttackUnit(*attacker, targets.front()->groundUnitGO);
    Host::RunFor(0.3);
}

// Ends the person's turn, and shows the computers'.
void LetComputersPlay() {
    TurnManager::instance->NextTurn();
    Host::RunFor(1.5);
}

// What it costs to heal the unit that is farthest from its supplies.
void AskForSupplies() {
    UnitGO* farthest = nullptr;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        if (!unit->unitGO || unit->IsReserve || unit->MaxMP == 0) continue;
        // The route has to be calculated anew before its length is compared below.
        CalculateSupplyRoute(*unit->unitGO);
        // The first candidate is taken whatever its length, and later ones only if they are
        // strictly farther: of 3, 7 and 7 steps the second unit wins.
        if (!farthest || unit->unitGO->supplyLine.size() > farthest->supplyLine.size())
            farthest = unit->unitGO;
    }
    if (!farthest) return;
    // Takes half its strength, so that there is a loss to heal when the button is hovered.
    farthest->unit->CurrHP /= 2;
    SelectUnit(*farthest, false);
    FocusOn(*farthest, 0.2f);
    TurnSummary::instance->Hide();
    Host::RunFor(0.6);
    // Stands in for the mouse resting on the button, which brings up what the supplies cost.
    CommandBar::instance->resupplyHP_Button.SetHovered(true);
}

// The first part is the name by which a panel is asked for. The functions take nothing and return
// nothing, so they find whatever they need in the battle itself.
const ShotPanel battlePanels[] = {
    {"supplies", AskForSupplies},
    {"attack", AimAtSomebody},
    {"fight", LetThemFight},
    {"done",
     [] {
         // With no action points left, none of the player's units has anything more to do this
         // turn.
         for (const auto& unit : Turn::now().currPlayer->ListOfUnits) unit->ActionPoints = 0;
     }},
    {"computer", LetComputersPlay},
    {"forecast", [] { Scenes::Root().Find<TopBar>()->weather_image.SetHovered(true); }},
    {"income", [] { Scenes::Root().Find<TopBar>()->playerMoneyAmount_Text.SetHovered(true); }},
    {"manpower", [] { Scenes::Root().Find<TopBar>()->manpower_Text.SetHovered(true); }},
    {"objectives", [] { ObjectivesPanel::instance->ManageObjectivesPanel(); }},
    {"summary",
     [] {
         GameData::Instance().map->turnCount = 2;  // in the first turn there is nothing to sum up
         Player& player = *Turn::now().currPlayer;
         // Made-up figures, set before the summary is opened, so that its lines aren't all zero.
         player.TurnUnitsDestroyed = 4;
         player.TurnUnitsLost = 1;
         player.TurnMoneySpent = 360;
         if (!TurnSummary::instance->shown()) TurnSummary::instance->ShowPreviousTurnSummary(false);
     }},
    {"statistics", OpenStatistics},
    {"bars", OpenCharts},
    {"lines",
     [] {
         // The charts open as bars, as the entry above shows them; one switch turns them into
         // lines.
         OpenCharts();
         GraphPanelGO::instance->SwitchGraphBarChart();
     }},
    {"history",
     [] {
         // Needs a unit that was selected beforehand; without one nothing opens.
         if (UnitGO* selected = Selection::now().selectedUnitGO) UnitStatsPanelUI::instance->Open(*selected);
     }},
    {"victory", [] { EndPanel::instance->EndTheGame(GameOutcomes::VICTORY); }},
    {"defeat", [] { EndPanel::instance->EndTheGame(GameOutcomes::DEFEAT); }},
    {"campaign",
     [] {
         // Makes any map pass for an official campaign of the reader's own country, with two maps
         // to follow. All of this has to be in place before EndTheGame builds the panel from it.
         Map& map = *GameData::Instance().map;
         map.IsCampaign = true;
         map.OriginalCampaignCountry = Seats::now().reader()->Country;
         map.IsOfficial = true;
         map.NextMap = "Campaign of the low countries";
         map.NextMap2 = "Campaign of France";
         EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
     }},
    {"next scenario",
     [] {
         // The victory comes first, because the choice of the next scenario is a button on its
         // panel.
         EndPanel::instance->EndTheGame(GameOutcomes::VICTORY);
         EndPanel::instance->nextScenarioChoice1_Button.Click();
         Host::RunFor(0.5);
     }},
    {"message", [] { Dialogs::ShowMessage("The game has been saved. See https://example.org/saves", 2); }},
    {"question", [] { Dialogs::ShowConfirmationWindow("Disband the unit?", [] {}); }},
    {"news", [] { TellStory(GameData::Instance().map->ScenarioDescription); }},
    {"missed news",  // of a player who was away
     [] {
         Map& map = *GameData::Instance().map;
         const Date today = map.Date;
         for (int week = 0; week < 9; ++week) {
             // Both ends of section count, so each story has two sentences: week 4 gives 4 % 3 =
             // 1, thus the second and the third. The last full stop is cut off by section and put
             // back here.
             TellStory(map.ScenarioDescription.section('.', week % 3, week % 3 + 1).trimmed() + '.');
             // Each story gets its own date: the first today, the ninth 56 days later.
             map.Date = map.Date.addDays(7);
         }
         // The loop has moved the calendar on by 63 days; the battle must go on from the real day.
         map.Date = today;
     }},
    {"tutorial",
     [] {
         TutorialWindow& window = *TutorialWindow::instance;
         window.SetTitle(Translate("tutorial.title.theMap"));
         window.SetBody(Translate("tutorial.content.theMap"));
         // One task with true and one with false, so that the picture has both kinds.
         window.AddTask(Translate("tutorial.task.moveCamera"), true);
         window.AddTask(Translate("tutorial.task.openObjectives"), false);
         window.Show();
     }},
    {"manual", [] { ManualPanel::instance->Show(); }},
    {"relations",
     [] { TellNews("Finland", "Soviet Union", "The Soviet Union is now at war with Finland", {}); }},
};

}  // namespace
