// Pen and eraser on the battle's map.
#include "battle/selection.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "host/controls/text_field.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "ports/map_looks.h"
#include "ports/peers.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "support/world.h"
#include "view/camera_go.h"
#include "view/drawing_manager.h"
#include "view/stroke_mesh.h"

#include <QUuid>

namespace {

// Poland and France are allied and share the device; Germany belongs to neither. Each test begins
// in Poland's turn with the game scene open.
class DrawingTest : public HostTest {
  protected:
    DrawingTest() {
        PlayerSettings::Reset();
        world.nation("Poland").town("Warsaw", 2, 2).nation("France").nation("Germany");
        ally("Poland", "France");
        GiveTurnTo("Poland");
        Scenes::Load(Scene::Game);
        Host::RunFor(0.1);
        // The turn is given once more after the scene has opened, so that the tests start from
        // Poland whatever the opening did.
        GiveTurnTo("Poland");
        // A fixed view keeps the places that the tests draw at on the screen.
        CameraGO::instance->position = {30, 30};
        CameraGO::instance->SetZoom(20);
        MapLooks::ShowLinesOf(&world.player("Poland"));
    }
    // Ends the scene while the world still exists: the body of a destructor runs before the
    // members are destroyed.
    ~DrawingTest() override { Host::Reset(); }

    std::shared_ptr<Map> shown;  // the map that the open scene shows, while another game runs

    // An alliance is written down on both sides. emplace begins a new set, so a second call for
    // the same player drops the former ally.
    void ally(const char* a, const char* b) {
        world.player(a).AlliedPlayers.emplace().insert(b);
        world.player(b).AlliedPlayers.emplace().insert(a);
    }
    void GiveTurnTo(const char* name) {
        Turn::now().currPlayer = &world.player(name);
        // A computer takes no seat, so the person who sat there before stays seated during its
        // turn.
        if (!world.player(name).IsComputer) Seats::now().SitDown(&world.player(name));
    }
    // Goes the way of a real pointer: from the map to a share of the view, then to pixels. The
    // frame lets the tool read the new position.
    static void PointAt(QPointF place) {
        const QPointF share = CameraGO::instance->WorldToViewportPoint(place);
        const QSizeF size = CameraGO::instance->PictureSize();
        Input::MoveMouse({share.x() * size.width(), share.y() * size.height()});
        Host::Frame(0.01);
    }
    // The pointer reaches the first place before the button goes down and visits it again
    // afterwards, so the stroke starts there. A way of one place is a click.
    static void Drag(const std::vector<QPointF>& way, KeyCode button = KeyCode::Mouse0) {
        PointAt(way.front());
        Input::Press(button);
        for (const QPointF place : way) PointAt(place);
        Input::Release(button);
        Host::Frame(0.01);
    }
    static void PressUndo() {
        for (const KeyCode key : {KeyCode::LeftControl, KeyCode::Z}) Input::Press(key);
        Host::Frame(0.01);
        // The keys are let go for a frame, so that the next call counts as a new press.
        Input::ReleaseAll();
        Host::Frame(0.01);
    }
    size_t LinesOf(const char* name) { return world.player(name).LineDatas.size(); }
    static DrawingManager& tool() { return *DrawingManager::instance; }

    World world{12, 12};
};

}  // namespace

TEST_F(DrawingTest, AStrokeBecomesARecordThatLooksTheSame) {
    tool().draw_button.Click();
    EXPECT_TRUE(MapLooks::IsErasingOrDrawing());
    Drag({{20, 20}});  // a click
    EXPECT_EQ(LinesOf("Poland"), 0u);
    EXPECT_TRUE(tool().lines().empty());

    tool().colorPicker.Pick(QColor::fromRgbF(1, 0.5f, 0));
    Drag({{20, 20}, {20.1, 20}, {25, 22}, {30, 20}});
    ASSERT_EQ(LinesOf("Poland"), 1u);
    const LineData& data = *world.player("Poland").LineDatas[0];
    // 0.5 * 255 = 127.5 is cut to 127, not rounded up.
    EXPECT_EQ(data.Color, (std::vector<uint8_t>{255, 127, 0}));
    // Widths are saved in hundredths: 0.3 becomes 30.
    EXPECT_EQ(data.Width, 30);
    ASSERT_EQ(data.Points.size(), 3u);  // two points lay too close to others
    EXPECT_NEAR(data.Points[1].at(0, 0), 25, 1e-3);
    EXPECT_NEAR(data.Points[1].at(0, 1), 22, 1e-3);

    const auto saved = dataFolder.filePath("game.sav");
    world.game.SaveData(saved);
    // Loading replaces the game's map. This pointer keeps the old one alive for the scene, which
    // still shows it.
    shown = world.game.map;
    world.game.Load(saved);
    // The turn and the seat have to be given to the player that was loaded.
    GiveTurnTo("Poland");
    MapLooks::ShowLinesOf(&world.player("Poland"));
    ASSERT_EQ(tool().lines().size(), 1u);
    EXPECT_FLOAT_EQ(tool().lines()[0]->width(), 0.3f);
    EXPECT_EQ(tool().lines()[0]->color(), QColor(255, 127, 0));
    EXPECT_EQ(tool().lines()[0]->points().size(), 3u);
    EXPECT_FALSE(tool().IsErasingOrDrawing());
}

