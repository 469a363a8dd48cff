// What nations decide about each other, without a panel.
#include "battle/diplomacy/treaties.h"

#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/player_control.h"
#include "battle/scene_start.h"
#include "battle/selection.h"
#include "battle/turn/computers_turn.h"
#include "battle/victory.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/towns.h"
#include "i18n/localization_manager.h"
#include "support/battlefield.h"

#include <gtest/gtest.h>

namespace {

// Puts a few nations on a small map, changes their relations and reads back factions, wars, money
// and news. The order in which a test names them matters: the first is the person whose turn it
// is, the later ones belong to the computer, and an invited computer nation joins at once where a
// person must accept.
class Treaties : public testing::Test {
  protected:
    // Whether a nation is a person follows from its place: it is compared by address with the
    // front of listOfPlayers. After a test has cleared that list, the next nation named is
    // therefore the person again.
    Player& nation(const char* name, const char* faction, const char* ideology = "Democracy") {
        Player& player = field.nation(name).player(name);
        player.Faction = faction;
        player.Ideology = ideology;
        player.IsComputer = &player != field.game.listOfPlayers.front().get();
        if (!player.IsComputer) TakeTurn(player);
        return player;
    }
    std::vector<NotificationTypes> newsFor(const Player& player) {
        std::vector<NotificationTypes> news;
        for (const auto& one : field.map().Notifications) {
            if (one->OwnerName == player.Name) news.push_back(one->Type);
        }
        return news;
    }
    static std::string names(const std::vector<Player*>& players) {
        QStringList names;
        for (const Player* player : players) names << player->Name;
        return names.join(' ').toStdString();
    }

    Battlefield field{4, 4};
};

}  // namespace

TEST_F(Treaties, WhomAnAuthorAddsToAScenarioIsKnownToTheOthers) {
    Player &enemy = nation("Finland", "Axis"), &added = nation("Estonia", "Allies"),
           &friendly = nation("Norway", "Allies");
    for (Player* player : {&enemy, &friendly}) {
        // An empty list says that the scenario has settled this nation's relations; a missing one,
        // as the added nation has below, says that nobody has. Treating both alike would start a
        // war between Finland and Norway.
        player->PlayersAtWar.emplace();
        player->AlliedPlayers.emplace();
    }
    added.PlayersAtWar.reset();
    added.AlliedPlayers.reset();
    SetupDiplomacyOnMapStarts();
    EXPECT_TRUE(added.IsAtWarWith(&enemy) && enemy.IsAtWarWith(&added));
    EXPECT_TRUE(added.IsAlliedWith(&friendly) && friendly.IsAlliedWith(&added));
    EXPECT_FALSE(enemy.IsAtWarWith(&friendly)) << "the scenario keeps them at peace";
}

// Each row is one attack, checked as foretold and as it came. In no row does the target end on the
// attacker's side: a democracy of the Axis that the Axis attacks goes over to the Allies.
TEST_F(Treaties, AttackedNationsChooseASide) {
    const struct {
        const char *attackers, *faction, *ideology, *expected;
    } kCases[] = {
        {"Axis", "Neutral", "Democracy", "Allies"},
        {"Allies", "Neutral", "Communism", "Axis"},
        {"Axis", "Neutral", "Fascism", "Target"},  // it founds a faction of its own
        {"Communists", "Neutral", "National Socialism", "Axis"},
        {"Communists", "Neutral", "Communism", "Target"},  // it doesn't join the side that attacks
        {"Neutral", "Neutral", "Neutral", "Allies"},
        {"Axis", "Axis", "Democracy", "Allies"},
        {"Allies", "Allies", "Democracy", "Axis"},
        {"Axis", "Communists", "Communism", "Communists"},
    };
    for (const auto& [attackers, faction, ideology, expected] : kCases) {
        SCOPED_TRACE(std::string(attackers) + " attacks " + faction + ", " + ideology);
        // The pair of the previous row could otherwise sway the choice, and the attacker would no
        // longer be first and so the person.
        field.game.listOfPlayers.clear();
        Player& player = nation("Attacker", attackers, "Fascism");
        Player& target = nation("Target", faction, ideology);
        // The forecast has to come first, since DeclareWar() changes the faction it is compared
        // with.
        const Symbol foretold = ForecastWar(player, target).targetFaction;
        DeclareWar(player, target);
        EXPECT_EQ(target.Faction.text().toStdString(), expected);
        EXPECT_EQ(foretold, target.Faction);
        EXPECT_TRUE(player.IsAtWarWith(&target) && target.IsAtWarWith(&player));
    }
}

