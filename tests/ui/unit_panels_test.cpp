/*
 * Checks what the player reads about units: the hover card, the card of the selected unit, the
 * forecast of a fight and the unit's history. Tests write straight into a unit's record on a small
 * battlefield, then hover, select or open a panel and compare its texts. The panels are looked up
 * in the scene's root and filled by calls on Readouts, by opening them, or by the next host frame.
 * So a test that changes a record has to trigger that step before it reads the text. The last test
 * leaves the panels and asks whether the selected unit may be commanded.
 */
#include "ui/battle/units/unit_panels.h"

#include "battle/combat/attack.h"
#include "battle/selection.h"
#include "board/counter_look.h"
#include "board/counters.h"
#include "calls/masters_events.h"
#include "core/players/seats.h"
#include "core/units/hero.h"
#include "host/input.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"
#include "ports/peers.h"
#include "ports/readouts.h"
#include "support/battlefield.h"
#include "ui/battle/units/battle_preview_panel.h"

#include <gtest/gtest.h>

namespace {

class UnitPanels : public testing::Test {
  protected:
    UnitPanels() {
        field.war("Finland", "Soviet Union");
        Player& finland = field.player("Finland");
        finland.IsPlaying = true;
        TakeTurn(finland);
    }
    // Hands back the one hover panel of the scene, not a copy. Its texts belong to the latest
    // call, so each expectation reads them at once.
    HoverUnitUI& hover(Unit& unit) {
        Readouts::HoverUnit(*unit.unitGO);
        return *Scenes::Root().Find<HoverUnitUI>();
    }

    Battlefield field{6, 4};
};

}  // namespace

TEST_F(UnitPanels, HealthOfStrangersMayBeHidden) {
    Unit& tank = field.put("Soviet Union", Kinds::Tank(), 3, 1);
    tank.CurrHP = 40;
    EXPECT_EQ(hover(tank).HP_text.text(), "40/100");
    PlayerSettings::Instance().HideEnemyHP = true;
    // Three marks stand for the two digits of 40, so the length of the text doesn't betray the
    // health. The maximum stays readable.
    EXPECT_EQ(hover(tank).HP_text.text(), QString("?").repeated(3) + "/100");
    Unit& own = field.put("Finland", Kinds::Tank(), 1, 1);
    // Both counters are updated after the setting has changed. The stranger's shows a single mark,
    // the player's own still its number.
    for (const Unit* unit : {&tank, &own}) unit->unitGO->UpdateCounter();
    EXPECT_EQ(tank.unitGO->look().HP, "?");
    EXPECT_EQ(own.unitGO->look().HP, "100");
    tank.OwnerPlayer->isAlliedWithHumanPlayer = true;
    EXPECT_EQ(hover(tank).HP_text.text(), "40/100");
    tank.OwnerPlayer->isAlliedWithHumanPlayer = false;
    // With nobody seated there is no enemy to hide from: the number returns although the setting
    // is still on and the alliance has ended.
    Seats::now().SitDown(nullptr);
    EXPECT_EQ(hover(tank).HP_text.text(), "40/100");
}

TEST_F(UnitPanels, AttacksFollowHealthAndLevel) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    tank.SoftDamage = 5;
    tank.CurrHP = 50;
    // Half the health halves the attack: 5 * 50 / 100 = 2.5, which the card shows as 3.
    EXPECT_EQ(hover(tank).softAttack_text.text(), "3") << "2.5";
    tank.Lvl = 3;
    tank.CurrHP = 100;
    tank.Hero = std::make_shared<Hero>();
    tank.Hero->HardDamageBonus = 2;
    // A tank starts with a hard attack of 20, and level 3 makes that 20 * 1.1 = 22. If the card
    // added the hero's 2 itself, the number would be higher.
    EXPECT_EQ(hover(tank).hardAttack_text.text(), "22") << "a hero is in the figure already";
    SelectUnit(*tank.unitGO, false);
    Host::Frame(0);
    const auto& card = *Scenes::Root().Find<SelectedUnitUI>();
    EXPECT_EQ(card.hardAttack_text.text(), "22");
    tank.HardDamage += 10;  // the record changes while the card shows the unit
    // No new selection is needed, a frame is enough: (20 + 10) * 1.1 = 33.
    Host::Frame(0);
    EXPECT_EQ(card.hardAttack_text.text(), "33");
}

