// Nations and rules of the map under edit.
#include "battle/scene_start.h"
#include "battle/selection.h"
#include "board/board.h"
#include "core/of_battle.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/scenario_events.h"
#include "editor/map/players/calendar.h"
#include "editor/map/players/nation_list.h"
#include "editor/map/players/prospects.h"
#include "editor/map/players/readiness.h"
#include "editor/map/players/scenario_page.h"
#include "host/controls/markup.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"
#include "support/host.h"
#include "support/official_content.h"
#include "support/world.h"

namespace {

// Checks the nations, events, dates and rules of an edited map on a small world of 4 by 4 tiles,
// without opening the editor scene. A test builds nations, towns and units through World, changes
// them through Nations or a ScenarioPage, and then looks at the same objects or asks FindFlaw and
// FindOddities for complaints. FindFlaw is asked about what is missing or can't work, FindOddities
// about what is merely strange. Language, official tiles, turn and selection are shared statics,
// so some tests put them back or depend on their being reset.
class MapNations : public HostTest {
  protected:
    World world{4, 4};
    // Has to stand after world: members are built in the order of their declaration, and the board
    // needs the finished map.
    Board board{world.map()};
};

}  // namespace

TEST_F(MapNations, ComeAndGo) {
    world.nation("Player1").nation("Player3");
    // There are two nations, but counting them would give Player3, which is taken. The new name
    // therefore has to avoid the existing ones.
    Player& added = Nations::Add();
    EXPECT_EQ(added.Name, "Player4");
    EXPECT_EQ(added.Faction, "Neutral");
    Nations::Move(added, 0);
    // Comparing addresses shows that the nation itself was moved in the list, so the reference
    // from Add stays valid.
    EXPECT_EQ(world.game.listOfPlayers.front().get(), &added);
    Nations::SetPlaysFirst(added);
    Nations::SetPlaysFirst(world.player("Player1"));
    EXPECT_TRUE(!added.IsPlayingFirst && world.player("Player1").IsPlayingFirst);
    // Without a country the title falls back on the name, which is translated: Player4 becomes
    // Spieler 4.
    added.Country = {};
    LocalizationManager::SetLanguage(GameLanguages::DE);
    EXPECT_EQ(Nations::TitleOf(added), "Spieler 4");
    LocalizationManager::SetLanguage(GameLanguages::EN);
}

TEST_F(MapNations, NobodySpeaksOfARemovedOne) {
    world.nation("Player1").nation("Player2").nation("Player3").town("Oulu", 1, 1).unit("Ski troops", 1, 1);
    Player &gone = world.player("Player3"), &stays = world.player("Player1");
    world.unitAt(1, 1).IsKillGoal = true;
    world.map().listOfUnitsThatNeedToBeKilled[world.at(1, 1).GroundUnit] = false;
    world.map().listOfVPThatNeedsToBeHeld[world.map().TilesTable.at(1, 1)] = "Axis";
    stays.PlayersAtWar.emplace().insert("Player3");
    auto event = std::make_shared<Event>();
    event->Player1Check = "Player3";
    // This field names a country and merely happens to read like the removed player, so it has to
    // keep its value while Player1Check is emptied.
    event->MasterPlayer = "Player3";  // a country of that name
    event->VPsToBeLost = {{1, 1}};
    event->EventActions = {std::make_shared<EventAction>(), std::make_shared<EventAction>()};
    // Both actions aim at the removed nation. The first loses its target and stays, the second is
    // a message and is dropped, which leaves one action.
    event->EventActions[0]->TargetPlayerName1 = event->EventActions[1]->TargetPlayerName1 = "Player3";
    event->EventActions[0]->TargetPlayerName2 = "Player1";
    event->EventActions[1]->Type = ActionTypes::SHOW_MESSAGE;
    world.map().Events = {event};
    Turn::now().currPlayer = &gone;
    Selection::now().unitToDeploy = world.at(1, 1).GroundUnit;

    EXPECT_TRUE(Nations::CanRemove());
    Nations::Remove(gone);
    EXPECT_FALSE(Nations::CanRemove());
    // The turn holds a plain pointer to the nation, which would dangle after the removal.
    EXPECT_EQ(Turn::now().currPlayer, nullptr);
    // The selection watches the unit without owning it, so an expired pointer also shows that
    // nothing else keeps the unit alive.
    EXPECT_TRUE(Selection::now().unitToDeploy.expired()) << "a click would place it";
    EXPECT_TRUE(!world.at(1, 1).GroundUnit && !world.at(1, 1).IsVictoryPoint);
    EXPECT_TRUE(world.map().listOfUnitsThatNeedToBeKilled.empty());
    EXPECT_TRUE(world.map().listOfVPThatNeedsToBeHeld.empty() && event->VPsToBeLost.empty());
    EXPECT_TRUE(stays.PlayersAtWar->empty());
    EXPECT_TRUE(event->Player1Check.isEmpty() && event->EventActions[0]->TargetPlayerName1.isEmpty());
    EXPECT_EQ(event->MasterPlayer, "Player3");
    EXPECT_EQ(event->EventActions[0]->TargetPlayerName2, "Player1");
    EXPECT_EQ(event->EventActions.size(), 1u) << "what it alone was told is for nobody else";
}