// In the table above the same attack drives the target to the Allies. Here it is already at war
// with one of them, so it gets a side named after the faction it belonged to.
TEST_F(Treaties, AWarInsideAFactionIsABetrayalWhereTheOtherSideIsHostile) {
    Player& player = nation("Germany", "Axis");
    Player& target = nation("Italy", "Axis");
    nation("France", "Allies");
    field.war("France", "Italy");
    DeclareWar(player, target);
    EXPECT_EQ(target.Faction, "Axis betrayal");
}

// Allies of the attacker follow if they share its faction, and the target finds friends in the
// faction it enters. So Germany brings Italy but not Spain, Belgium gains France, and its enemies
// number two.
TEST_F(Treaties, WarIsForetoldAsItComes) {
    Player& player = nation("Germany", "Axis", "National Socialism");
    Player& ally = nation("Italy", "Axis");
    nation("Spain", "Other");  // allied, but of another faction
    Player& target = nation("Belgium", "Neutral");
    nation("France", "Allies");
    field.alliance("Germany", "Italy");
    field.alliance("Germany", "Spain");
    const WarForecast forecast = ForecastWar(player, target);
    EXPECT_EQ(names(forecast.attackers), "Germany Italy");
    EXPECT_EQ(names(forecast.newAllies), "France");
    DeclareWar(player, target);
    EXPECT_TRUE(ally.IsAtWarWith(&target) && target.IsAlliedWith(&field.player("France")));
    EXPECT_EQ(target.PlayersAtWar->size(), 2u);
}

// A neutral nation can't attack and stay neutral: Finland becomes a faction under its own name.
// Its war with Russia ends by that, but the one just declared must outlast the change.
TEST_F(Treaties, WhoLeavesNeutralityLosesItsOlderWars) {
    Player& player = nation("Finland", "Neutral");
    Player& target = nation("Sweden", "Neutral");
    Player& old = nation("Russia", "Communists");
    field.war("Finland", "Russia");
    EXPECT_EQ(names(ForecastWar(player, target).lostEnemies), "Russia");
    DeclareWar(player, target);
    EXPECT_EQ(player.Faction, "Finland");
    EXPECT_FALSE(player.IsAtWarWith(&old));
    EXPECT_TRUE(player.IsAtWarWith(&target));
}

// Breaking the truce costs the incomes of both nations, here 60 + 40 = 100, paid to the nation
// attacked. With 99 the declaration is refused and no war begins.
TEST_F(Treaties, ATruceIsBrokenForMoney) {
    Player& player = nation("Germany", "Axis");
    Player& target = nation("France", "Allies");
    AddTruceWith(player, target);
    player.turnIncome = 60;
    target.turnIncome = 40;
    player.MoneyAmount = 99;
    EXPECT_TRUE(DeclareWar(player, target).areRefused());
    EXPECT_FALSE(player.IsAtWar());
    player.MoneyAmount = 100;
    EXPECT_FALSE(DeclareWar(player, target).areRefused());
    EXPECT_EQ(player.MoneyAmount, 0);
    EXPECT_EQ(target.MoneyAmount, 100);

    // A nation whose army eats more than its land yields gets nothing out of it.
    RemoveWarWith(player, target);
    AddTruceWith(player, target);
    // The sum is now -500 + 40 = -460. The price stops at 0, otherwise the attacker would be paid
    // for breaking the truce.
    player.turnIncome = -500;
    EXPECT_EQ(AskWar(player, target).price, 0);
}

