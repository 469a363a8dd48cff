// The battle scene as the player sees it: flags, borders, the political map, the cameras.
#include "board/board.h"
#include "board/country_colour.h"
#include "board/floating_texts.h"
#include "board/victory_flag.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "host/device.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "ports/map_camera.h"
#include "ports/peers.h"
#include "ports/readouts.h"
#include "support/host.h"
#include "support/world.h"
#include "ui/battle/map/tile_panel.h"
#include "ui/battle/story/briefing.h"
#include "view/camera_go.h"
#include "view/new_minimap.h"
#include "view/place_names.h"
#include "view/word_place.h"

#include <QLineF>

namespace {

class MapSceneTest : public HostTest {
  protected:
    // Some tests change settings that all of them share, so each starts from the defaults.
    MapSceneTest() { PlayerSettings::Reset(); }
    // Call it after the world has been built, because the scene is set up from the world as it is
    // at that moment. Changes made later need a redraw or a call of their own.
    static void Open() {
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
        BriefingPanel::instance->Start();
    }
    static TileGO& HexOf(World& world, int column, int row) { return *world.at(column, row).tileGO; }
    // Null means that the hex has no border line, whether it lacks only the line or has no extras
    // at all.
    static const BorderLine* BorderOf(World& world, int column, int row) {
        const auto* extras = HexOf(world, column, row).extras();
        return extras ? extras->border.get() : nullptr;
    }
};

}  // namespace

TEST_F(MapSceneTest, FlagsFollowTheOwnerAndEndAtRest) {
    World world(9, 9);
    world.nation("Poland").town("Warsaw", 4, 4).nation("France").nation("Finland");
    Open();
    CameraGO::instance->position = HexOf(world, 4, 4).position();
    const VPFlag* flag = HexOf(world, 4, 4).extras()->flagGO.get();
    EXPECT_EQ(flag->name, "Normal VP");
    EXPECT_EQ(flag->representation->sprite.name, "Poland");

    Readouts::ShowTile(HexOf(world, 4, 4));  // the pointer rests on the hex
    const Picture& onCard = Scenes::Root().Find<TilePanel>()->tileInfoOwnerCountry_Image;
    EXPECT_EQ(onCard.path(), "Flags/Poland");
    // The second conqueror comes before the first has settled.
    for (const char* conqueror : {"France", "Finland"}) {
        world.at(4, 4).OwnerName = conqueror;
        HexOf(world, 4, 4).SetVPFlag();
        // Shorter than the change of a flag, so the next conqueror arrives in the middle of it.
        Host::RunFor(0.1);
    }
    // The card follows the owner at once, while the flag on the map is still changing.
    EXPECT_EQ(onCard.path(), "Flags/Finland");
    EXPECT_TRUE(flag->transition);
    Host::RunFor(1);
    EXPECT_EQ(flag->representation->sprite.name, "Finland");
    EXPECT_FALSE(flag->transition);
    // An interrupted change mustn't leave the flag half transparent or shifted.
    EXPECT_EQ(flag->representation->alpha, 1);
    EXPECT_EQ(flag->representation->position, QVector2D());
    EXPECT_EQ(flag->position, QVector2D(HexOf(world, 4, 4).position()) + QVector2D(-1, 2.3f));

    // Another kind of flag needs a new object, while the old one fades out among leavingFlags.
    // From here on the flag is read from the hex again, since the pointer taken above leads to the
    // old one.
    world.at(4, 4).PrimaryObjective = true;
    // No nation has this name, so the hex ends up without an owner and shows the neutral flag.
    world.at(4, 4).OwnerName = "Nobody";
    HexOf(world, 4, 4).SetVPFlag();
    EXPECT_EQ(HexOf(world, 4, 4).extras()->leavingFlags.size(), 1u);
    Host::RunFor(1);
    EXPECT_TRUE(HexOf(world, 4, 4).extras()->leavingFlags.empty());
    EXPECT_EQ(HexOf(world, 4, 4).extras()->flagGO->name, "Major VP");
    EXPECT_EQ(HexOf(world, 4, 4).extras()->flagGO->representation->sprite.name, "Neutral");
    EXPECT_EQ(world.at(4, 4).ownerPlayer, nullptr);

    // The card is open and nobody points anew; it has to notice the season by itself.
    world.at(4, 4).Season = "Winter";
    Host::RunFor(0.1);
    EXPECT_EQ(Scenes::Root().Find<TilePanel>()->property("season").toString(), "Winter");
}