TEST_F(MapNations, WhoFightsForItselfStaysItsOwnFaction) {
    world.nation("Player1");
    Player& nation = world.player("Player1");
    // A faction equal to the country means that the nation fights for itself, so both change
    // together. Axis is a real side, and the later change of country leaves it alone.
    nation.Country = nation.Faction = "Sweden";
    Nations::SetCountry(nation, "Norway");
    EXPECT_EQ(nation.Faction, "Norway");
    nation.Faction = "Axis";
    Nations::SetCountry(nation, "Finland");
    EXPECT_EQ(nation.Faction, "Axis");
}

TEST_F(MapNations, TheLandFollowsItsCountry) {
    world.nation("Player1").town("Oulu", 1, 1).nation("Player2").town("Malmo", 2, 2);
    Player &first = world.player("Player1"), &second = world.player("Player2");
    first.Country = "Finland";
    second.Country = "Sweden";
    Tile &oulu = world.at(1, 1), &malmo = world.at(2, 2);
    oulu.OriginalCountryOwner = "Finland";
    // Player2 holds this town, but its home is Finland. It follows Player1 when that nation
    // changes from Finland to Norway, since the home counts here and not the holder.
    malmo.OriginalCountryOwner = "Finland";  // occupied
    Nations::SetCountry(first, "Norway");
    EXPECT_EQ(oulu.OriginalCountryOwner, "Norway");
    EXPECT_EQ(malmo.OriginalCountryOwner, "Norway");
    Nations::SetCountry(second, "Norway");
    // For a moment both nations are Norway. When the second leaves, Oulu must stay with the first.
    Nations::SetCountry(second, "Denmark");
    EXPECT_EQ(oulu.OriginalCountryOwner, "Norway") << "there is another Norway";
    Nations::SetCountry(first, "Neutral");
    // Now two towns are Neutral for different reasons: Oulu followed its nation there, Malmo
    // belongs to nobody. The way back to Finland has to move the first and not the second.
    malmo.OriginalCountryOwner = "Neutral";  // nobody's
    Nations::SetCountry(first, "Finland");
    EXPECT_EQ(oulu.OriginalCountryOwner, "Finland");
    EXPECT_EQ(malmo.OriginalCountryOwner, "Neutral");

    const auto event = std::make_shared<Event>();
    event->MasterPlayer = event->Group = "Finland";
    world.map().Events = {event};
    // A town without a home of its own counts as belonging to the country of its holder.
    const auto homeOf = [](const Tile& town) {
        return town.OriginalCountryOwner.isEmpty() ? town.ownerPlayer->Country : town.OriginalCountryOwner;
    };
    // The nation passes through Denmark, which the second one already is, and through None, before
    // it takes its own country. The event starts as Finland, returns to it in the first round and
    // ends as Iceland in the second, so neither stop may mix it up with the other Denmark.
    for (const char* own : {"Finland", "Iceland"}) {
        for (const char* country : {"Denmark", "None", own}) {
            Nations::SetCountry(first, country);
            EXPECT_EQ(homeOf(oulu), country);
        }
        EXPECT_TRUE(event->MasterPlayer == own && event->Group == own) << "there was another Denmark";
    }

    malmo.OriginalCountryOwner = "Denmark";
    // The first goes from Iceland to Denmark and the second the other way. In between both are
    // Denmark, yet the event and each town have to end up with the nation they started with.
    Nations::SetCountry(first, "Denmark");
    Nations::SetCountry(second, "Iceland");
    EXPECT_EQ(event->MasterPlayer, "Denmark") << "they have exchanged theirs";
    EXPECT_TRUE(homeOf(oulu) == "Denmark" && homeOf(malmo) == "Iceland");

    second.Country = malmo.OriginalCountryOwner = "Denmark";  // as in a map that began with two
    Nations::SetCountry(second, "Iceland");
    EXPECT_EQ(homeOf(malmo), "Iceland");

    malmo.OriginalCountryOwner = "Iceland";
    Nations::SetCountry(second, "None");
    onEndOfBattle();  // as when the map is opened another day
    // Nothing remembered from the change to None may be needed here, so the town has to be matched
    // to its nation from what the map itself holds.
    Nations::SetCountry(second, "Norway");
    EXPECT_EQ(homeOf(malmo), "Norway");
}

