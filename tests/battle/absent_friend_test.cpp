/*
 * Plays a nation whose person is away, so that the computer leads it while its account still marks
 * it as his. The tests switch between absence, return and another person by changing IsComputer
 * and UserId, then let rounds pass and read the news left for him. Losses and turns played are
 * gathered while he is gone, shown when the game is resumed or his turn begins, and dropped after
 * that. Other tests check what the computer may not settle in his name: invitations, requests for
 * towns and capitulation.
 */
#include "core/players/absent_friend.h"

#include "battle/diplomacy/diplomacy.h"
#include "battle/diplomacy/hex_transfers.h"
#include "battle/diplomacy/treaties.h"
#include "battle/events/event_processing.h"
#include "battle/events/unread_messages.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/town_owners.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/map_refresh.h"
#include "battle/turn/stand_in_note.h"
#include "battle/turn/turn_manager.h"
#include "core/players/leader.h"
#include "core/players/ledger.h"
#include "core/players/turn.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/unread_message.h"
#include "support/battlefield.h"
#include "support/friends_room.h"

#include <gtest/gtest.h>

namespace {

// Finland's player is away, while Sweden's goes on.
class AbsentFriend : public testing::Test {
  protected:
    // Leaves Finland led by the computer on turn 1, with its UserId still set, and with the turn
    // at Finland. Weather is off, so it can't interfere with the rounds.
    AbsentFriend() {
        field.nation("Finland").town("Turku", 0, 0).town("Vaasa", 2, 0).nation("Sweden").town("Lund", 4, 0);
        finland.IsPlaying = finland.IsPlayingFirst = true;
        field.map().turnCount = 1;
        field.map().DisableWeather = true;
        FriendsRoom::LeadForFriend(finland);
        TakeTurn(finland);
    }
    void playRounds(int count) {
        // A round is counted as two turns, one for Finland and one for Sweden.
        for (int i = 0; i < 2 * count; ++i) TurnManager::instance->NextTurn();
    }
    const Notification* findNews(NotificationTypes type) {
        // News that waits unshown is passed over, so null can also mean that it exists but nobody
        // has seen it. The pointer belongs to the map's list and lasts only as long as the entry
        // there.
        for (const auto& news : field.map().Notifications) {
            if (news->Type == type && news->OwnerName == finland.Name && news->HasBeenShown)
                return news.get();
        }
        return nullptr;
    }
    // Does by hand what a capture does: the hex changes its owner, and the loss is noted by its
    // place, as "2:0" for column 2.
    void lose(int column) {
        field.at(column, 0).OwnerName = sweden.Name;
        Notification::Add({.Type = NotificationTypes::VP_LOST,
                           .OwnerName = finland.Name,
                           .Description = QString("%1:0").arg(column)});
    }

    // The order counts: the references below point into the field, so it must be built before
    // them.
    FriendsRoom room;
    Battlefield field{5, 3};
    Player& finland = field.nation("Finland").player("Finland");
    Player& sweden = field.nation("Sweden").player("Sweden");
};

}  // namespace

TEST_F(AbsentFriend, IsAwaitedInARoomUntilSomebodyLeadsHisNationOrHeIsRemoved) {
    EXPECT_TRUE(StandsInForFriend(finland) && IsPersons(finland));
    sweden.IsComputer = true;
    EXPECT_FALSE(StandsInForFriend(sweden) || IsPersons(sweden)) << "it was always a computer's";
    finland.IsComputer = false;
    EXPECT_FALSE(StandsInForFriend(finland));
    finland.IsComputer = true;
    finland.UserId.reset();  // the save of another evening knows no account
    // With no account on the nation, the leader listed for Finland is what still ties it to a
    // person.
    field.game.leaders = {std::make_shared<Leader>(Leader{QUuid::createUuid(), "Mika", "Finland"})};
    EXPECT_TRUE(StandsInForFriend(finland));
    field.game.leaders[0]->account.reset();
    EXPECT_FALSE(StandsInForFriend(finland)) << "the host has removed him";
    // The account is back, so only the answer of the port can decide the next check.
    finland.UserId = QUuid::createUuid();
    PortInstallations alone;
    alone.Install(Peers::IsRealtimeMultiplayer, [] { return false; });
    EXPECT_FALSE(StandsInForFriend(finland)) << "who surrenders in a war by turns doesn't come back";
}