TEST_F(MapSceneTest, WhatRisesFromAFightNeverStandsOverAnything) {
    using Looks = FloatingText::Looks;
    PortInstallations screen;
    // Tells the board that somebody is watching the map, so that texts are raised here.
    screen.Install(MapCamera::IsWatched, [] { return true; });
    World world(9, 9);
    world.nation("Poland").town("Warsaw", 4, 4);
    Open();
    const QPointF here = HexOf(world, 4, 4).position(), beside = HexOf(world, 5, 4).position();
    for (const float zoom : {20.0f, 70.0f}) {
        CameraGO::instance->SetZoom(zoom);
        // Texts of the first zoom would otherwise be counted and compared with those of the
        // second.
        Board::instance->floatingTexts.Clear();
        // Four texts on each of two neighbouring hexes give 8. They keep the order of the calls,
        // so index 0 is experience and index 2 the loss, both of the first hex.
        for (const QPointF place : {here, beside}) {
            ShowFloatingText(Looks::XP, "+12", place);
            ShowFloatingText(Looks::Ammo, "-1", place);
            ShowFloatingText(Looks::Damage, "-105", place);
            ShowFloatingText(Looks::Fuel, "-3", place);
        }
        const auto& texts = Board::instance->floatingTexts.objects();
        ASSERT_EQ(texts.size(), 8u);
        for (size_t i = 0; i < texts.size(); ++i) {
            // j stays below i, so each pair is compared once and no text with itself.
            for (size_t j = 0; j < i; ++j) {
                EXPECT_FALSE(texts[i]->passes.intersects(texts[j]->passes))
                    << zoom << ": " << texts[i]->text.toStdString() << " over "
                    << texts[j]->text.toStdString();
            }
        }
        // The loss keeps its place on the hex though two texts were there before it. The others
        // have to make room.
        EXPECT_EQ(texts[2]->position, QVector2D(here));
        EXPECT_GT(texts[2]->high, 1.5f * texts[0]->high);
    }
    // The texts were made at zoom 70. Seen from nearer they have to shrink on the map, or they
    // would fill the screen.
    CameraGO::instance->SetZoom(20);
    const FloatingText& loss = *Board::instance->floatingTexts.objects()[2];
    EXPECT_LT(HighNow(loss), 0.7f * loss.high) << "the view has come nearer";
}

TEST_F(MapSceneTest, AWordCanBeReadHoweverFastTimeRuns) {
    PortInstallations screen;
    screen.Install(MapCamera::IsWatched, [] { return true; });
    World world(5, 5);
    world.nation("Poland").town("Warsaw", 2, 2);
    Open();
    Clock::SetTimeScale(5);
    ShowWord("Further than one turn", HexOf(world, 2, 2).position());
    Host::RunFor(1.5);
    // Time runs five times as fast, yet the word is still there after 1.5 seconds and gone after
    // 2.5.
    EXPECT_EQ(Board::instance->floatingTexts.objects().size(), 1u);
    Host::RunFor(1);
    EXPECT_TRUE(Board::instance->floatingTexts.objects().empty());
    // The scale belongs to the clock that all tests share.
    Clock::SetTimeScale(1);
}