TEST_F(DrawingTest, WidthsStopAtTheirEndsAndColoursKeepEachByte) {
    // The pen starts at 0.3 and a click changes it by 0.1, so 7 clicks reach the end and the other
    // 5 mustn't go past it.
    for (int i = 0; i < 12; ++i) tool().increaseWidth.Click();
    EXPECT_EQ(tool().width_text.text(), "1");
    for (int i = 0; i < 2; ++i) tool().decreaseWidth.Click();
    EXPECT_EQ(tool().width_text.text(), "0.8");
    tool().SetDrawMode();
    Drag({{20, 20}, {25, 22}});
    // The steps leave a float just below 0.8, and cutting its hundredths gives 79.
    EXPECT_EQ(world.player("Poland").LineDatas[0]->Width, 79);
    for (int i = 0; i < 12; ++i) tool().decreaseWidth.Click();
    EXPECT_EQ(tool().width_text.text(), "0.1");
    for (int byte = 0; byte < 256; ++byte) {
        LineObject line;
        // Red rises while green falls, so both channels go through every value. A byte has to
        // survive the way into a colour and back, although fractions are cut.
        line.Setup(QColor(byte, 255 - byte, 0), 1);
        EXPECT_EQ(line.GenerateLineData()->Color,
                  (std::vector<uint8_t>{uint8_t(byte), uint8_t(255 - byte), 0}));
    }
}

TEST_F(DrawingTest, TheEraserTakesWhatItCrosses) {
    tool().SetDrawMode();
    for (double y : {10.0, 20.0, 30.0}) Drag({{20, y}, {30, y}, {40, y}});
    tool().SetEraseMode();
    EXPECT_FALSE(DrawingManager::AreSegmentsIntersecting({25, 15}, {25, 20}, {20, 20}, {30, 20}));  // touches
    EXPECT_FALSE(
        // Lies along the line.
        DrawingManager::AreSegmentsIntersecting({22, 20}, {38, 20}, {20, 20}, {30, 20}));
    // Passes the middle stroke at y = 20 and ends before the one at 30.
    Drag({{25, 15}, {25, 25}});
    EXPECT_EQ(LinesOf("Poland"), 2u);
    EXPECT_EQ(tool().lines().size(), 2u);
    // A new stroke doesn't begin where the last one ended, whatever the button.
    Drag({{25, 25}, {27, 25}}, KeyCode::Mouse1);
    // A line joined from (27, 25), where the last drag ended, to (25, 35) would cross the stroke
    // at y = 30 and erase it.
    Drag({{25, 35}, {27, 35}}, KeyCode::Mouse1);
    EXPECT_EQ(LinesOf("Poland"), 2u);

    // The second button erases at once; the stroke that it interrupts is kept and ends there.
    tool().SetDrawMode();
    PointAt({20, 40});
    Input::Press(KeyCode::Mouse0);
    PointAt({20, 40});
    PointAt({30, 40});
    Input::Press(KeyCode::Mouse1);
    PointAt({30, 42});
    Input::ReleaseAll();
    PointAt({30, 44});
    EXPECT_TRUE(tool().isErasing());
    // Two strokes were left and the interrupted one is kept. The eraser starts at its end, and
    // touching isn't crossing.
    EXPECT_EQ(LinesOf("Poland"), 3u);
    tool().SetDrawMode();
    PointAt({10, 10});
    // Still the places (20, 40) and (30, 40). Moving with the pen but without a button adds
    // nothing.
    EXPECT_EQ(tool().lines().back()->points().size(), 2u);
}

TEST_F(DrawingTest, EachTurnShowsItsOwnPlayersLines) {
    tool().SetDrawMode();
    Drag({{20, 20}, {25, 22}});
    GiveTurnTo("France");  // an ally at the same device
    MapLooks::ShowLinesOf(&world.player("France"));
    // At one device the players take turns, so not even an ally's lines are shown.
    EXPECT_TRUE(tool().lines().empty());
    world.player("Germany").IsComputer = true;
    GiveTurnTo("Germany");
    MapLooks::ShowLinesOf(&world.player("Germany"));
    tool().SetDrawMode();
    // During a computer's turn the pen can't be taken up at all.
    EXPECT_FALSE(tool().IsErasingOrDrawing());
    EXPECT_EQ(LinesOf("Poland"), 1u);
    // The record outlives its picture. Its pointer has to be cleared, or it would lead to a line
    // that is gone.
    EXPECT_EQ(world.player("Poland").LineDatas[0]->lineObject, nullptr);
}

