// What lies over the battle's map: clouds, rain, snow, and the supply map.
#include "board/board.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "ports/map_looks.h"
#include "support/host.h"
#include "support/world.h"
#include "view/camera_go.h"
#include "view/cloud_manager.h"
#include "view/downfall.h"
#include "view/supply_map.h"

namespace {

// The scene is loaded by Open and not by the constructor, so a test can change the map first.
class SkyTest : public HostTest {
  protected:
    SkyTest() {
        PlayerSettings::Reset();
        world.nation("Poland").town("Warsaw", 4, 4);
    }
    // Opens a battle in this weather.
    static void Open(bool isBad, bool isWinter = false) {
        // The weather is set after the scene's first frame, and a second frame passes it on. Zoom
        // 20 is well under 105, up to which rain is expected at full strength.
        Scenes::Load(Scene::Game);
        Host::Frame(0.02);
        GameData::Instance().map->IsWinter = isWinter;
        Turn::now().isBadWeather = isBad;
        Host::Frame(0.02);
        CameraGO::instance->SetZoom(20);
    }
    // Searched anew at each call, so the manager asked is the one of the scene now loaded.
    static float Rain() { return Scenes::Root().Find<RainManager>()->strength(); }
    static float Snow() { return Scenes::Root().Find<SnowManager>()->strength(); }

    World world{9, 9};
};

}  // namespace

TEST_F(SkyTest, RainComesAndGoesWithTheWeather) {
    Open(false);
    EXPECT_EQ(Rain(), 0);
    Turn::now().isBadWeather = true;
    Clock::SetTimeScale(0);  // the weather changes while the game is halted, too
    // Strength moves by 0.2 a second, so 2.5 seconds make half.
    Host::RunFor(2.5);
    EXPECT_NEAR(Rain(), 0.5f, 0.05f);
    EXPECT_EQ(Snow(), 0);
    PlayerSettings::Instance().IsWeatherParticles = false;
    // The strength goes on rising unseen while particles are off: 2.5 + 3 seconds exceed the 5 it
    // needs, so it is 1 in the first frame after they return.
    Host::RunFor(3);
    EXPECT_EQ(Rain(), 0);
    PlayerSettings::Instance().IsWeatherParticles = true;
    Host::Frame(0.02);
    EXPECT_EQ(Rain(), 1);
    EXPECT_FALSE(Scenes::Root().Find<RainManager>()->Draw({800, 450}).empty());

    GameData::Instance().map->IsWinter = true;  // the rain turns to snow
    // Rain gives way at the pace at which snow gains: 1.25 seconds shift 0.2 * 1.25 = 0.25 from
    // one to the other.
    Host::RunFor(1.25);
    EXPECT_NEAR(Rain(), 0.75f, 0.05f);
    EXPECT_NEAR(Snow(), 0.25f, 0.05f);
    Turn::now().isBadWeather = false;
    Host::RunFor(5);
    EXPECT_EQ(Rain() + Snow(), 0);
    EXPECT_TRUE(Scenes::Root().Find<RainManager>()->Draw({800, 450}).empty());
    Clock::SetTimeScale(1);
}

TEST_F(SkyTest, NoSnowFallsWhereSummerNeverEnds) {
    // Set on every tile before the scene loads; the bad weather of winter then has to stay rain.
    for (const auto& tile : GameData::Instance().map->TilesTable) tile->SeasonNeverChanges = true;
    Open(true, true);
    Host::RunFor(6);
    EXPECT_EQ(Rain(), 1);
    EXPECT_EQ(Snow(), 0);
}

TEST_F(SkyTest, RainThinsOutAsTheCameraRises) {
    Open(true);
    Host::RunFor(6);
    // Between 105 and 150 the strength falls in a straight line: (150 - 127.5) / 45 = 0.5. At 151
    // the same sum is below zero, so that pair checks the lower limit.
    const std::pair<float, float> expected[] = {{105, 1}, {127.5f, 0.5f}, {150, 0}, {151, 0}};
    for (const auto& [zoom, strength] : expected) {
        CameraGO::instance->orthographicSize = zoom;
        CameraGO::instance->Hide();  // the camera would set its own zoom again
        Host::Frame(0.02);
        EXPECT_NEAR(Rain(), strength, 0.001f) << zoom;
    }
}

