/*
 * Exercises the map's rules that depend on time and ownership: winter dates, news about units,
 * events set off by captures, weather forecasts and the spread of territory. Some tests use a bare
 * Map, others a World, whose map is also the one that Notification::Add writes to. Several tests
 * build each step on the state left by the one before, so their statements can't be reordered
 * freely.
 */
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "ports/turns.h"
#include "support/world.h"

#include <gtest/gtest.h>

// Both ends are pinned from each side: 15 November is the first winter day and 14 March the last.
TEST(Map, WinterLastsFromMidNovemberToMidMarch) {
    for (const auto& [month, day, isWinter] : {std::tuple{11, 14, false},
                                               {11, 15, true},
                                               {12, 31, true},
                                               {1, 1, true},
                                               {3, 14, true},
                                               {3, 15, false}}) {
        EXPECT_EQ(Map::IsDateWinter(Date(1941, month, day)), isWinter) << month << "/" << day;
    }
}

TEST(Map, LowHealthNewsGoesWithItsUnit) {
    Map map(1, 1);
    const auto add = [&map](const char* owner, int unit, const char* text, NotificationTypes type) {
        auto news = std::make_shared<Notification>();
        news->Type = type;
        news->OwnerName = owner;
        news->UnitID = unit;
        news->Description = text;
        map.Notifications.push_back(news);
    };
    const auto low = NotificationTypes::UNIT_LOW_HEALTH;
    add("Finland", 7, "a", low);
    add("Finland", 0, "a", low);
    add("Finland", 8, "a", low);
    add("Sweden", 7, "a", low);
    add("Finland", 7, "a", NotificationTypes::UNIT_AMBUSH);
    // Unit 0 means that no unit is named, so owner and text decide, and only the second entry
    // goes. The next call names unit 7 and ignores the text "b": it takes Finland's low-health
    // entry but leaves unit 8, Sweden's unit 7 and the ambush.
    map.RemoveLowHealthNotificationForUnit(0, "Finland", "a");
    EXPECT_EQ(map.Notifications.size(), 4u) << "a text counts only where no unit is named";
    map.RemoveLowHealthNotificationForUnit(7, "Finland", "b");
    EXPECT_EQ(map.Notifications.size(), 3u);
}

TEST(Map, AUnitThatIsHitOnItsRetreatIsNewsOnce) {
    World world(2, 2);
    double column = 0;
    // Unit 7 reports from column 1 and then from column 2. The second report moves the first entry
    // instead of adding one, so two entries remain for three calls.
    for (const int unit : {7, 7, 8}) {
        const Notification news{
            .Type = NotificationTypes::UNIT_LOW_HEALTH, .OwnerName = "Finland", .UnitID = unit};
        Notification::Add(news, {++column, 1});
    }
    ASSERT_EQ(world.map().Notifications.size(), 2u);
    EXPECT_EQ(world.map().Notifications[0]->PosX, 2) << "where it is now";
    // These name no unit, so an equal description is no sign of a repeat and both are kept.
    for (int i = 0; i < 2; ++i)
        Notification::Add({.Type = NotificationTypes::UNIT_NO_SUPPLIES, .Description = "Garrison"},
                          {++column, 1});
    EXPECT_EQ(world.map().Notifications.size(), 4u) << "two of the same name";
}

TEST(Map, CapturesTriggerTheEventsThatWaitForThem) {
    World world(4, 4);
    world.nation("Poland").town("Warsaw", 1, 1).town("Lodz", 2, 1).nation("Germany");
    const auto add = [&](int id, CheckTypes type, std::vector<Coordinates> places) {
        auto event = std::make_shared<Event>();
        event->ID = id;
        event->CheckType = type;
        event->CheckTileCoordinateX = places.front().posX;
        event->CheckTileCoordinateY = places.front().posY;
        event->VPsToBeLost = places;
        world.map().Events.push_back(event);
    };
    add(1, CheckTypes::VP_LOSS, {{1, 1}});
    add(2, CheckTypes::VP_LOSS, {{2, 1}});
    add(3, CheckTypes::VPS_LOSSES, {{1, 1}, {2, 1}});
    // The same town stands twice in the list, yet the event may fire only once.
    add(4, CheckTypes::VPS_LOSSES_ONE_OF, {{1, 1}, {1, 1}});
    std::vector<int> fired;
    // The handler removes the event while the map is still working through its events, so the
    // trigger has to cope with a list that shrinks under it.
    Turns::ProcessSingleEvent.install([&](Event& event, Player*, Player*) {
        fired.push_back(event.ID);
        world.map().RemoveEvent(event.ID);
    });
    Player& germany = world.player("Germany");
    world.map().EventTriggerVPLoss(world.at(1, 1), &germany, &world.player("Poland"));
    EXPECT_EQ(fired, (std::vector{1, 4}));
    // The trigger runs before the captured hex changes hands, so the test writes the owner itself.
    // Event 3 needs both towns: at the second call Warsaw is already German, and Lodz counts as
    // lost because it is the hex passed in.
    world.at(1, 1).ownerPlayer = &germany;
    world.map().EventTriggerVPLoss(world.at(2, 1), &germany, &world.player("Poland"));
    EXPECT_EQ(fired, (std::vector{1, 4, 2, 3}));
    // The handler holds references to locals of this test, so it must be gone before they are.
    Turns::ProcessSingleEvent.install({});
}