TEST_F(UnitPanels, WhoeverHasClearedItsWayNoLongerWaits) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 3, 2);
    field.at(3, 2).SetVisible(true);
    // A way of one step, given as column and row, that ends on the hex where the enemy stands.
    tank.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{3, 2}});
    SelectUnit(*tank.unitGO, false);
    Host::Frame(0);
    const auto& card = *Scenes::Root().Find<SelectedUnitUI>();
    EXPECT_EQ(card.halt_text.text(), Translate("halt.enemy"));
    // Far more than the health of an infantry unit, so that one attack clears the hex.
    tank.FinalDamage = 1000;
    Attack(*tank.unitGO, *enemy.unitGO);
    Host::Frame(0);
    // Makes sure that the text is empty because the way is clear, and not because the tank can't
    // move any more.
    ASSERT_TRUE(tank.CanMove());
    EXPECT_EQ(card.halt_text.text(), "");
}

TEST_F(UnitPanels, WhoIsSelectedAgainLooksAnewForItsWay) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    const Unit& enemy = field.put("Soviet Union", Kinds::Infantry(), 3, 2);
    field.at(3, 2).SetVisible(true);
    tank.Waypoints =
        std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{3, 2}});
    const auto& card = *Scenes::Root().Find<SelectedUnitUI>();
    // The first pass finds the enemy in the way. At its end the enemy leaves the hex, so the
    // second selection has to give an empty text; a result remembered from the first would show
    // here.
    for (const QString& halt : {Translate("halt.enemy"), QString()}) {
        SelectUnit(*tank.unitGO, false);
        Host::Frame(0);
        EXPECT_EQ(card.halt_text.text(), halt);
        UnselectUnit();
        // This frame lets the card notice that nothing is selected before the same unit is
        // selected again.
        Host::Frame(0);
        LeaveHex(*enemy.unitGO);
    }
}

TEST_F(UnitPanels, WhatAForecastIsMadeOfStandsUnderItsNumber) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    Unit& enemy = field.put("Soviet Union", Kinds::Tank(), 3, 2);
    // Unequal health gives the two sides different losses. With equal ones the test couldn't tell
    // if the panel had swapped them.
    enemy.CurrHP = 30;
    field.at(3, 2).SetVisible(true);
    SelectUnit(*tank.unitGO, false);
    Readouts::ShowBattlePreview(*enemy.unitGO);
    auto& panel = *Scenes::Root().Find<BattlePreviewPanel>();
    ASSERT_TRUE(panel.shown());
    EXPECT_NE(panel.attacker()->damage.text(), panel.target()->damage.text());
    for (BattleSide* side : {panel.attacker(), panel.target()}) {
        int sum = 0;
        for (BreakdownLine& line : side->breakdown) sum += line.value.text().toInt();
        // The lines under a number carry the opposite sign, so their negated sum has to give the
        // damage exactly. Rounding single lines mustn't lose a point.
        EXPECT_EQ(-sum, side->damage.text().toInt());
    }
}

TEST_F(UnitPanels, WhoIsOutOfRangeGetsNoReasonsOfAnotherForecast) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 0, 0);
    Unit& near = field.put("Soviet Union", Kinds::Tank(), 0, 1);
    Unit& far = field.put("Soviet Union", Kinds::Tank(), 3, 3);
    // Without movement points the tank can't drive up to the far target, which therefore stays out
    // of range.
    tank.CurrMP = 0;
    SelectUnit(*tank.unitGO, false);
    Input::Press(KeyCode::LeftShift);
    Host::Frame(0);
    auto& panel = *Scenes::Root().Find<BattlePreviewPanel>();
    const auto isExplained = [&](Unit& pointed) {
        pointed.unitGO->tileGO->tile->SetVisible(true);
        Readouts::ShowBattlePreview(*pointed.unitGO);
        return panel.property("isExplained").toBool();
    };
    EXPECT_TRUE(isExplained(near));
    // The order matters: the near target has just filled in its reasons, and these mustn't remain
    // for the far one. A note is shown instead.
    EXPECT_FALSE(isExplained(far));
    EXPECT_FALSE(panel.note.text().isEmpty());
    Input::Release(KeyCode::LeftShift);
}