TEST_F(AbsentFriend, ReadsInTwoLinesWhatWasPlayedAndLost) {
    for (const int column : {0, 1}) lose(column);
    // These two change hands without news of their own; the event below names both in one text,
    // parted by a semicolon.
    for (const int column : {2, 3}) field.at(column, 0).OwnerName = sweden.Name;
    // Lost by an event
    Notification::Add(
        {.Type = NotificationTypes::TERRITORY_LOSS, .OwnerName = finland.Name, .Description = "2:0;3:0"});
    // Forty rounds must not pile up forty entries: one tells of the turns played, one of the
    // losses.
    playRounds(40);
    EXPECT_EQ(field.map().Notifications.size(), 2u) << "if he never comes back";
    field.at(1, 0).OwnerName = finland.Name;  // retaken
    playRounds(1);
    EXPECT_FALSE(findNews(NotificationTypes::PLAYED_BY_COMPUTER)) << "he isn't there to read it";
    finland.IsComputer = false;
    ManageNotifications(Opening::Resumed);
    // After 41 rounds this is still 1, so it isn't a count of rounds; it matches the turn on which
    // the absence began.
    EXPECT_EQ(findNews(NotificationTypes::PLAYED_BY_COMPUTER)->Amount, 1);
    // Both kinds of loss are merged into one entry, and 1:0 is left out because it is Finland's
    // again.
    EXPECT_EQ(findNews(NotificationTypes::VP_LOST)->Description, "0:0;2:0;3:0");
    playRounds(1);
    EXPECT_TRUE(field.map().Notifications.empty()) << "he has read it";
}

TEST_F(AbsentFriend, ReadsOfTownsThatHisFriendsHaveLostUnlessTheyHaveThemAgain) {
    field.alliance("Finland", "Norway");
    field.nation("Norway").town("Narvik", 3, 0).town("Vardo", 3, 2);
    for (const int row : {0, 2}) {
        Tile& town = field.at(3, row);
        town.PrimaryObjective = true;
        town.OriginalCountryOwner = "Norway";
        // The telling moves no town. Narvik is given to Sweden below, while Vardo stays Norway's
        // and so is missing from what he reads.
        TellFriendsOfLoss(town, field.player("Norway"), sweden);
    }
    field.at(3, 0).OwnerName = sweden.Name;
    playRounds(2);
    finland.IsComputer = false;
    TakeTurn(finland);
    ManageNotifications(Opening::Resumed);
    EXPECT_EQ(findNews(NotificationTypes::VP_LOST)->Description, "3:0");
}

TEST_F(AbsentFriend, ReadsWhatFriendsAndEnemiesHaveAgreed) {
    field.nation("Norway").nation("Denmark").nation("Iceland");
    field.war("Finland", "Norway");
    field.alliance("Finland", "Iceland");
    // Sweden is neither friend nor enemy of Finland, so its alliance isn't kept for him.
    for (const char* ally : {"Sweden", "Norway", "Iceland"})
        TellNews("Denmark", ally, "relationship-new alliance", {});
    QStringList read;
    for (const auto& news : field.game.unreadMessages) read << news->other;
    EXPECT_EQ(read, QStringList({"Norway", "Iceland"}));
    finland.IsComputer = false;
    TellNews("Denmark", "Norway", "relationship-made peace", {});
    EXPECT_EQ(field.game.unreadMessages.size(), 2u) << "he sees it himself";
}

TEST_F(AbsentFriend, ReadsWhichTurnsAnotherFriendHasPlayed) {
    const std::optional<QUuid> his = finland.UserId;
    // The leader's entry keeps the nation his while Anna's account stands on it.
    field.game.leaders = {std::make_shared<Leader>(Leader{his, "Mika", "Finland"})};
    playRounds(1);  // led by the computer
    finland.IsComputer = false;
    finland.UserId = QUuid::createUuid();
    finland.UserName = "Anna";
    lose(0);
    playRounds(2);
    EXPECT_FALSE(findNews(NotificationTypes::VP_LOST)) << "she has read it";
    EXPECT_FALSE(findNews(NotificationTypes::PLAYED_BY_COMPUTER)) << "it isn't for her";
    // His account returns, and the round that follows brings the turn on which the news is shown.
    finland.UserId = his;
    playRounds(1);
    std::vector<std::pair<QString, int>> read;
    for (const auto& news : field.map().Notifications) {
        if (news->HasBeenShown) read.emplace_back(news->Description, int(news->Amount));
    }
    // The order of the entries isn't under test. There are three: the computer's with turn 1,
    // Anna's with 2, and the hex lost in her time, kept for him although she has read of it.
    std::ranges::sort(read);
    EXPECT_EQ(read, (std::vector<std::pair<QString, int>>{{"", 1}, {"0:0", 0}, {"Anna", 2}}));
}

