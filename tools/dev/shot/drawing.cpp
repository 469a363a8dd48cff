// Plans drawn over a map, with the pen's box open, and a picture to trace below them.
#include "core/players/player.h"
#include "core/players/turn.h"
#include "host/host.h"
#include "ports/map_looks.h"
#include "shot.h"
#include "view/camera_go.h"
#include "view/drawing_manager.h"
#include "view/map_overlay_manager.h"

#include <QElapsedTimer>
#include <QThread>

#include <cmath>

namespace {

// Shows a scenario with sample pen strokes on its map and takes the picture with the drawing mode
// on. The SCENARIO subject opens the map and then calls back; in that callback Draw turns the
// strokes of kPlan into line data of the current player, and Trace loads a picture if one is
// named. The drawing has to wait for the callback, because Draw needs a current player and a
// camera that stands where the picture will be taken.
struct DrawnStroke {
    const char* colour;
    float width;
    std::vector<QPointF> points;  // in halves of the picture's height, from its middle
};
const DrawnStroke kPlan[] = {
    {"#ff0000", 0.5f, {{-0.9, -0.3}, {-0.6, -0.22}, {-0.35, 0}, {-0.2, 0.3}, {0.1, 0.42}, {0.4, 0.38}}},
    {"#ff0000", 0.5f, {{0.28, 0.5}, {0.4, 0.38}, {0.27, 0.28}}},
    {"#2b7de0", 1, {{-0.2, -0.6}, {0, -0.5}, {0.08, -0.3}, {0.25, -0.2}, {0.3, 0}, {0.5, 0.1}, {0.8, 0.05}}},
    {"#ffffff", 0.1f, {{-0.7, 0.3}, {-0.6, 0.42}, {-0.45, 0.4}, {-0.42, 0.28}, {-0.55, 0.2}, {-0.7, 0.3}}},
    {"#14181b", 0.3f, {{0.5, -0.5}, {0.6, -0.3}, {0.7, -0.5}, {0.8, -0.3}, {0.9, -0.5}, {1, -0.3}}},
};

void Draw() {
    Player& player = *Turn::now().currPlayer;
    const CameraGO& camera = *CameraGO::instance;
    for (const DrawnStroke& stroke : kPlan) {
        LineObject line;
        line.Setup(QColor(stroke.colour), stroke.width);
        for (const QPointF& point : stroke.points) {
            // The points grow with the camera's orthographicSize, so the plan covers the same part
            // of the picture at any zoom. With a size of 10, the point {-0.9, -0.3} lands at (-9,
            // -3) from the camera's position.
            line.UpdateLine(camera.position + point * double(camera.orthographicSize));
        }
        player.LineDatas.push_back(line.GenerateLineData());
    }
    MapLooks::ShowLinesOf(&player);
    DrawingManager::instance->SetDrawMode();
}

void Trace(const QString& picture) {
    MapOverlayManager::instance->Success(picture);
    QElapsedTimer time;  // the picture is read while the game goes on
    // Waits until the picture is shown, but at most ten seconds of real time, so a picture that
    // never appears does not hold up the run.
    for (time.start(); !MapOverlayManager::instance->IsPictureShown() && time.elapsed() < 10'000;) {
        Host::Frame(0.01);
        QThread::msleep(5);
    }
}

int ShowDrawing(GameWindow& window, const QStringList& words, const std::function<int()>& take) {
    return ShotSubject::find("SCENARIO")->show(window, words, [&] {
        Draw();
        // The first word belongs to the scenario, so the picture is the second one.
        if (words.size() > 1) Trace(words[1]);
        Host::RunFor(0.05);
        return take();
    });
}

const ShotSubject drawing(
    "drawing", "[SCENARIO] [PICTURE to trace]: plans drawn over a map; takes the options of a scenario",
    ShowDrawing);

}  // namespace