TEST_F(MapSceneTest, AWordStandsBesideThePanelsThatCoverItsHex) {
    FloatingText word;
    word.looks = FloatingText::Looks::Word;
    // The minimap covers x from 130 to 158 and y from 10 to 34, and the foot covers everything
    // below 9.
    const QRectF view(0, 0, 160, 90), minimap(130, 10, 28, 24), foot(0, 0, 160, 9);
    const auto placeOf = [&](QPointF hex) {
        word.position = QVector2D(hex);
        // The word is 20 wide and 2 high around its hex, so its middle needs 10 free to each side
        // and 1 above and below.
        word.passes = QRectF(hex - QPointF(10, 1), QSizeF(20, 2));
        // The empty rectangle stands for a panel that covers nothing and mustn't push the word
        // anywhere.
        return PlaceToRead(word, view, {minimap, foot, QRectF()});
    };
    EXPECT_EQ(placeOf({60, 50}), QPointF(60, 50));
    // Half of the width is 10, so the middle can't lie further left than x = 10.
    EXPECT_EQ(placeOf({2, 50}), QPointF(10, 50)) << "beyond the screen's edge";
    // 34 + 1 = 35 is 5 away, while the left side at 130 - 10 = 120 would be 20 away. The shorter
    // way wins.
    EXPECT_EQ(placeOf({140, 30}), QPointF(140, 35)) << "above the minimap";
    // Here the left side is only 5 away, and the upper edge 15.
    EXPECT_EQ(placeOf({125, 20}), QPointF(120, 20)) << "left of it";
    // Leaving the foot takes the word up to 9 + 1 = 10, where the minimap is in its way. It has to
    // go left to 120 as well, so one correction mustn't undo the other.
    EXPECT_EQ(placeOf({145, 9}), QPointF(120, 10)) << "neither below one panel nor the other";
    word.looks = FloatingText::Looks::Damage;
    EXPECT_EQ(placeOf({140, 30}), QPointF(140, 30)) << "a loss stays with its unit";
}

TEST_F(MapSceneTest, BordersRunAlongTheSidesThatFaceOthers) {
    World world(5, 5);
    world.nation("Poland").town("Warsaw", 2, 2).nation("France").nation("Finland");
    Open();
    Player *poland = &world.player("Poland"), *france = &world.player("France");
    Tile& centre = world.at(2, 2);
    // Gives all six neighbours to Poland first, so nothing remains of the previous case, then
    // hands the listed ones to France. The indices are those of Tile::neighbours.
    const auto holdAround = [&](std::initializer_list<int> french) {
        for (Tile* neighbour : centre.neighbours) neighbour->terrainOwner = poland;
        for (int i : french) centre.neighbours[size_t(i)]->terrainOwner = france;
        Board::instance->DrawBordersOnMap();
    };
    holdAround({});
    EXPECT_EQ(BorderOf(world, 2, 2), nullptr);
    holdAround({0, 3});  // north and north-east
    // The bits of sides run clockwise from the north, the neighbours don't: neighbour 3 is the
    // north-east and sets bit 1.
    EXPECT_EQ(BorderOf(world, 2, 2)->sides, 0b000011);
    holdAround({0, 1});  // north and south: a narrow strip has a line on both sides
    // Neighbour 1 is the south and sets bit 3.
    EXPECT_EQ(BorderOf(world, 2, 2)->sides, 0b001001);
    holdAround({0, 1, 2, 3, 4, 5});
    EXPECT_EQ(BorderOf(world, 2, 2)->sides, 0b111111);
    PlayerSettings::Instance().ShowBorders = false;
    // The setting takes effect with the next drawing, which also has to remove the lines that are
    // already there.
    Board::instance->DrawBordersOnMap();
    EXPECT_EQ(BorderOf(world, 2, 2), nullptr);
}

TEST_F(MapSceneTest, BordersAndNamesRespectTheSeamOfARoundWorld) {
    // The last argument makes the world round: column 7 touches column 0.
    World world(8, 4, true);
    world.nation("Poland").town("Warsaw", 0, 1).nation("France").town("Paris", 4, 1);
    Open();
    // Poland reaches over the seam to column 7; France lies between 3 and 5.
    EXPECT_EQ(BorderOf(world, 0, 1), nullptr);
    Board::instance->TogglePoliticalMap();
    Host::RunFor(0.1);
    QStringList names;
    for (const CountryName& name : Board::instance->countryNames()) names << name.text;
    // Poland is named twice because the seam cuts its land into two parts, one at each edge of the
    // map.
    EXPECT_EQ(names, QStringList({"Poland", "Poland", "France"}));

    // Now there is a foreign neighbour beyond the seam, and the border has to appear.
    world.at(7, 1).terrainOwner = &world.player("France");
    Board::instance->DrawBordersOnMap();
    EXPECT_TRUE(BorderOf(world, 0, 1));
}