TEST_F(MapNations, WhoChangesSidesLeavesItsOldWars) {
    world.nation("Player1").nation("Player2");
    Player &first = world.player("Player1"), &second = world.player("Player2");
    // The set is optional, so it has to be created before a name can go in. The war is entered on
    // both sides, and SetFaction must clear both, or the diplomacy set up below would find enemies
    // in one faction.
    first.PlayersAtWar.emplace().insert("Player2");
    second.PlayersAtWar.emplace().insert("Player1");
    second.AlliedPlayers.emplace();
    second.Faction = "Axis";
    Nations::SetFaction(first, "Axis");
    SetupDiplomacyOnMapStarts();
    EXPECT_TRUE(first.IsAlliedWith(&second) && second.IsAlliedWith(&first));
    EXPECT_FALSE(first.IsAtWarWith(&second) || second.IsAtWarWith(&first));
}

TEST_F(MapNations, TheFirstFlawIsNamed) {
    world.nation("Player1").town("Oulu", 1, 1).nation("Player2");
    Player &first = world.player("Player1"), &second = world.player("Player2");
    first.Faction = "None";
    second.Country = {};
    // Both nations have a flaw, and the missing country of the second is named before the faction
    // of the first. Mending one flaw at a time then brings up the next: faction, a nation without
    // a town, nobody to play first.
    EXPECT_TRUE(FindFlaw().startsWith("Player2"));
    second.Country = "Sweden";
    EXPECT_TRUE(FindFlaw().startsWith("Player1"));
    first.Faction = "Axis";
    EXPECT_TRUE(FindFlaw().startsWith("Sweden"));
    world.town("Malmo", 2, 2);
    EXPECT_EQ(FindFlaw(), Translate("error-no playing first")) << "and it can't be tried out";
    first.IsPlayingFirst = true;
    EXPECT_TRUE(FindFlaw().isEmpty());
    world.map().Events = {std::make_shared<Event>(), std::make_shared<Event>()};
    world.map().Events[0]->Name = "Thaw";
    world.map().Events[1]->Name = "Frost";
    // Flaws of events are listed together, one to a line, and not just the first. The markup is
    // removed so that the quoted names can be compared.
    const QString flaws = Markup::ToPlain(FindFlaw());
    EXPECT_TRUE(flaws.startsWith(u"“Thaw”") && flaws.contains(u"\n“Frost”"));
}

TEST_F(MapNations, ALastTurnWithNothingToDecideIsNamed) {
    world.nation("Player1").town("Oulu", 1, 1).unit("Ski troops", 1, 1);
    Map& map = world.map();
    map.NumberOfDaysThatGoesByPerTurn = 1;
    const auto isOdd = [&](int limit) {
        map.NumberOfTurnsToWin = limit;
        return !FindOddities().isEmpty();
    };
    // A limit of 0 stands for no last turn, and its being accepted shows that nothing else on this
    // map is odd. With 20 turns and no goal, nothing would decide the game at the end.
    EXPECT_TRUE(!isOdd(0) && isOdd(20));
    map.NumberOfDamageToWin = 100;
    // The damage goal turns it round: the limit of 20 now has something to decide, while damage
    // without a last turn is odd.
    EXPECT_TRUE(isOdd(0) && !isOdd(20));
    map.NumberOfDamageToWin = 0;
    map.listOfUnitsThatNeedToBeKilled[world.at(1, 1).GroundUnit] = false;
    EXPECT_FALSE(isOdd(0) || isOdd(20));
    map.NextMap = "Nowhere";
    EXPECT_FALSE(isOdd(20));
    // A next map is harmless until the scenario is a campaign; from then on a map that can't be
    // found is reported.
    map.IsCampaign = true;
    EXPECT_TRUE(isOdd(20));
}