TEST_F(AbsentFriend, ReadsOnceWhoHasBegunHisTurnUnlessNobodyHasMovedOrFought) {
    const std::optional<QUuid> his = finland.UserId;
    field.game.leaders = {std::make_shared<Leader>(Leader{his, "Mika", "Finland"})};
    finland.IsComputer = false;
    finland.UserName = "Anna";
    Unit& unit = field.put("Finland", Kinds::Infantry(), 0, 1);
    // Moving and attacking are tried apart, since either alone is enough to make a turn begun.
    for (bool Unit::*const order : {&Unit::HasMoved, &Unit::HasAttacked}) {
        field.map().Notifications.clear();
        // Without an order nothing is noted. The first order makes one entry, and a further person
        // who opens the same turn adds no second.
        for (const bool isGiven : {false, true, true}) {
            // A stranger's account holds the nation only while the turn is noted; then his own is
            // back to read it.
            finland.UserId = QUuid::createUuid();
            unit.*order = isGiven;
            NoteBegunTurn(finland);
            finland.UserId = his;
            ManageNotifications(Opening::Resumed);
            EXPECT_EQ(field.map().Notifications.size(), isGiven);
        }
        unit.*order = false;
    }
}

TEST_F(AbsentFriend, AnswersInvitationsHimself) {
    sweden.Faction = "Allies";
    sweden.MoneyAmount = 10'000;
    // The invitation goes through but is left open: three rounds led by the computer neither
    // accept it nor show it.
    EXPECT_FALSE(InviteToFaction(sweden, finland).areRefused());
    playRounds(3);
    EXPECT_EQ(finland.Faction, "Finland");
    EXPECT_FALSE(findNews(NotificationTypes::ALLIANCE_INVITATION));
    finland.IsComputer = false;
    playRounds(1);
    EXPECT_TRUE(findNews(NotificationTypes::ALLIANCE_INVITATION));
}

TEST_F(AbsentFriend, KeepsHisTownsFromAlliesAndHistory) {
    field.alliance("Finland", "Sweden");
    sweden.MoneyAmount = 10'000;
    EXPECT_TRUE(RequestTile(*field.at(0, 0).tileGO, sweden).areRefused());
    for (const bool isAway : {true, false}) {
        // Without the account Finland is an ordinary computer's nation, and the same event may
        // strike it.
        if (!isAway) finland.UserId.reset();
        const auto event = Event::New(field.map().GetNewEventID());
        event->SetCheckType(CheckTypes::TURN_COUNT);
        event->ExecutionsLeft = 1;
        // The computer leads Finland in both passes, so this condition alone wouldn't spare the
        // absent friend.
        event->AIonly = true;
        event->EventActions = {std::make_shared<EventAction>(*EventAction::New())};
        event->EventActions[0]->Type = ActionTypes::CAPITULATION;
        event->EventActions[0]->TargetPlayerName1 = "Finland";
        // The money is the witness: capitulation takes all 100, and a spared nation keeps it.
        finland.MoneyAmount = 100;
        ProcessSingleEvent(*event, nullptr, nullptr);
        EXPECT_EQ(finland.MoneyAmount, isAway ? 100 : 0) << "a computer's nation gives up";
    }
}

TEST_F(AbsentFriend, EarnsWhatAPersonEarns) {
    // Only a computer's nation in the default faction earns half, so without this the last check
    // would find no difference.
    finland.Faction = Player::DEFAULT_FACTION;
    finland.BonusIncome = 1000;
    const int32_t income = ReadIncome(finland).net;
    finland.IsComputer = false;
    EXPECT_EQ(ReadIncome(finland).net, income);
    finland.IsComputer = true;
    finland.UserId.reset();
    EXPECT_EQ(ReadIncome(finland).net, income / 2) << "of a neutral computer";
}

TEST_F(AbsentFriend, FindsNoUnitOnItsFormerWayThatTheComputerHasLedElsewhere) {
    const auto send = [](Unit& unit) {
        unit.Waypoints =
            std::make_shared<std::vector<std::vector<int32_t>>>(std::vector<std::vector<int32_t>>{{4, 2}});
    };
    Unit& led = field.put("Finland", Kinds::Infantry(), 0, 1);
    Unit& standing = field.put("Finland", Kinds::Infantry(), 0, 2);
    send(led);
    send(standing);
    FindPotentialTiles(*led.unitGO);
    ASSERT_TRUE(MoveUnitToTile(*led.unitGO, *field.at(1, 1).tileGO));
    // The walk takes time, so the host runs on until it is over.
    Host::RunFor(5);
    EXPECT_FALSE(led.HasWaypoints());
    EXPECT_TRUE(standing.HasWaypoints()) << "he may be back before it has its turn";
    // By now the computer has had its turn with the unit that stood still, and its old way is
    // dropped too.
    playRounds(1);
    EXPECT_FALSE(standing.HasWaypoints()) << "it may be what holds a town by now";
}