TEST_F(SkyTest, CloudsThickenInBadWeather) {
    Open(false);
    const CloudManager& clouds = *Scenes::Root().Find<CloudManager>();
    ASSERT_TRUE(clouds.isVisible());
    EXPECT_FLOAT_EQ(clouds.look().amount, 0.65f);
    EXPECT_EQ(clouds.look().screen, QSize(1920, 1080));
    // A quarter of the screen each way.
    EXPECT_EQ(clouds.look().texture, QSize(480, 270));
    const float before = clouds.look().drift;
    Turn::now().isBadWeather = true;
    Host::RunFor(5.1);
    EXPECT_FLOAT_EQ(clouds.look().amount, 0.75f);
    EXPECT_FLOAT_EQ(clouds.look().coverage, 0.75f);
    EXPECT_GT(clouds.look().drift, before + 5);

    // Copied as a value, because the second Open loads the scene again and the manager is then
    // looked up afresh.
    const QVector4D seed = clouds.seed();
    PlayerSettings::Instance().ShowClouds = false;
    Host::Frame(0.02);
    EXPECT_FALSE(clouds.isVisible());
    Open(false);
    EXPECT_EQ(Scenes::Root().Find<CloudManager>()->seed(), seed);  // the same map and turn
}

TEST_F(SkyTest, SupplyMapShowsWhatLandUnitsHaveLeft) {
    // The percentage is the lower of ammo and fuel: 8 of 10 and 10 of 10 give 80. A stock whose
    // maximum is 0 does not count, so 1 of 5 with no fuel gives 20, and a unit with neither gives
    // 100.
    const struct {
        int16_t ammo, mostAmmo, fuel, mostFuel;
        float percentage;
    } stocks[] = {{10, 10, 9, 10, 90}, {8, 10, 10, 10, 80}, {0, 0, 1, 2, 50},
                  {1, 5, 0, 0, 20},    {0, 0, 0, 0, 100},   {5, 5, 1, 10, 10}};
    for (int i = 0; i < 6; ++i) {
        Unit& unit = world.unit("Infantry", i, 0).unitAt(i, 0);
        unit.CurrAmmo = stocks[i].ammo;
        unit.MaxAmmo = stocks[i].mostAmmo;
        unit.CurrAutonomy = stocks[i].fuel;
        unit.MaxAutonomy = stocks[i].mostFuel;
    }
    // Neither the boat nor the unit of the other nation may appear, hence the six hexes below.
    world.unit("Destroyer", 0, 2).unitAt(0, 2).Type = "Boat";
    world.nation("France").unit("Infantry", 1, 2);
    Open(false);
    Board::instance->TogglePoliticalMap();
    Host::RunFor(0.5);
    ASSERT_TRUE(Board::instance->isPoliticalMapShown());
    MapLooks::ToggleSupplyMap();
    EXPECT_FALSE(Board::instance->isPoliticalMapShown());
    auto hexes = SupplyMap::instance->FindHexes();
    ASSERT_EQ(hexes.size(), 6u);
    for (size_t i = 0; i < 6; ++i) {
        EXPECT_EQ(hexes[i].hex->tile, &world.at(int(i), 0));
        EXPECT_EQ(hexes[i].color, SupplyMap::GetSupplyColor(stocks[i].percentage)) << i;
    }

    // FindHexes works from the tiles as they stand: ammo at 0 of 10 turns 90 into 0, and the tile
    // without a unit drops out.
    hexes[0].hex->tile->GroundUnit->CurrAmmo = 0;
    world.at(1, 0).GroundUnit = nullptr;
    hexes = SupplyMap::instance->FindHexes();
    ASSERT_EQ(hexes.size(), 5u);
    EXPECT_EQ(hexes[0].color, SupplyMap::GetSupplyColor(0)) << "it follows the army";
    Board::instance->TogglePoliticalMap();
    EXPECT_FALSE(MapLooks::IsSupplyMapShown());
    EXPECT_TRUE(SupplyMap::instance->FindHexes().empty());
}

TEST(SupplyColorTest, BandsBeginAtTheirPercentage) {
    const std::pair<float, QColor> bands[] = {{90, QColor(0, 204, 0)},   {89.9f, QColor(102, 204, 0)},
                                              {65, QColor(102, 204, 0)}, {40, QColor(230, 230, 0)},
                                              {15, QColor(230, 128, 0)}, {14.9f, QColor(230, 26, 0)}};
    for (const auto& [percentage, color] : bands) {
        // rgb() leaves the alpha out, so the 140 is checked on its own.
        EXPECT_EQ(SupplyMap::GetSupplyColor(percentage).rgb(), color.rgb()) << percentage;
        EXPECT_EQ(SupplyMap::GetSupplyColor(percentage).alpha(), 140) << percentage;
    }
}