TEST_F(MapNations, ATownUnderWaterIsNamed) {
    LoadOfficial<OfficialTiles>();  // which tell that nobody takes a town from the sea
    world.nation("Player1").town("Oulu", 1, 1);
    world.map().NumberOfDaysThatGoesByPerTurn = 1;
    // The same town on land gives no complaint, so the one that follows comes from the sea alone.
    EXPECT_TRUE(FindOddities().isEmpty());
    world.terrain("Sea", 1, 1);
    EXPECT_TRUE(FindOddities().join(' ').contains("Oulu"));
    OfficialTiles::GetInstance().Tiles->clear();
}

TEST_F(MapNations, TheLastEnemysCapitulationIsNoEndWithoutAVictor) {
    world.nation("Player1").town("Oulu", 1, 1).nation("Player2").town("Malmo", 2, 2);
    world.player("Player1").Faction = "Axis";
    world.map().NumberOfDaysThatGoesByPerTurn = 1;
    const auto event = Event::New(1);
    event->EventActions = {EventAction::New()};
    event->EventActions[0]->Type = ActionTypes::CAPITULATION;
    event->EventActions[0]->TargetPlayerName1 = "Player2";
    world.map().Events = {event};
    event->CheckType = CheckTypes::TURN_COUNT;
    // Player2 is the last enemy, and a mere count of turns makes it give up with nobody having
    // beaten it. With VP_LOSS as the trigger a town has to fall first, and the complaint goes.
    EXPECT_EQ(FindOddities().size(), 1);
    event->CheckType = CheckTypes::VP_LOSS;
    EXPECT_TRUE(FindOddities().isEmpty());
}

