/*
 * Follows a piece of news from the moment it is added to the map until it is read, clicked or put
 * away. News is stored as data, with names and places in a coded form, and becomes a sentence only
 * when it is described. The strip takes up changes once a frame, so the tests run a frame before
 * they look at its slips. They check the order of the slips, their wording, what a click or a
 * dismissal does, and for whom news is shown.
 */
#include "battle/combat/death.h"
#include "battle/diplomacy/diplomacy.h"
#include "core/players/turn.h"
#include "core/units/kept_words.h"
#include "core/world/notification.h"
#include "i18n/localization_manager.h"
#include "support/battlefield.h"
#include "support/friends_room.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/news/notification_manager.h"
#include "ui/battle/news/notification_texts.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

class News : public testing::Test {
  protected:
    News() {
        field.nation("Italy").town("Rome", 1, 1);
        field.nation("Finland");
        // An invitation needs a faction to invite into, and its text names this one.
        field.player("Italy").Faction = "Axis";
        Turn::now().currPlayer = &player;
    }
    // Hands the news to Finland and runs a frame of no length, so the strip takes it up without
    // any time passing.
    void tell(Notification news) {
        news.OwnerName = "Finland";
        news.HasBeenShown = true;  // as when its turn begins
        Notification::Add(news);
        Host::Frame(0);
    }

    // The field comes first: player refers into it, and strip is looked up in the scene.
    Battlefield field{3, 3};
    Player& player = field.nation("Finland").player("Finland");
    NotificationManager& strip = *Scenes::Root().Find<NotificationManager>();
};

}  // namespace

TEST_F(News, WhatNeedsThePlayerLiesAboveWhatOnlyTells) {
    using enum NotificationTypes;
    for (const auto type : {VP_LOST, UNIT_KILLED, TERRITORY_GAIN, UNIT_CANNOT_FIND_PATH, UNIT_SUNK,
                            ALLIANCE_INVITATION, UNIT_NO_SUPPLIES})
        tell({.Type = type, .SenderName = "Italy"});
    // The second slip of this type has a reason and ends up apart from the first, so the type
    // alone doesn't decide the place.
    tell({.Type = UNIT_CANNOT_FIND_PATH, .Reason = WriteWords({"btn-to reserve"})});
    std::vector<NotificationTypes> read;
    int wanted = 0;
    for (const NotificationButtonGO& slip : strip.notifications) {
        read.push_back(slip.notification()->Type);
        // Adds one for each slip that wants something from the player, and of the eight slips
        // three do.
        wanted += slip.description_text.wanted();
    }
    EXPECT_EQ(wanted, 3) << "an answer, and orders for units that wait";
    EXPECT_EQ(read, std::vector({ALLIANCE_INVITATION, UNIT_CANNOT_FIND_PATH, UNIT_NO_SUPPLIES, UNIT_KILLED,
                                 UNIT_SUNK, UNIT_CANNOT_FIND_PATH, VP_LOST, TERRITORY_GAIN}));
}