TEST_F(MapSceneTest, ANationsNameLiesOverItsLand) {
    World world(30, 30);
    world.nation("Poland").town("Warsaw", 2, 2).nation("France").town("Paris", 20, 20);
    Open();
    // Poland holds the west and the south: the middle of both lies in France.
    for (TileGO& hex : Board::instance->hexes()) {
        const bool isPolish = hex.tile->PosX < 8 || hex.tile->PosY < 8;
        hex.tile->terrainOwner = &world.player(isPolish ? "Poland" : "France");
    }
    Board::instance->TogglePoliticalMap();
    Host::RunFor(0.2);
    // Stops before the loop if a name is missing; an empty list would pass it unnoticed.
    ASSERT_EQ(Board::instance->countryNames().size(), 2u);
    for (const CountryName& name : Board::instance->countryNames()) {
        // Looks just inside both ends of the name, at 45 % of its width from the middle, since a
        // middle on the right land doesn't prove that the whole name lies there.
        for (const float end : {-0.45f, 0.45f}) {
            const QPoint hex = HexLayout::HexAt(name.position + QPointF(double(end * name.width), 0));
            EXPECT_EQ(world.at(hex.x(), hex.y()).terrainOwner->Name.text(), name.text);
        }
    }
}

TEST_F(MapSceneTest, NationsWithoutCountersStandOutOnThePoliticalMap) {
    World world(8, 3);
    world.nation("Poland").town("Warsaw", 0, 1).nation("Atlantis").town("Poseidonis", 7, 1);
    Open();
    Board::instance->TogglePoliticalMap();
    Host::RunFor(0.1);
    const auto& hexes = *Board::instance->politicalHexes();
    // Magenta marks a nation without a colour of its own, so that it isn't mistaken for another
    // one.
    EXPECT_EQ(hexes.at(7, 1).color.rgb(), QColor(Qt::magenta).rgb());
    EXPECT_EQ(hexes.at(0, 1).color.rgb(), CountryColour("Poland").rgb());
}

TEST_F(MapSceneTest, BordersCrossTheSeamAlsoBehindAnEvenColumn) {
    // With 7 columns, 0 and 6 are both even and meet at the seam. Elsewhere an even column has odd
    // neighbours that are shifted by half a hex, so the usual rule for neighbours has to hold here
    // too.
    World world(7, 4, true);
    world.nation("Poland").town("Warsaw", 3, 1).nation("France");
    Open();
    world.at(0, 1).terrainOwner = &world.player("France");
    Board::instance->DrawBordersOnMap();
    // Both lines have to exist before their sides are read.
    ASSERT_TRUE(BorderOf(world, 6, 1) && BorderOf(world, 6, 2));
    // The one French hex (0, 1) lies half a hex higher than (6, 1) and half a hex lower than (6,
    // 2), so each of them sees it on another side. It doesn't touch (6, 0).
    EXPECT_EQ(BorderOf(world, 6, 1)->sides, 0b000010);  // north-east
    EXPECT_EQ(BorderOf(world, 6, 2)->sides, 0b000100);  // south-east
    EXPECT_EQ(BorderOf(world, 6, 0), nullptr);
}

TEST_F(MapSceneTest, AUnitThatNobodyListsGoesToItsOwnersReserve) {
    World world(3, 3);
    world.nation("Poland").town("Warsaw", 0, 0).unit("Uhlans", 1, 1);
    Player& poland = world.player("Poland");
    // Empties the player's list and keeps the unit alive through its own pointer. The next line
    // cuts the link back to the owner, so neither side refers to the other.
    const auto unit = std::exchange(poland.ListOfUnits, {}).front();
    unit->OwnerPlayer = nullptr;
    Open();
    // Loading has to find the owner again, put the unit into his reserve and take it off its hex.
    EXPECT_EQ(poland.ListOfUnits, std::vector{unit});
    EXPECT_TRUE(unit->IsReserve);
    EXPECT_EQ(world.at(1, 1).GroundUnit, nullptr);
}