TEST_F(UnitPanels, OnlyWhoeverPointsAnewReadsThatAUnitHasFired) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 0, 0);
    Unit& enemy = field.put("Soviet Union", Kinds::Tank(), 0, 1);
    enemy.unitGO->tileGO->tile->SetVisible(true);
    SelectUnit(*tank.unitGO, false);
    const auto& panel = *Scenes::Root().Find<BattlePreviewPanel>();
    const auto isShown = [&] {
        Host::Frame(0);
        Readouts::ShowBattlePreview(*enemy.unitGO);
        return panel.shown();
    };
    EXPECT_TRUE(isShown());
    // These two lines stand for an attack in the current frame, without the losses that a real one
    // would bring.
    tank.HasAttacked = true;
    tank.unitGO->lastAttackFrame = Clock::FrameNumber();
    EXPECT_FALSE(isShown());
    // HasAttacked stays true, yet the forecast appears again once the old one has been hidden.
    Readouts::HideBattlePreview();
    EXPECT_TRUE(isShown());
}

TEST_F(UnitPanels, HistoryTellsWhatTheUnitHasLivedThrough) {
    Unit& tank = field.put("Finland", Kinds::Tank(), 3, 1);
    tank.XP = 22;
    tank.Lvl = 2;
    tank.BoatKill = 3;
    tank.StuffThatHappened = std::make_shared<std::vector<QString>>(1, "Took <b>Viipuri</b>");
    UnitStatsPanelUI& panel = *UnitStatsPanelUI::instance;
    // Opening twice mustn't list the history twice; its size is checked below.
    for (int i = 0; i < 2; ++i) panel.Open(*tank.unitGO);
    // Level 3 begins at 40 points.
    EXPECT_EQ(panel.XP_text.text(), "XP: 22/40");
    EXPECT_EQ(panel.level_text.text(), "Rank: 2/5");
    EXPECT_EQ(panel.kills[8].number.text(), "3");
    ASSERT_EQ(panel.history.size(), 1);
    // The tags come back as plain characters, so the panel shows a history text literally and
    // doesn't format it.
    EXPECT_EQ(Markup::ToPlain(panel.history[0].text.text()), "Took <b>Viipuri</b>");
    tank.XP = 130;
    panel.Open(*tank.unitGO);
    // Beyond the last threshold of 120 there is no next goal to show. Lvl is still 2 here, so the
    // points decide this and not the level.
    EXPECT_EQ(panel.XP_text.text(), "XP: 130");

    tank.AddToHistory("history-destroyed", "Heavy infantry", " (Viipuri).");
    LocalizationManager::SetLanguage(GameLanguages::DE);
    // The entry was added in English and reads German now: it is translated when the panel opens,
    // not when it is recorded.
    panel.Open(*tank.unitGO);
    LocalizationManager::SetLanguage(GameLanguages::EN);
    EXPECT_TRUE(panel.history[1].text.text().endsWith("Schwere Infanterie (Viipuri).")) << "whoever reads it";
}

// Orders that a unit carried out before the room's host has told what the turn brings would be undone.
TEST_F(UnitPanels, ASelectedUnitTakesNoOrdersWhileTheMasterIsAwaited) {
    Unit& unit = field.put("Finland", Kinds::Infantry(), 2, 1);
    SelectUnit(*unit.unitGO, false);
    EXPECT_EQ(FindUnitToCommand(), unit.unitGO);
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    room.Install(Peers::IsMasterClient, [] { return false; });
    // An event from the master is noted but not yet carried out. Together with the two ports
    // above, this makes the device a guest that has to wait.
    Peers::MastersEvents::now().Note({});
    EXPECT_FALSE(FindUnitToCommand());
}