TEST_F(News, IsPutIntoWords) {
    using T = NotificationTypes;
    // Writes the names one after another as kept words, the form that is put into the reader's
    // language later. Other cases use plain names divided by semicolons, which must be understood
    // too.
    const auto army = [](const QStringList& names) {
        QString written;
        for (const QString& name : names) written += WriteWords({{KeptWord::Unit, name}});
        return written;
    };
    // Places are written as column:row, so "1:1" is Rome and "2:2" the reinforcement tile. Equal
    // units are counted together and only two kinds are named: two Tanks, a Ship, a Plane and a
    // Gun give 2× Tank, Ship + 2. For turns played by the computer, Amount is the first and
    // TurnCreated the last, so 3 and 4 give "turns 3 to 4". A type that isn't known falls back to
    // its description.
    const std::pair<Notification, const char*> kCases[] = {
        {{.Type = T::VP_LOST, .Description = "1:1"}, "Rome was lost"},
        {{.Type = T::VP_LOST, .Description = "2:2"}, "Reinf. tile (Rome) was lost"},
        {{.Type = T::VP_LOST, .Description = "2:2;1:1"}, "Towns lost meanwhile: Reinf. tile, Rome."},
        {{.Type = T::UNIT_UNDER_ATTACK, .Description = "Tank;Plane"}, "Tank was attacked by Plane"},
        {{.Type = T::UNIT_SUNK, .Description = "Ship"}, "Ship was sunk"},
        {{.Type = T::UNIT_AMBUSH, .Description = "Tank"}, "You ambushed: Tank"},
        {{.Type = T::UNIT_CANNOT_FIND_PATH, .Description = "Tank"},
         "Tank could not find a path to its waypoint"},
        {{.Type = T::UNIT_CANNOT_FIND_PATH,
          .Description = army({"Tank", "Ship", "Tank"}),
          .Reason = WriteWords({"halt.enemy"})},
         "2×\u00a0Tank, Ship: The enemy bars the way."},
        {{.Type = T::UNIT_CANNOT_FIND_PATH,
          .Description = army({"Tank", "Ship", "Tank", "Plane", "Gun"}),
          .Reason = WriteWords({"halt.enemy"})},
         "2×\u00a0Tank, Ship + 2: The enemy bars the way."},
        {{.Type = T::UNIT_TRANSFER, .SenderName = "Italy", .Description = "Tank"},
         "Italy transferred you Tank"},
        {{.Type = T::UNIT_TRANSFER, .SenderName = "Nobody", .Description = "Tank"}, "ERROR: UNIT TRANSFER."},
        {{.Type = T::VP_RECEIVED, .SenderName = "Italy", .Description = "1:1"},
         "Italy transferred you: Rome"},
        {{.Type = T::ALLIANCE_INVITATION, .SenderName = "Italy"},
         "Italy has invited you to join their alliance: Axis"},
        {{.Type = T::MONEY_TRANSFER, .SenderName = "Italy", .Amount = 1500000},
         "You received 1500000 funds from Italy"},
        {{.Type = T::MONEY_TRANSFER_NEUTRALITY, .SenderName = "Italy", .Amount = 80},
         "Italy sent you 80 funds"},
        {{.Type = T::COUNTRY_CHANGED, .Description = "Italy"},
         "Your country changed. You are now playing as Italy"},
        {{.Type = T::TERRITORY_LOSS}, "You lost territory"},
        {{.Type = T::TERRITORY_GAIN, .Description = "2:2;1:1"}, "You gained territory: Reinf. tile, Rome"},
        {{.Type = T::REINFORCEMENTS_PLAYER, .Description = "Tank;Plane;Tank"},
         "You got reinforcements! 2×\u00a0Tank, Plane"},
        {{.TurnCreated = 3, .Type = T::PLAYED_BY_COMPUTER, .Amount = 3},
         "The computer played turn 3 for you."},
        {{.TurnCreated = 4, .Type = T::PLAYED_BY_COMPUTER, .Amount = 3},
         "The computer played turns 3 to 4 for you."},
        {{.Type = T(99), .Description = "From a newer game"}, "From a newer game"},
    };
    // May follow the table, because the map is consulted only when a text is made, in the next
    // line.
    field.at(2, 2).IsReinforcementTile = true;
    for (const auto& [news, text] : kCases) EXPECT_EQ(DescribeNotification(news).toStdString(), text);
}

TEST_F(News, ALostUnitIsCalledInTheLanguageOfWhoeverReadsIt) {
    PlayerSettings& settings = PlayerSettings::Instance();
    // Loses a unit while the game speaks German and returns the news as an English reader sees it.
    // A name fixed at the time of the loss would come out in German.
    const auto lose = [&](Unit kind, const char* name, const char* own = "") {
        settings.UnitSuffix = true;
        LocalizationManager::SetLanguage(GameLanguages::DE);
        kind.Name = name;
        Unit& unit = field.put("Finland", kind, 1, 1);
        // The unit needs its number before its name is made, since the name contains it, as in
        // "1st Paratroopers".
        player.AssignUnitCategoryID(unit);
        unit.SetUnitCustomName();
        // Set after the name that was made, and it wins when it isn't empty.
        unit.ForcedCustomName = own;
        DestroyUnit(*unit.unitGO, false);
        LocalizationManager::SetLanguage(GameLanguages::EN);
        return DescribeNotification(*field.map().Notifications.back()).toStdString();
    };
    EXPECT_EQ(lose(Kinds::Infantry(), "Paratroopers"), "1st Paratroopers destroyed (Rome)");
    EXPECT_EQ(lose(Kinds::Infantry(), "Paratroopers", "Alte Hasen"), "Alte Hasen destroyed (Rome)");
    Unit partisans = Kinds::Infantry();
    // Partisans are named without a number.
    partisans.IsPartisans = true;
    EXPECT_EQ(lose(partisans, "Partisans"), "Partisans destroyed (Rome)");
    // With this setting the gun is called by the kind of its brigade and no longer by its model.
    settings.Quick2RespondOption = true;
    Unit gun = Kinds::Gun();
    gun.SoftDamage = 25;  // a hero may raise the damage as well
    EXPECT_EQ(lose(gun, "105mm howitzer"), "1st Heavy Artillery Brigade destroyed (Rome)");
    // Plain text without kept words is shown as it stands, even in another language.
    field.map().Notifications.back()->Description = "3. Fallschirmjäger";  // a name from an earlier version
    EXPECT_EQ(DescribeNotification(*field.map().Notifications.back()).toStdString(),
              "3. Fallschirmjäger destroyed (Rome)");
    // Puts the locale back for the tests that follow.
    LocalizationManager::SetActiveLocale({});
}