TEST_F(MapSceneTest, TheNearestTownHoldsTheLand) {
    World world(9, 3);
    world.nation("Poland").town("Warsaw", 0, 1).nation("France").town("Paris", 7, 1);
    world.at(7, 1).OriginalCountryOwner = "Poland";
    for (int row = 0; row < 3; ++row) world.terrain("Sea", 8, row);
    Open();
    // Column 3 is 3 hexes from Warsaw and 4 from Paris. Column 5 is 5 from Warsaw and 2 from
    // Paris.
    EXPECT_EQ(world.at(3, 1).terrainOwner->Name, "Poland");
    EXPECT_EQ(world.at(5, 1).terrainOwner->Name, "France");
    // Paris was Polish originally, so the land that it holds for France counts as occupied.
    EXPECT_TRUE(world.at(5, 1).isOccupied);
    // The sea belongs to nobody, even right beside a town.
    EXPECT_EQ(world.at(8, 1).terrainOwner, nullptr);
}

TEST_F(MapSceneTest, TheCameraZoomsPansAndStaysOnTheMap) {
    World world(40, 30);
    world.nation("Poland").town("Warsaw", 4, 4).nation("France").town("Paris", 8, 4);
    Open();
    CameraGO& camera = *CameraGO::instance;
    const float before = camera.orthographicSize;
    Input::Scroll(3);
    Host::RunFor(1);
    EXPECT_LT(camera.orthographicSize, before);

    // The place at which the mouse took hold of the map stays under it.
    Input::MoveMouse({800, 500});
    // The camera has to see the pointer at its starting place before the button goes down; the
    // drag is measured from there.
    Host::RunFor(0.02);
    const QPointF held = camera.ScreenToWorldPoint({800, 500});
    Input::Press(KeyCode::Mouse2);
    Host::RunFor(0.02);
    Input::MoveMouse({700, 450});
    Host::RunFor(0.02);
    const QPointF now = camera.ScreenToWorldPoint({700, 450});
    EXPECT_NEAR(now.x(), held.x(), 1e-6);
    EXPECT_NEAR(now.y(), held.y(), 1e-6);
    Input::Release(KeyCode::Mouse2);
    Host::RunFor(0.02);
    // Taken after the button was let go. The second that follows shows that the camera doesn't
    // glide on.
    const QPointF released = camera.position;
    Host::RunFor(1);
    EXPECT_EQ(camera.position, released) << "a drag ends when it is let go";

    Input::Press(PlayerSettings::Instance().MoveCameraLeft);
    // Long enough to arrive at the map's western edge and be stopped there.
    Host::RunFor(20);
    EXPECT_GT(camera.WorldToViewportPoint({0, 0}).x(), 0);  // the map's edge is seen, and the map beside it
    // Less than half of the view may lie beyond the edge.
    EXPECT_LT(camera.WorldToViewportPoint({0, 0}).x(), 0.5);
    Input::ReleaseAll();

    camera.MoveCameraToPosition({50, 60});
    Host::RunFor(0.5);
    EXPECT_EQ(camera.position, QPointF(50, 60));
    EXPECT_TRUE(camera.IsWithinFOV({50, 60}));
    // orthographicSize is half the height of the view, so 1 % more than that is just outside.
    EXPECT_FALSE(camera.IsWithinFOV({50, 60 + 1.01 * double(camera.orthographicSize)}));

    InputLock panel;
    panel.Hold();
    Input::Scroll(-5);
    // No frame has run since the scroll, so this is still the size before it. While the lock is
    // held, the scroll mustn't change it.
    const float size = camera.orthographicSize;
    Host::RunFor(0.5);
    EXPECT_EQ(camera.orthographicSize, size);
}