TEST_F(DrawingTest, UndoAndEraserLeaveWhatAlliesDrew) {
    PortInstallations ports;
    ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    PlayerSettings::Instance().UserId = QUuid::createUuid();
    // In a room the user's id tells which player's lines belong to this device.
    world.player("Poland").UserId = PlayerSettings::Instance().UserId;
    tool().SetDrawMode();
    Drag({{20, 20}, {30, 20}});
    LineObject theirs;
    for (const QPointF point : {QPointF(20, 30), QPointF(30, 30)}) theirs.SetPoint(point);
    world.player("France").LineDatas.push_back(theirs.GenerateLineData());
    world.player("Germany").LineDatas.push_back(theirs.GenerateLineData());
    MapLooks::ShowLinesOf(&world.player("France"));
    // Poland's line and that of its ally; Germany's isn't shown.
    EXPECT_EQ(tool().lines().size(), 2u);

    tool().SetEraseMode();
    // Crosses only the ally's line at y = 30, which has to stay.
    Drag({{25, 25}, {25, 35}});
    PressUndo();
    EXPECT_EQ(LinesOf("Poland"), 0u);
    EXPECT_EQ(tool().lines().size(), 1u);
    // Nothing of the player's own is left, and the undo mustn't turn to the ally's line.
    PressUndo();
    EXPECT_EQ(tool().lines().size(), 1u);
    EXPECT_EQ(LinesOf("France"), 1u);
    MapLooks::ShowLinesOf(&world.player("Germany"));
    EXPECT_TRUE(tool().lines().empty());
}

TEST_F(DrawingTest, APenOrdersNoMoves) {
    Host::Reset();  // the last game ends with its scene
    Battlefield field(5, 5);
    Unit& unit = field.put("Poland", Kinds::Infantry(), 2, 2);
    TakeTurn(field.player("Poland"));
    SelectUnit(*unit.unitGO, false);
    // Pen and move order share a button here, which is what brings them into conflict.
    PlayerSettings::Instance().MoveUnit = KeyCode::Mouse0;
    TileGO& next = *field.at(2, 3).tileGO;
    const auto click = [&] {
        Input::Press(KeyCode::Mouse0);
        Host::Frame(0.4);
        Input::Release(KeyCode::Mouse0);
        Host::Frame(0.01);
        next.OnPointerOver();
        Host::RunFor(3);
    };
    tool().SetDrawMode();
    click();
    EXPECT_EQ(unit.unitGO->tileGO, field.at(2, 2).tileGO);
    // A second call puts the pen away, and the same click now moves the unit.
    tool().SetDrawMode();
    click();
    EXPECT_EQ(unit.unitGO->tileGO, &next);
}

TEST_F(DrawingTest, KeysDrawOnlyWhileNobodyWrites) {
    PlayerSettings::Instance().SelectPen = KeyCode::P;
    const auto press = [] {
        Input::Press(KeyCode::P);
        Host::Frame(0.01);
        Input::ReleaseAll();
        Host::Frame(0.01);
    };
    TextField chat;
    chat.SetFocused(true);
    press();
    EXPECT_FALSE(tool().IsErasingOrDrawing());
    chat.SetFocused(false);
    press();
    EXPECT_TRUE(tool().IsErasingOrDrawing());
}

TEST(StrokeMesh, StaysWideEnoughAndWithinItsWidth) {
    // A difficult shape: a sharp turn, an end close to the beginning, and a last point given
    // twice. A segment without length has no direction and could yield values that aren't finite.
    const std::vector<QPointF> hook{{0, 0}, {10, 0}, {10, 10}, {0, 0.2}, {0, 0.2}};
    for (const double pixels : {0.5, 4.5, 90.0}) {
        MapMesh mesh;
        AddStroke(mesh, hook, {{}, pixels, 0.3, qRgb(255, 0, 0)});
        double south = 0;
        for (const MapVertex& vertex : mesh.vertices) {
            ASSERT_TRUE(std::isfinite(vertex.x) && std::isfinite(vertex.y));
            // The hook itself doesn't go below 0, so this is how far the stroke's edge reaches
            // beyond it.
            south = std::min(south, double(vertex.y));
        }
        // At 0.5 pixels per unit, half of the width 0.3 is 0.15 units, less than a tenth of a
        // pixel. The stroke has to be widened to reach at least one. An empty mesh fails here too.
        EXPECT_GE(-south * pixels, 1) << pixels;
        // Keeps a sharp corner from shooting out: at 90 pixels per unit the limit is about 1.52
        // units.
        EXPECT_LT(-south, 1.5 + 2 / pixels) << pixels;
    }
}