TEST_F(News, AnInvitationIsAcceptedAndThoseOfTheOtherFriendsNeedNoAnswer) {
    field.nation("Japan").player("Japan").Faction = "Axis";
    for (const char* inviter : {"Italy", "Japan"})
        tell({.Type = NotificationTypes::ALLIANCE_INVITATION, .SenderName = inviter});
    ASSERT_EQ(strip.notifications.size(), 2);
    EXPECT_TRUE(strip.notifications[0].description_text.wanted());
    strip.notifications[0].description_text.Click();
    ASSERT_TRUE(ConfirmationWindowGO::active);
    ConfirmationWindowGO::active->yes_button.Click();
    EXPECT_EQ(player.Faction, "Axis");
    // The second invitation is still on the strip, but after the first was accepted both nations
    // are in one faction. Putting it away must therefore not send Japan a refusal.
    ASSERT_EQ(strip.notifications.size(), 1);
    strip.notifications[0].dismiss.Click();
    for (const auto& news : field.map().Notifications)
        EXPECT_NE(news->Type, NotificationTypes::ALLIANCE_PROPOSITION_REJECTED) << "they are friends by now";
}

TEST_F(News, AnInvitationThatIsPutAwayIsDeclined) {
    tell({.Type = NotificationTypes::ALLIANCE_INVITATION, .SenderName = "Italy"});
    strip.notifications[0].dismiss.Click();
    EXPECT_TRUE(strip.notifications.IsEmpty());
    // The refusal is news for the one who invited, added at the end of the same list.
    EXPECT_EQ(field.map().Notifications.back()->OwnerName, "Italy");
    EXPECT_EQ(field.map().Notifications.back()->Type, NotificationTypes::ALLIANCE_PROPOSITION_REJECTED);
}

TEST_F(News, AnAnsweredInvitationIsNotOfferedAgain) {
    // The refusal comes first. Accepting puts Finland into Italy's faction, and a round after that
    // would start with the two already allied.
    for (const bool isAccepted : {false, true}) {
        field.map().Notifications.clear();
        tell({.Type = NotificationTypes::ALLIANCE_INVITATION, .SenderName = "Italy"});
        ASSERT_EQ(strip.notifications.size(), 1);
        const Player& italy = field.player("Italy");
        // The cast drops the result, so that both branches have the type void.
        isAccepted ? void(AcceptInvitation(player, italy)) : RejectInvitation(player, italy);
        tell({.Type = NotificationTypes::TERRITORY_GAIN});  // the strip shows all news anew, as after a load
        ASSERT_EQ(strip.notifications.size(), 1);
        EXPECT_EQ(strip.notifications[0].notification()->Type, NotificationTypes::TERRITORY_GAIN);
    }
}

TEST_F(News, IsForThePersonWhoseTurnItIs) {
    tell({.Type = NotificationTypes::TERRITORY_GAIN});
    EXPECT_EQ(strip.notifications.size(), 1);
    // The player is the same and still on turn, yet the strip empties as soon as the computer
    // leads the nation.
    player.IsComputer = true;
    Host::Frame(0);
    EXPECT_TRUE(strip.notifications.IsEmpty());
}