TEST_F(MapSceneTest, ZoomingToThePointerKeepsThePlaceUnderIt) {
    // The map is large and the towns lie near its middle, so its edges don't push the camera aside
    // while it zooms.
    World world(90, 60);
    world.nation("Poland").town("Warsaw", 45, 30).nation("France").town("Paris", 50, 30);
    PlayerSettings::Instance().MoveCameraToMousePosWhenZooming = true;
    Open();
    Host::RunFor(2);  // the camera goes to the player's own land
    CameraGO& camera = *CameraGO::instance;
    // Away from the middle of the screen, because there any zoom would keep the place under the
    // pointer.
    const QPointF pointer(300, 700);
    Input::MoveMouse(pointer);
    Host::RunFor(0.1);
    const QPointF under = camera.ScreenToWorldPoint(pointer);
    const float before = camera.orthographicSize;
    Input::Scroll(1);
    Host::RunFor(1);
    // Makes sure that the view has clearly changed; without a zoom the next check would prove
    // nothing.
    EXPECT_LT(camera.orthographicSize, before - 5);
    EXPECT_LT(QLineF(camera.ScreenToWorldPoint(pointer), under).length(), 1e-3);
}

TEST_F(MapSceneTest, TheCameraNeverLosesTheMap) {
    World world(90, 60);
    world.nation("Poland").town("Warsaw", 4, 4);
    Open();
    CameraGO& camera = *CameraGO::instance;
    // A small view loses the map sooner than a large one.
    camera.SetZoom(5);
    const auto isMapInView = [&] {
        const QPointF southWest = camera.ScreenToWorldPoint({0, 0});
        // The map is about 90 * 4.42 = 398 wide and 60 * 5.1 = 306 high. If the view's lower left
        // corner lies beyond either, nothing of the map is seen.
        return southWest.x() < 90 * 4.42 && southWest.y() < 60 * 5.1;
    };
    camera.position = {1e4, 1e4};
    Host::RunFor(0.1);
    EXPECT_TRUE(isMapInView());
    // Limiting the camera mustn't depend on whether the player's input is read.
    InputLock panel;
    panel.Hold();  // the player can't move the camera, but other code may
    camera.position = {1e4, 1e4};
    Host::RunFor(0.1);
    EXPECT_TRUE(isMapInView());
}

TEST_F(MapSceneTest, ATapOnTheMinimapTakesTheCameraThere) {
    World world(40, 30);
    world.nation("Poland").town("Warsaw", 4, 4);
    Open();
    auto& minimap = *Scenes::Root().Find<NewMinimap>();
    minimap.SetPictureSize(200, 100);
    const auto press = [&](double seconds) {
        minimap.PointerEnters();
        minimap.PointerPresses();
        Host::RunFor(seconds);
        // Shares of the minimap's picture: the middle from left to right, and three quarters of
        // the way up.
        minimap.PointerReleases(0.5, 0.75);
        Host::RunFor(1);
    };
    const QPointF before = CameraGO::instance->position;
    // Held for 0.4 seconds this is no tap, and the camera stays. 0.1 seconds is short enough.
    press(0.4);
    EXPECT_EQ(CameraGO::instance->position, before);
    press(0.1);
    // orthographicSize is half of the picture's height, so a quarter of the height above the
    // middle is half of that size.
    const QPointF target = minimap.position + QPointF(0, double(minimap.orthographicSize) / 2);
    EXPECT_NEAR(CameraGO::instance->position.x(), target.x(), 1e-3);
    EXPECT_NEAR(CameraGO::instance->position.y(), target.y(), 1e-3);
}

TEST_F(MapSceneTest, AfterOthersMovesTheCameraComesBackUnlessThePlayerLooksElsewhere) {
    World world(40, 30);
    world.nation("Poland").town("Warsaw", 4, 4);
    Open();
    CameraGO& camera = *CameraGO::instance;
    const QPointF own = camera.position = HexOf(world, 20, 15).position();
    // The glide takes 0.2 seconds, so it has ended when this returns.
    const auto follow = [&](int column) {
        MapCamera::GlideTo(HexOf(world, column, 15).position(), 0.2f);
        Host::RunFor(0.5);
    };
    MapCamera::MoveTowards(HexOf(world, 22, 15).position(), 1);  // the computer plays on this device
    // Several moves in a row mustn't replace the place to come back to by one that the camera only
    // passed through.
    follow(24);
    follow(26);
    EXPECT_NE(camera.position, own);
    camera.ComeBack();
    // No time has passed since ComeBack, so the return is interrupted. The goal has to remain the
    // player's own place and not where the camera happens to be.
    follow(22);  // another move comes before the camera is back
    camera.ComeBack();
    Host::RunFor(0.5);
    EXPECT_EQ(camera.position, own);

    follow(24);
    const QPointF chosen = HexOf(world, 18, 14).position();
    // The player's own choice cancels the return: the ComeBack below mustn't move the camera.
    camera.MoveCameraToPosition(chosen);
    Host::RunFor(0.5);
    camera.ComeBack();
    Host::RunFor(0.5);
    EXPECT_EQ(camera.position, chosen);
}