TEST_F(MapNations, EventsThatWaitInVainAreNamed) {
    world.nation("Player1").town("Oulu", 1, 1).unit("Ski troops", 1, 1).nation("Player2").town("Malmo", 2, 2);
    // Gives each nation a country and a faction, and the next line a first player, so that a flaw
    // found below can come from the event alone.
    for (const auto& nation : world.game.listOfPlayers) nation->Country = nation->Faction = nation->Name;
    world.player("Player1").IsPlayingFirst = true;
    const auto event = Event::New(1);
    event->EventActions = {EventAction::New()};
    EventAction& action = *event->EventActions[0];
    world.map().Events = {event};
    // Sets trigger, type and target anew on each call but leaves the other fields as they are, so
    // what one check fills in still holds for the next. The order of the checks matters for that
    // reason.
    const auto isIdle = [&](CheckTypes trigger, ActionTypes type) {
        event->CheckType = trigger;
        action.Type = type;
        action.TargetPlayerName1 = "Player1";
        return !FindFlaw().isEmpty();
    };
    EXPECT_TRUE(isIdle(CheckTypes::VP_LOSS, ActionTypes::ADD_MONEY));
    event->CheckTileCoordinateX = event->CheckTileCoordinateY = 1;
    EXPECT_FALSE(isIdle(CheckTypes::VP_LOSS, ActionTypes::ADD_MONEY));
    // One more than the only unit's number, so no unit on the map has it. The unit that the event
    // brings does carry it, but that must not count.
    event->CheckUnitID = world.unitAt(1, 1).ID + 1;
    action.Unit = std::make_shared<Unit>();
    action.Unit->ID = event->CheckUnitID;
    EXPECT_TRUE(isIdle(CheckTypes::UNIT_DESTROYED, ActionTypes::ADD_MONEY)) << "it comes under a new number";
    event->CheckUnitID = world.unitAt(1, 1).ID = 7;
    EXPECT_FALSE(isIdle(CheckTypes::UNIT_DESTROYED, ActionTypes::ADD_MONEY));
    EXPECT_TRUE(isIdle(CheckTypes::DATE, ActionTypes::SHOW_MESSAGE));
    action.MessageText = "It thaws.";
    EXPECT_FALSE(isIdle(CheckTypes::DATE, ActionTypes::SHOW_MESSAGE));
    EXPECT_TRUE(isIdle(CheckTypes::DATE, ActionTypes::REMOVE_VP));
    action.PosX = action.PosY = 2;
    EXPECT_FALSE(isIdle(CheckTypes::DATE, ActionTypes::REMOVE_VP));
    // The position is still (2, 2), where Malmo lies. Moving it to row 3, which is turned into sea
    // below, makes the same event possible.
    action.Unit->Type = "Boat";
    EXPECT_TRUE(isIdle(CheckTypes::DATE, ActionTypes::SPAWN_UNIT)) << "a ship in a town";
    world.terrain("Sea", 2, 3);
    action.PosY = 3;
    EXPECT_FALSE(isIdle(CheckTypes::DATE, ActionTypes::SPAWN_UNIT));
    for (const CheckTypes list : {CheckTypes::VPS_LOSSES, CheckTypes::VPS_LOSSES_ONE_OF}) {
        event->VPsToBeLost = {{1, 1}, {2, 2}};
        EXPECT_FALSE(isIdle(list, ActionTypes::ADD_MONEY));
        // There is no town at (3, 3), so a single wrong place is enough to report the list, even
        // where the loss of one of them would do.
        event->VPsToBeLost[1] = {3, 3};
        EXPECT_TRUE(isIdle(list, ActionTypes::ADD_MONEY));
    }
    for (const CheckTypes treaty : {CheckTypes::WAR_DECLARATION, CheckTypes::ALLIANCE_MADE}) {
        // Nobody can declare war on itself or ally with itself, so the same name on both sides
        // means the event can't come.
        event->Player1Check = event->Player2Check = "Player1";
        EXPECT_TRUE(isIdle(treaty, ActionTypes::ADD_MONEY));
        event->Player2Check = "Player2";
        EXPECT_FALSE(isIdle(treaty, ActionTypes::ADD_MONEY));
    }
    for (const char* other : {"Player1", "", "Player2"}) {
        action.TargetPlayerName2 = other;
        // Symbol makes this a comparison of the text; two plain character pointers would be
        // compared by address. Itself and nobody are refused, and the other nation is accepted.
        EXPECT_EQ(isIdle(CheckTypes::DATE, ActionTypes::DECLARE_WAR), other != Symbol("Player2")) << other;
    }
    for (const char* country : {"Danmark", "Denmark"}) {
        action.TargetCountryName = country;
        EXPECT_EQ(isIdle(CheckTypes::DATE, ActionTypes::COUNTRY_CHANGE), country != Symbol("Denmark"));
    }
    action.TargetPlayerName1 = {};
    EXPECT_FALSE(FindFlaw().isEmpty()) << "it happens to nobody";
}

TEST_F(MapNations, WhatTheyWillEarn) {
    world.nation("Finland").town("Oulu", 1, 1).town("Turku", 2, 2);
    Player& finland = world.player("Finland");
    finland.FixedIncome = 7;
    Tile &oulu = world.at(1, 1), &turku = world.at(2, 2);
    oulu.EditorOverwrite_income = 30;
    turku.OriginalCountryOwner = "Sweden";
    // Turku's home is Sweden, so Finland gets the 5 for occupied towns from it and not these 500.
    turku.EditorOverwrite_income = 500;  // at home only
    turku.Name = turku.Type = "Own kind";
    turku.OccupiedMoneyProductionPerTurn = 5;
    for (const char* home : {"", "Finland"}) {
        oulu.OriginalCountryOwner = home;
        // The fixed 7, Oulu's 30 and Turku's 5 make 42. Both rounds give the same, since a town
        // without a home counts as its holder's own.
        EXPECT_EQ(ReckonProspects(finland).income, 42);
    }
}