// The same 52 coins are too few at first, and a refusal takes none of them. Once the policy has
// lowered the price to 37 they suffice and leave 15. Poland, though of the same faction, isn't
// included.
TEST_F(Treaties, PeaceIsPaidByTheLand) {
    Player& player = nation("Germany", "Axis");
    Player& enemy = nation("France", "Allies");
    Player& other = nation("Poland", "Allies");
    field.war("Germany", "France");
    field.war("Germany", "Poland");
    field.nation("Germany").town("Berlin", 0, 0).nation("France").town("Paris", 2, 2).town("Port", 3, 3);
    field.at(0, 0).MoneyProductionPerTurn = 13;
    field.at(2, 2).MoneyProductionPerTurn = 20;
    field.at(3, 3).MoneyProductionPerTurn = -5;
    player.MoneyAmount = 52;
    EXPECT_TRUE(SignPeace(player, enemy).areRefused());
    EXPECT_EQ(player.MoneyAmount, 52);
    player.MoneyAmount = 52;
    field.policy("Germany", Policies::Type::Good_diplomats);
    EXPECT_FALSE(SignPeace(player, enemy).areRefused());
    EXPECT_EQ(player.MoneyAmount, 52 - 37);
    EXPECT_EQ(enemy.MoneyAmount, 37);
    EXPECT_TRUE(player.HasTruceWith(enemy) && !player.IsAtWarWith(&enemy));
    EXPECT_TRUE(player.IsAtWarWith(&other));
}

// A truce must not carry a nation past the last turn as the winner. Signed in turn 1 it runs to 1
// + 26 = 27: if the game lasts 27 turns the fight can still go on, if it lasts 26 it can't, and
// the request is refused.
TEST_F(Treaties, NobodyWinsByATruce) {
    Player& player = nation("Germany", "Axis");
    Player& enemy = nation("France", "Allies");
    field.war("Germany", "France");
    field.nation("Germany").town("Berlin", 0, 0).nation("France").town("Paris", 2, 2);
    player.MoneyAmount = 1000;
    Map& map = field.map();
    map.turnCount = 1;
    map.NumberOfDaysThatGoesByPerTurn = 7;  // a truce of 26 turns
    const auto hold = [&](int column, int row, Symbol faction) {
        // Names the faction that must hold this town to win. Entries add up, so after the second
        // call the Axis needs Berlin and Paris.
        map.listOfVPThatNeedsToBeHeld[map.TilesTable.at(column, row)] = faction;
    };
    const auto areRefused = [&](bool peace, bool neutrality) {
        return AskPeace(player, enemy).areRefused() == peace &&
               AskFactionChange(player, "Neutral").areRefused() == neutrality;
    };
    hold(0, 0, "Axis");
    map.NumberOfTurnsToWin = 27;
    EXPECT_TRUE(areRefused(false, false)) << "a turn remains";
    map.NumberOfTurnsToWin = 26;
    EXPECT_TRUE(areRefused(true, true));
    field.game.gameFinishedButContinue = true;
    EXPECT_TRUE(areRefused(false, false)) << "they play on";
    field.game.gameFinishedButContinue = false;
    hold(2, 2, "Axis");
    EXPECT_TRUE(areRefused(false, true)) << "he has lost Paris, and gains nothing by peace";
    player.Faction = "Neutral";
    EXPECT_EQ(ForetellOutcome(player, 27), GameOutcomes::VICTORY) << "which is why he can't become neutral";
}

// If the last enemies joined hands, one faction would own the three towns and win without a fight.
// A nation with which there was a truce is therefore kept out, whether it is invited, accepts or
// changes faction itself.
TEST_F(Treaties, FormerEnemiesDontWinByAnAlliance) {
    Player& player = nation("France", "Allies");
    Player& enemy = nation("Germany", "Axis");
    nation("Poland", "Allies");
    field.nation("France").town("Paris", 2, 2).nation("Germany").town("Berlin", 0, 0);
    field.nation("Poland").town("Warsaw", 3, 3);
    player.MoneyAmount = 1000;
    EXPECT_FALSE(AskInvitation(player, enemy).areRefused()) << "it was neutral so far";
    AddTruceWith(player, enemy);
    EXPECT_TRUE(AskInvitation(player, enemy).areRefused());
    field.game.gameFinishedButContinue = true;
    EXPECT_FALSE(AskInvitation(player, enemy).areRefused()) << "they play on";
    field.game.gameFinishedButContinue = false;
    enemy.IsComputer = false;
    EXPECT_TRUE(AcceptInvitation(enemy, player).areRefused()) << "it was sent before they made peace";
    // Set by hand, because a nation of the Axis would be refused for another reason: it has to
    // become neutral first.
    enemy.Faction = "Neutral";
    EXPECT_TRUE(AskFactionChange(enemy, "Allies").areRefused());
    field.player("Poland").Faction = "Communists";
    EXPECT_FALSE(AskFactionChange(enemy, "Allies").areRefused()) << "the war goes on";
    EXPECT_FALSE(AskInvitation(player, enemy).areRefused());
    field.player("Poland").Faction = "Allies";
    for (const auto& tile : field.map().TilesTable) tile->IsVictoryPoint = false;
    UpdateVpsList();
    EXPECT_FALSE(AskFactionChange(enemy, "Allies").areRefused()) << "no town decides the war";
}