TEST_F(MapSceneTest, WhoeverWaitsForHisFirstTurnSeesCountersAsLargeAsInIt) {
    World world(120, 90);
    world.nation("Poland").town("Warsaw", 30, 30).nation("France").town("Paris", 90, 60);
    // France is the person and Poland the computer in both cases; only who begins differs. All
    // flags are set anew for each player, so one call leaves nothing behind for the next.
    const auto viewOf = [&](const char* first) {
        for (const auto& player : world.game.listOfPlayers) {
            player->IsComputer = player->Name == "Poland";
            player->IsPlaying = player->IsPlayingFirst = player->Name == first;
        }
        Open();
        return CameraGO::instance->orthographicSize;
    };
    // The two calls may run in either order. When Poland begins, the person has to wait, but the
    // zoom has to be the same as in his own turn.
    EXPECT_EQ(viewOf("Poland"), viewOf("France"));
}

TEST_F(MapSceneTest, WhoeverIsGivenAnotherNationInARoomLooksAtIt) {
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    World world(120, 90);
    world.nation("Poland").town("Warsaw", 30, 30).nation("France").town("Paris", 90, 60);
    Open();
    // Poland comes second, so the camera has to leave France for it and can't pass by standing
    // still.
    for (const auto& [nation, column, row] : {std::tuple("France", 90, 60), {"Poland", 30, 30}}) {
        // Only the seat changes, not the turn, and that alone has to move the camera.
        Seats::now().SitDown(&world.player(nation));
        Host::RunFor(0.1);
        EXPECT_EQ(CameraGO::instance->position, HexOf(world, column, row).position()) << nation;
    }
}

TEST_F(MapSceneTest, AfterComputersAPersonsTurnBeginsWhereHeHasLooked) {
    World world(40, 30);
    world.nation("Poland").town("Warsaw", 4, 4).nation("France");
    world.player("France").IsComputer = true;
    TakeTurn(world.player("Poland"));
    Open();
    CameraGO& camera = *CameraGO::instance;
    const QPointF own = camera.position = HexOf(world, 20, 15).position();
    // Two rounds in opposite directions. The second shows that the place is remembered anew for
    // each of the computer's turns.
    for (const int column : {24, 16}) {
        TakeTurn(world.player("France"));
        Host::RunFor(0.1);
        MapCamera::MoveTowards(HexOf(world, column, 15).position(), 1);
        // Without this the test would also pass if the camera had not followed the computer at
        // all.
        EXPECT_NE(camera.position, own);
        TakeTurn(world.player("Poland"));
        Host::RunFor(0.5);
        EXPECT_EQ(camera.position, own);
    }
}