TEST(Weather, ForecastAgreesWithWhatComes) {
    Map map(1, 1);
    map.NumberOfDaysThatGoesByPerTurn = 3;
    map.GenerateDefaultWeatherTable();
    int badRounds = 0;
    // turnCount rises once in the body and once in the loop header, so passes start at turns 2, 4,
    // … 398, which makes 199. The bounds below therefore ask for bad weather in roughly a tenth to
    // a half of them.
    for (map.turnCount = 2; map.turnCount < 400; ++map.turnCount) {
        const auto next = map.GetNextTurnWeatherPredictionData();
        const auto full = map.GetWeatherPredictionData(ForecastType::FULL);
        ASSERT_EQ(full.size(), 6u);
        ASSERT_EQ(full[0].actualWeather, next->actualWeather);
        map.Date = map.Date.addDays(3);
        ++map.turnCount;
        const auto now = map.GetCurrentTurnWeatherPredictionData();
        ASSERT_EQ(now.turnNumber, map.turnCount);
        // A turn's weather must come out the same whether it is asked for one turn ahead or on the
        // turn itself.
        ASSERT_EQ(now.actualWeather, next->actualWeather);
        ASSERT_EQ(now.predictedWeather, now.actualWeather);
        badRounds += now.actualWeather == WeatherType::BAD;
    }
    EXPECT_GT(badRounds, 20);
    EXPECT_LT(badRounds, 100);
}

TEST(Weather, ChancesAndAccuracy) {
    Map map(1, 1);
    EXPECT_EQ(map.MaxTurnsPrediction, 8);
    EXPECT_EQ(map.BaseWeatherPredictionAccuracy, 100);
    map.NumberOfDaysThatGoesByPerTurn = 7;
    map.GenerateDefaultWeatherTable();
    map.turnCount = 1;
    EXPECT_EQ(map.GetCurrentTurnWeatherPredictionData().predictionAccuracy, 100);
    std::vector<float> accuracies;
    for (const auto& entry : map.GetWeatherPredictionData(ForecastType::FULL)) {
        accuracies.push_back(entry.predictionAccuracy);
    }
    // Accuracy starts at 100 and loses 28 with each turn of seven days: 72, 44, 16, and then 0
    // where the sum would give -12.
    EXPECT_EQ(accuracies, (std::vector<float>{72, 44, 16, 0}));
    for (const auto& [chance, weather] : {std::pair{0, WeatherType::CLEAR}, {100, WeatherType::BAD}}) {
        // With the same chance in all entries the date can't matter: 0 must always give clear
        // weather and 100 always bad.
        map.WeatherChanceTable.assign(12, uint8_t(chance));
        for (const auto& entry : map.GetWeatherPredictionData(ForecastType::FULL)) {
            EXPECT_EQ(entry.actualWeather, weather);
        }
    }
}

TEST(Territory, FollowsNewTownsAndCoasts) {
    World world(1, 7);
    // Spreads the territory anew, then writes the first letter of each row's owner, so "FFSSSSS"
    // means rows 0 and 1 are Finnish.
    const auto owners = [&world] {
        world.map().territory.Spread(world.map());
        std::string text;
        for (int row = 0; row < 7; ++row) text += world.at(0, row).terrainOwner->Name.text()[0].toLatin1();
        return text;
    };
    world.nation("Finland").town("Turku", 0, 0);
    EXPECT_EQ(owners(), "FFFFFFF");
    world.terrain("Sea", 0, 1).nation("Sweden").town("Visby", 0, 6);
    EXPECT_EQ(owners(), "FFSSSSS");
    // Without the sea both towns reach row 3 in three steps, and the tie goes to Finland. Before,
    // the sea kept Finland from the land beyond it, though the sea hex itself was Finnish.
    world.terrain("Plain", 0, 1);
    EXPECT_EQ(owners(), "FFFFSSS");

    // What is written to a hex itself counts at once, and lasts until the land follows its towns again.
    Map& map = world.map();
    Player* const sweden = world.at(0, 6).ownerPlayer;
    EXPECT_EQ(map.territory.Frontier(map), (std::vector{&world.at(0, 3), &world.at(0, 4)}));
    world.at(0, 3).terrainOwner = sweden;
    EXPECT_EQ(map.territory.Frontier(map), (std::vector{&world.at(0, 2), &world.at(0, 3)}));
    EXPECT_EQ(owners(), "FFFFSSS");
    world.at(0, 0).ownerPlayer = sweden;
    EXPECT_EQ(owners(), "FSSSSSS");  // a capture changes the town's own hex by itself
    // The land follows a town that Sweden holds but that was Finland's at first, which makes it
    // occupied. Once the town's original country is Sweden too, the mark goes while the owner
    // stays.
    EXPECT_TRUE(world.at(0, 1).isOccupied);
    world.at(0, 0).OriginalCountryOwner = sweden->Country;
    EXPECT_EQ(owners(), "FSSSSSS");
    EXPECT_FALSE(world.at(0, 1).isOccupied);
    // Only victory points spread territory, so without the two old ones Narvik takes the whole
    // column, their hexes included.
    world.at(0, 0).IsVictoryPoint = false;
    world.at(0, 6).IsVictoryPoint = false;
    world.nation("Norway").town("Narvik", 0, 3);
    EXPECT_EQ(owners(), "NNNNNNN");
}