// Spain is the person here, so invitations wait for an answer. Germany can't send a second one
// while its first is open, and an answer uses the invitation up, so accepting twice fails.
TEST_F(Treaties, EveryInvitationArrivesAndIsAnsweredOnce) {
    Player& player = nation("Spain", "Neutral");
    Player& germany = nation("Germany", "Axis");
    Player& france = nation("France", "Allies");
    EXPECT_TRUE(AskInvitation(player, france).areRefused()) << "neutrals invite nobody";
    EXPECT_FALSE(InviteToFaction(germany, player).areRefused());
    EXPECT_FALSE(InviteToFaction(france, player).areRefused());
    EXPECT_TRUE(InviteToFaction(germany, player).areRefused());
    EXPECT_EQ(newsFor(player).size(), 2u);
    RejectInvitation(player, france);
    EXPECT_FALSE(AcceptInvitation(player, germany).areRefused());
    EXPECT_TRUE(AcceptInvitation(player, germany).areRefused());
    EXPECT_TRUE(player.IsAlliedWith(&germany));
    EXPECT_EQ(newsFor(germany), std::vector{NotificationTypes::ALLIANCE_PROPOSITION_ACCEPTED});
    EXPECT_EQ(newsFor(france), std::vector{NotificationTypes::ALLIANCE_PROPOSITION_REJECTED});
}

// The invitation stays among the notifications when its sender changes sides. It is judged by the
// sender's faction at the moment somebody looks at it or accepts.
TEST_F(Treaties, AnInvitationLapsesOnceItsSenderIsNeutral) {
    Player& player = nation("Germany", "Axis");
    Player& inviter = nation("Spain", "Allies");
    nation("France", "Allies");
    field.war("Germany", "France");
    EXPECT_FALSE(InviteToFaction(inviter, player).areRefused());
    EXPECT_FALSE(NeedsNoAnswer(*field.map().Notifications.back()));
    inviter.Faction = "Neutral";
    EXPECT_TRUE(NeedsNoAnswer(*field.map().Notifications.back()));
    EXPECT_TRUE(AcceptInvitation(player, inviter).areRefused());
    EXPECT_TRUE(player.IsAtWar()) << "peace has its price";
}

// The computer leads the invited nation, so InviteToFaction() settles all in one call: it takes
// the price, hands it over and changes the side. With one coin too few it is refused.
TEST_F(Treaties, AComputerPlayerIsPaidToJoin) {
    Player& player = nation("Germany", "Axis", "Fascism");
    Player& invited = nation("Spain", "Neutral", "Fascism");
    nation("France", "Allies");
    field.war("Germany", "France");
    EXPECT_TRUE(AskInvitation(player, invited).areRefused()) << "it holds no town any more";
    field.nation("Spain").town("Madrid", 1, 1);
    field.at(1, 1).MoneyProductionPerTurn = 50;
    const int32_t price = AskInvitation(player, invited).price;
    EXPECT_GT(price, 0);
    player.MoneyAmount = price - 1;
    EXPECT_TRUE(InviteToFaction(player, invited).areRefused());
    player.MoneyAmount = price;
    const Alignment foretold = ForecastFaction(invited, "Axis");
    EXPECT_FALSE(InviteToFaction(player, invited).areRefused());
    EXPECT_EQ(invited.MoneyAmount, price);
    EXPECT_TRUE(invited.IsAtWarWith(&field.player("France")));
    EXPECT_EQ(names(foretold.allies) + " against " + names(foretold.enemies), "Germany against France");

    ExpelFromFaction(player, invited);
    EXPECT_EQ(invited.Faction, "Spain");
    EXPECT_FALSE(player.IsAlliedWith(&invited));
}