// Counters stand on each hex, and the player pans at many zooms.
TEST(PlaceNames, InASiegeACapitalsNameStaysBesideItAndCoversNoStrength) {
    const QPointF town = HexLayout::Centre(10, 10);
    // Steps of 10 % from a far view to a near one, because a place that works at one zoom may fail
    // at another.
    for (double pixels = 9; pixels < 40; pixels *= 1.1) {
        std::vector<QRectF> strengths;
        const auto lay = [&](QPointF pan) {
            PlaceNames siege(QRectF(town + pan - QPointF(20, 15), QSizeF(40, 30)), pixels);
            for (int column = 0; column < 20; ++column) {
                for (int row = 0; row < 20; ++row) {
                    const QPointF at = HexLayout::Centre(column, row);
                    // Every hex has a counter, so no room is free. The name may cover counters if
                    // it must, but not the strengths, which are passed to Keep below.
                    siege.Take({at - QPointF(2, 2), QSizeF(4, 3.5)});
                    strengths.emplace_back(at - QPointF(0.8, 1.6), QSizeF(1.6, 0.3));
                }
            }
            for (const QRectF& strength : strengths) siege.Keep(strength);
            // The size is in pixels, so the name takes up less of the map the nearer the view
            // comes.
            std::vector<PlaceNames::Name> names = {{"Warsaw", town, {62, 24}, 1, {}}};
            siege.Lay(names);
            return names[0].lies;
        };
        const QRectF name = lay({});
        ASSERT_FALSE(name.isEmpty()) << pixels;
        // A fifth of the height at the top and at the bottom holds no letters and may overlap a
        // strength.
        const double air = name.height() * 0.2;
        const QRectF letters = name.adjusted(0, air, 0, -air);
        for (const QRectF& strength : strengths) EXPECT_FALSE(letters.intersects(strength)) << pixels;
        // At most 5 units of room between the town and the nearer end of the name, so that it is
        // clear whose name it is.
        EXPECT_LT(QLineF(name.center(), town).length(), 5 + name.width() / 2) << pixels;
        // The same town seen after a small pan. A name that depended on the edges of the view
        // would jump while the player moves the map.
        EXPECT_EQ(lay({1.37, -0.61}), name) << pixels;
    }
}

TEST(PlaceNames, ACapitalIsNamedAlsoWhereFiguresLeaveNoRoom) {
    const QRectF area(0, 0, 40, 30);
    PlaceNames siege(area, 8);
    // Blocks the whole area, so every place for a name covers something that should stay free.
    siege.Keep(area);
    // At 8 pixels per unit each name is 62 / 8 = 7.75 wide and 3 high, but the towns are only 2
    // apart both ways. One name has to make way for the other.
    std::vector<PlaceNames::Name> names = {{"Warsaw", area.center(), {62, 24}, 1, {}},
                                           {"Modlin", area.center() + QPointF(2, 2), {62, 24}, 1, {}}};
    siege.Lay(names);
    EXPECT_FALSE(names[0].lies.isEmpty() || names[1].lies.isEmpty());
    EXPECT_FALSE(names[0].lies.intersects(names[1].lies));
}

TEST(PlaceNames, StandBesideFlagsAndCountersAndNeverOverEachOther) {
    const QRectF area(0, 0, 200, 100);
    PlaceNames layout(area, 8);
    const QRectF counter(98, 40, 4, 6);
    layout.Take(counter);
    // The most important name isn't first in the list, so that the order in which they are laid
    // out can be checked.
    std::vector<PlaceNames::Name> names = {{"Otwock", {103, 49}, {60, 18}, 3, {}},
                                           {"Warsaw", {100, 48}, {70, 22}, 1, {}},
                                           {"Warsaw", {100, 53}, {70, 22}, 3, {}},  // the town's works
                                           {"Praga", {106, 50}, {60, 18}, 2, {}}};
    layout.Lay(names);
    // Lay sorts the list by rank, so an index means another name afterwards than before.
    EXPECT_EQ(names[0].text, "Warsaw");
    int shown = 0;
    for (size_t i = 0; i < names.size(); ++i) {
        // An empty rectangle marks a name that found no place. One of the four ends like that in
        // this crowd.
        if (names[i].lies.isEmpty()) continue;
        ++shown;
        EXPECT_FALSE(names[i].lies.intersects(counter)) << qPrintable(names[i].text);
        for (size_t k = 0; k < i; ++k) EXPECT_FALSE(names[i].lies.intersects(names[k].lies));
    }
    EXPECT_EQ(shown, 3);
    // Far from the counter and from the other names, so it has to stand centred on its town.
    std::vector<PlaceNames::Name> alone = {{"Radom", {50, 20}, {60, 18}, 3, {}}};
    layout.Lay(alone);
    EXPECT_NEAR(alone[0].lies.center().x(), 50, 0.01) << "nothing is in its way";
}