TEST_F(News, WhoeverComesBackInAnothersTurnReadsOnceWhoHasPlayedForHim) {
    const FriendsRoom room;
    // The same id in the settings and on the player marks Finland as the nation of the person at
    // this device, though Italy is on turn.
    player.UserId = PlayerSettings::Instance().UserId = QUuid::createUuid();
    Turn::now().currPlayer = &field.player("Italy");
    for (const auto type : {NotificationTypes::PLAYED_BY_COMPUTER, NotificationTypes::VP_LOST})
        Notification::Add({.Type = type, .OwnerName = player.Name});
    Host::Frame(0);
    // Of the two, only the news about the computer is shown in another's turn. The lost town waits
    // until Finland is on turn.
    ASSERT_EQ(strip.notifications.size(), 1);
    EXPECT_EQ(strip.notifications[0].notification()->Type, NotificationTypes::PLAYED_BY_COMPUTER);
    strip.notifications[0].dismiss.Click();
    // Replaces each piece of news by an equal copy at a new address. What was put away must stay
    // away, so it can't be remembered by its pointer.
    for (auto& one : field.map().Notifications)
        one = std::make_shared<Notification>(*one);  // a peer's turn ends
    Host::Frame(0);
    EXPECT_TRUE(strip.notifications.IsEmpty());
    // As when Finland's turn begins. Now the lost town is shown, and the news already put away
    // isn't repeated.
    for (auto& one : field.map().Notifications) one->HasBeenShown = true;
    Turn::now().currPlayer = &player;
    Host::Frame(0);
    ASSERT_EQ(strip.notifications.size(), 1);
    EXPECT_EQ(strip.notifications[0].notification()->Type, NotificationTypes::VP_LOST);
}

TEST_F(News, ShowsItsPlaceOnTheMap) {
    const TileGO& rome = *field.at(1, 1).tileGO;
    tell({.Type = NotificationTypes::TERRITORY_LOSS,
          .PosX = float(rome.position().x()),
          .PosY = float(rome.position().y())});
    strip.notifications[0].description_text.Click();
    // The light on the hex is past half strength after 0.8 seconds and out after 1.6, so both
    // looks depend on these times.
    Host::RunFor(0.8);
    EXPECT_GT(rome.extras()->highlightAlpha, 0.5f);
    Host::RunFor(0.8);
    EXPECT_FALSE(rome.extras()->highlight);
}

TEST_F(News, LeadsToEachUnitThatWaitsForOrders) {
    QString names;
    for (const int column : {0, 2}) {
        Unit tank = Kinds::Tank();
        // Gives the tanks the numbers 1 and 3, so that their written names differ and each leads
        // to its own unit.
        tank.CategoryID = 1 + column;
        names += field.put("Finland", tank, column, 2).WriteName();
    }
    tell({.Type = NotificationTypes::UNIT_CANNOT_FIND_PATH, .Description = names});
    // Each click goes to the next unit, and after the last it starts again with the first.
    for (const int column : {0, 2, 0}) {
        strip.notifications[0].description_text.Click();
        Host::RunFor(0.8);
        EXPECT_GT(field.at(column, 2).tileGO->extras()->highlightAlpha, 0.5f);
        Host::RunFor(0.8);
    }
}

TEST_F(News, WantsNothingMoreOnceAllUnitsHaveTheirOrders) {
    Unit &boards = field.put("Finland", Kinds::Tank(), 0, 2),
         &walks = field.put("Finland", Kinds::Gun(), 2, 2);
    tell({.Type = NotificationTypes::UNIT_CANNOT_FIND_PATH,
          .Description = boards.WriteName() + walks.WriteName(),
          .Reason = WriteWords({"tutorial.task.loadShip"})});
    const Button& slip = strip.notifications[0].description_text;
    // Going aboard settles the first unit. The slip goes on asking because the gun still waits.
    boards.EmbarkDisembarkBoat();
    Host::Frame(0);
    EXPECT_TRUE(slip.wanted());
    // Having moved counts as settled too, and with no unit left waiting the slip asks for nothing.
    walks.HasMoved = true;
    Host::Frame(0);
    EXPECT_FALSE(slip.wanted());
}

TEST_F(News, LeadsToWhatWasResearched) {
    // The research board stays shut unless the rule is on.
    Rules::now().research = true;
    tell({.Type = NotificationTypes::RESEARCH_COMPLETE, .UnitResearchedFilterType = "FilterTank"});
    strip.notifications[0].description_text.Click();
    EXPECT_TRUE(ResearchMenu::instance->shown());
    // The board opens at the group of units named in the news, not merely at its usual one.
    EXPECT_EQ(ResearchMenu::instance->SelectedFilter(), "FilterTank");
}