TEST_F(MapNations, AScenarioLeavesOutTheRuleWhoseSwitchWasPressed) {
    Rules& wished = PlayerSettings::Instance().ownRules;
    wished.manpower = wished.research = wished.upkeep = true;
    ScenarioPage page(nullptr);
    page.Show();
    int place = 0;
    for (const char* rule : {"tggl-manpower", "tggl-research", "tggl-upkeep"}) {
        // The names stand in the order of the page's rows, so the place counts along with them.
        // The second click takes the choice back, and the next round again has a single rule left
        // out.
        Toggle& leaveOut = page.rules[place++].toggle();
        leaveOut.Click();
        EXPECT_EQ(world.game.ApplySessionRules().at(0).name, rule);
        leaveOut.Click();
    }
}

TEST(Calendar, KeepsToDaysThatExist) {
    const Date april(1940, 4, 9);
    // April has thirty days, so the answer is empty and not moved to the nearest day. The same
    // goes for years outside 1 to 9999.
    EXPECT_FALSE(WithPart(april, DatePart::Day, 31));
    EXPECT_EQ(WithPart(april, DatePart::Month, 12), Date(1940, 12, 9));
    EXPECT_FALSE(WithPart(april, DatePart::Year, 0));
    EXPECT_FALSE(WithPart(april, DatePart::Year, 10000));
}

TEST_F(MapNations, DatesAndWeatherCountWhenTheyAreWrittenWhole) {
    world.map().Date = Date(1941, 12, 31);
    world.map().GenerateDefaultWeatherTable();
    world.map().MaxTurnsPrediction = 5;
    ScenarioPage page(nullptr);
    page.Show();
    // Takes the keyboard and then sets one text after another, like somebody typing. It doesn't
    // finish the entry, so the value counts only when another field takes the focus, or on Submit
    // or LeaveOpenField.
    const auto write = [](ValueRow& row, const QStringList& steps) {
        row.written().SetFocused(true);
        for (const QString& text : steps) row.written().SetValue(text);
    };
    const uint8_t before = world.map().WeatherChanceTable[0];
    write(page.months[0], {"", "6", "60"});
    EXPECT_EQ(world.map().WeatherChanceTable[0], before);
    write(page.forecast[0], {""});
    EXPECT_EQ(world.map().WeatherChanceTable[0], 60) << "the next field has the keyboard";
    page.forecast[0].written().Submit();
    // A blank forecast is read as 1, so the 5 from above doesn't stay.
    EXPECT_EQ(world.map().MaxTurnsPrediction, 1);

    ValueRow& month = page.calendar[1];
    // The 1 on the way to 11 would be January, which has a 31st. Had it counted at once, the date
    // would have changed to that before November was refused and the field went back to 12.
    write(month, {"1", "11"});
    LeaveOpenField();
    EXPECT_EQ(world.map().Date, Date(1941, 12, 31)) << "November has thirty days";
    EXPECT_EQ(month.written().value(), "12");
    EXPECT_FALSE(month.written().problem().isEmpty());
    write(month, {"1", "10"});
    LeaveOpenField();
    EXPECT_EQ(world.map().Date, Date(1941, 10, 31));
}

TEST(NumberRule, ReadsWhatFits) {
    // Here .to is lower than .most, so two kinds of excess differ. 150 still fits below 255 and is
    // read as 30 while the text stays; 300 is beyond it, counts as unreadable, and 30 replaces the
    // text too.
    const NumberRule forecast{.least = 0,
                              .most = 255,
                              .to = 30,
                              .ifBlank = 1,
                              .ifUnreadable = 30,
                              .shows = NumberRule::WhatReplacedIt};
    // For a day 40 is brought down to 31 and shown so, while a blank gives no value at all.
    const NumberRule day = RuleOf(DatePart::Day);
    const NumberRule income{.least = -32768, .most = 32767};
    struct Case {
        // A reference, so the rules have to outlive the table; they are declared before it in the
        // same function.
        const NumberRule& rule;
        const char* written;
        std::optional<int64_t> value;
        const char* shown;
    };
    const Case cases[] = {{forecast, "0", 0, "0"},        {forecast, "", 1, "1"},
                          {forecast, "300", 30, "30"},    {forecast, "150", 30, "150"},
                          {day, "40", 31, "31"},          {day, "", {}, ""},
                          {income, "40000", {}, "40000"}, {income, "-12", -12, "-12"}};
    for (const Case& one : cases) {
        const NumberReading reading = ReadNumber(one.rule, one.written);
        EXPECT_EQ(reading.value, one.value) << one.written;
        EXPECT_EQ(reading.text, one.shown);
    }
}