// Neutrality is bought from the enemies: France gets half of the price, as Greece is the other
// enemy, and a truce comes with it. A direct change to the enemy's side is refused.
TEST_F(Treaties, WhoChangesSidesPaysItsEnemies) {
    Player& player = nation("Italy", "Axis");
    Player& first = nation("France", "Allies");
    nation("Greece", "Allies");
    field.war("Italy", "France");
    field.war("Italy", "Greece");
    player.baseIncome = 11;
    EXPECT_TRUE(AskFactionChange(player, "Allies").areRefused()) << "neutrality lies between";
    const int32_t price = AskFactionChange(player, "Neutral").price;
    player.MoneyAmount = price - 1;
    EXPECT_TRUE(BuyFactionChange(player, "Neutral").areRefused());
    EXPECT_EQ(player.MoneyAmount, price - 1);
    player.MoneyAmount = price;
    EXPECT_FALSE(BuyFactionChange(player, "Neutral").areRefused());
    EXPECT_EQ(player.MoneyAmount, 0);
    EXPECT_EQ(first.MoneyAmount, price / 2);
    EXPECT_TRUE(first.HasTruceWith(player)) << "else it attacks again in its next turn";
    EXPECT_EQ(newsFor(first), std::vector{NotificationTypes::MONEY_TRANSFER_NEUTRALITY});
    player.MoneyAmount = 1000;
    EXPECT_TRUE(BuyFactionChange(player, FindFactionByWord("neutral")).areRefused());
    EXPECT_EQ(player.MoneyAmount, 1000) << "it is neutral already";
}

// Words are matched in upper or lower case, cut short or with spaces around them. "comin" is no
// part of "Communists", so it has to be found through the name shown in English. An unknown name
// comes back with a capital at its start only.
TEST_F(Treaties, FactionsAreFoundByAWord) {
    const Locale_Base before = LocalizationManager::activeLocale;
    // The locale is shared by the whole program and is put back at the end. The check in between
    // is an EXPECT, which can't leave the test before that.
    LocalizationManager::activeLocale = LocalizationManager::GetLocale(GameLanguages::EN);
    for (const auto& [typed, found] : {std::pair("comin", "Communists"),
                                       {"ALLI", "Allies"},
                                       {" neutral ", "Neutral"},
                                       {"baltic LEAGUE", "Baltic league"},
                                       {"  ", ""}}) {
        EXPECT_EQ(FindFactionByWord(typed).text().toStdString(), found) << typed;
    }
    LocalizationManager::activeLocale = before;
}

TEST_F(Treaties, GiftsAreWholeOrNotAtAll) {
    Player& giver = nation("Germany", "Axis");
    Player& friendly = nation("Italy", "Axis");
    giver.MoneyAmount = 100;
    EXPECT_TRUE(GiveMoney(giver, friendly, 101).areRefused());
    // A negative gift would draw money from the friend, so it must move nothing.
    GiveMoney(giver, friendly, -50);
    EXPECT_EQ(giver.MoneyAmount, 100);
    GiveMoney(giver, friendly, 50);
    GiveMoney(giver, friendly, 50);
    EXPECT_EQ(giver.MoneyAmount, 0);
    EXPECT_EQ(friendly.MoneyAmount, 100);
    EXPECT_EQ(newsFor(friendly).size(), 2u);
}

// One call switches a nation between person and computer, here in the middle of its turn. What the
// former player left behind has to go with him: the selected unit and a redeployment that was
// still due.
TEST_F(Treaties, PeopleTakeOverAndLeaveNationsInMidTurn) {
    Selection& selection = Selection::now();
    ComputersTurn& computers = ComputersTurn::now();
    const Seats& seats = Seats::now();
    Player& first = nation("Germany", "Axis");
    Player& second = nation("Italy", "Axis");
    field.game.SetIronManMode(true);
    second.IsPlaying = true;
    Turn::now().currPlayer = &second;
    selection.selectedUnitGO = field.put("Italy", Kinds::Infantry(), 0, 0).unitGO;
    computers.playerNeedsToRedeployItsUnitsNow = &second;

    SwitchPlayerControl(second);
    EXPECT_EQ(seats.here(), &second);
    EXPECT_FALSE(selection.selectedUnitGO) << "a click would send whom the computer has led";
    EXPECT_TRUE(field.game.violatedIronmanRule);
    // The same call gives Italy back. Its turn isn't over, so the computer has to start playing
    // it, and the seat falls to Germany, the person who is left.
    SwitchPlayerControl(second);
    EXPECT_TRUE(computers.startAITurn && seats.here() == &first);
    EXPECT_FALSE(computers.playerNeedsToRedeployItsUnitsNow) << "the person's front would go to the reserve";
    SwitchPlayerControl(first);
    EXPECT_TRUE(seats.onlyComputersPlay() && !seats.here());
}
