/*
 * Draws rain and snow, two sets of numbers for one shared way of falling. Each frame OnLateFrame
 * sets the strength from weather, season, zoom and settings, then Move advances the time and the
 * camera's path. Draw and DrawHaze build their meshes from these values alone: no drop is stored,
 * its place is calculated anew from its number. All instances enter a common list, so that one
 * call can draw the haze of both while one fades into the other.
 */
#include "view/downfall.h"

#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "host/scenes.h"
#include "view/camera_go.h"

#include <cmath>

// Above the map and below the panels, as the clouds are
static const InScene<RainManager> kRainInScene({Scene::Game},
                                               {.creation = Creation::Weather, .frame = FrameStep::Last});
static const InScene<SnowManager> kSnowInScene({Scene::Game},
                                               {.creation = Creation::Weather, .frame = FrameStep::Last});

namespace {

constexpr float kDownfallFadeSeconds = 5;
constexpr float kHighestWithDownfall = 150;  // half the height of the largest view with rain or snow
constexpr float kThinsFrom = 0.7f;           // of that height
constexpr int kMostDrops = 1400;             // in a picture as wide as high
constexpr float kHazeSteps = 20;             // in which the haze grows thicker: each draws the land anew
// The looks give speed, length, width and sway in this unit, so the picture's size in pixels does
// not matter. Rain's speed of 55 is 1.375 heights a second for the nearest drops, before the
// slant.
constexpr double kUnit = 1 / 40.0;           // of the picture's height

constexpr double kSpan = 1.2;  // heights that a drop falls, from above the picture to below it

constexpr QPointF kDot(0.5, 0.5);  // the middle of the dot's picture, where it is full

// Rises from 0 to 1 with a gentle start and end. The two limits must differ, as their distance is
// a divisor.
float Smooth(float from, float to, float x) {
    const float share = std::clamp((x - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

// Both colours with these shares of their own opacity
QRgb Over(const QColor& upper, float upperShare, const QColor& lower, float lowerShare) {
    const float above = upper.alphaF() * upperShare;
    // The lower colour counts only as far as the upper lets it through.
    const float below = lower.alphaF() * lowerShare * (1 - above);
    const float all = above + below;
    // Nothing visible: leaving here also avoids a division by 0 in the mix.
    if (all <= 0) return 0;
    const auto mix = [&](float a, float b) { return (a * above + b * below) / all; };
    return QColor::fromRgbF(mix(upper.redF(), lower.redF()), mix(upper.greenF(), lower.greenF()),
                            mix(upper.blueF(), lower.blueF()), all)
        .rgba();
}

// The part after the whole number, also below 0: -0.25 gives 0.75. Drops therefore wrap around
// correctly when the camera moves back.
double Rest(double x) {
    return x - std::floor(x);
}

// A map may reach from Siberia to Java: where summer never ends it rains in January too.
bool IsWinterUnderCamera(const Map& map) {
    if (!map.IsWinter || !CameraGO::instance) return map.IsWinter;
    const QPoint hex = HexLayout::HexAt(CameraGO::instance->position);
    const Tile* const tile = map.FindTile(hex.x(), hex.y());
    // A place outside the map follows the map's own season.
    return !tile || !tile->SeasonNeverChanges;
}

// The same number for the same drop, from 0 to 1.
double Chance(int drop, int use) {
    // Scrambles the two numbers with unsigned arithmetic, which may overflow without harm. `use`
    // gives a drop several unrelated values: 0 for its nearness, 1 for its starting height, 2 for
    // its place across. The result stays below 1.
    uint32_t hash = uint32_t(drop) * 374761393u + uint32_t(use) * 668265263u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return double((hash ^ (hash >> 16)) & 0xffff) / 0x10000;
}

}  // namespace

RainManager::RainManager()
    : Downfall({.isInWinter = false,
                .colors = {QColor(226, 234, 244, 165), QColor(30, 44, 62, 95)},
                .intensity = 0.35f,
                .windAngle = -0.5f,
                .speed = 55,
                .length = 2,
                .width = 0.14f,
                .sway = 0,
                .haze = QColor(58, 74, 94, 56),
                .vignette = QColor(13, 18, 26, 190),
                .vignetteSmoothness = 0.5f}) {}

// Against rain, flakes are as wide as long, fall at about a ninth of the speed and sway from side
// to side.
SnowManager::SnowManager()
    : Downfall({.isInWinter = true,
                .colors = {QColor(255, 255, 255, 235), QColor(240, 246, 252, 235)},
                .intensity = 0.4f,
                .windAngle = -0.55f,
                .speed = 6,
                .length = 0.5f,
                .width = 0.5f,
                .sway = 0.6f,
                .haze = QColor(84, 102, 128, 64),
                .vignette = QColor(20, 26, 38, 150),
                .vignetteSmoothness = 0.35f}) {}

// Pointers to the living instances, not owned. Constructor and destructor keep the list right, so
// DrawHaze never meets one that is gone.
static std::vector<const Downfall*> allDownfall;

Downfall::Downfall(const DownfallLook& look) : look_(look) {
    allDownfall.push_back(this);
}

Downfall::~Downfall() {
    std::erase(allDownfall, this);
}

bool Downfall::IsItsWeather() const {
    // In bad weather exactly one of the two looks fits the season, so rain and snow replace each
    // other when the camera crosses into land without winter.
    return Turn::now().isBadWeather && IsWinterUnderCamera(*GameData::Instance().map) == look_.isInWinter;
}

void Downfall::OnLateFrame() {
    const float come = fade_.Follow(IsItsWeather(), kDownfallFadeSeconds);
    const CameraGO* camera = CameraGO::instance;
    const float high = camera ? camera->orthographicSize : 0;
    const bool isAllowed =
        camera && PlayerSettings::Instance().IsWeatherParticles && high <= kHighestWithDownfall;
    // Full up to 105, which is 0.7 of the greatest height, then falling evenly to 0 at 150: at
    // 127.5 it is a half.
    const float near =
        1 - std::clamp((high / kHighestWithDownfall - kThinsFrom) / (1 - kThinsFrom), 0.0f, 1.0f);
    const float strength = isAllowed && come >= 0.001f ? come * near : 0;
    // Skips idle frames only if the strength was 0 before as well. The frame in which it drops to
    // 0 goes on and emits the signal, or the last drops would stay on the screen.
    if (std::exchange(strength_, strength) == 0 && strength == 0) return;
    // Time advances each frame although the picture is redrawn only when the beat is due, so the
    // speed of the fall does not depend on the beat.
    if (strength > 0) Move();
    if (beat_.IsDue() || strength == 0) Q_EMIT changed();
}

void Downfall::Move() {
    const CameraGO& camera = *CameraGO::instance;
    // A long frame counts only up to the limit, so drops do not leap after a pause.
    time_ += double(std::min(Clock::FrameTime(), WeatherFade::kLongestFrame));
    // The camera's path is summed in heights of the view, the measure DrawDrops uses, each step by
    // the zoom of its own frame.
    passed_ += (camera.position - std::exchange(cameraPlace_, camera.position)) /
               (2 * double(camera.orthographicSize));
}

MapMesh Downfall::Draw(QSizeF picture) const {
    MapMesh mesh;
    // An empty picture has to stop here, since DrawDrops divides by its height.
    if (strength_ <= 0 || picture.isEmpty()) return mesh;
    DrawDrops(mesh, picture);
    return mesh;
}

MapMesh Downfall::DrawHaze(const QRectF& view) {
    MapMesh mesh;
    for (const Downfall* downfall : allDownfall) downfall->AddHaze(mesh, view);
    return mesh;
}

// The picture grows darker towards its corners; fog lies over all of it.
void Downfall::AddHaze(MapMesh& mesh, const QRectF& view) const {
    constexpr int kColumns = 16, kRows = 10;
    // Steps of a twentieth keep the haze unchanged over many frames. Below 0.025 it rounds to
    // nothing.
    const float strength = std::round(strength_ * kHazeSteps) / kHazeSteps;
    if (strength <= 0) return;
    const auto colourAt = [&](int column, int row) {
        const float x = 2 * float(column) / kColumns - 1, y = 2 * float(row) / kRows - 1;
        // 0 in the middle of the view and 1 in its corners.
        const float away = std::sqrt((x * x + y * y) / 2);
        // Rain's dark rim begins halfway out. The upper limit of 1.1 lies beyond the corners, so
        // even there it reaches only about 0.93.
        const float dark = Smooth(1 - look_.vignetteSmoothness, 1.1f, away);
        return Over(look_.vignette, dark * strength, look_.haze, strength);
    };
    for (int row = 0; row <= kRows; ++row) {
        for (int column = 0; column <= kColumns; ++column) {
            const QPointF at(view.left() + view.width() * column / kColumns,
                             view.top() + view.height() * row / kRows);
            const uint32_t corner = mesh.vertex(at, kDot, colourAt(column, row));
            if (row == 0 || column == 0) continue;
            // Each row adds 17 corners one after the other, so the one above lies 17 back. This
            // holds only while nothing else is added to the mesh in between.
            const uint32_t above = corner - kColumns - 1;
            const auto isClear = [&](uint32_t one) { return mesh.vertices[one].a == 0; };
            // A field whose four corners are all clear would show nothing and is left out.
            if (isClear(corner) && isClear(corner - 1) && isClear(above) && isClear(above - 1)) continue;
            mesh.triangle(above - 1, above, corner);
            mesh.triangle(above - 1, corner, corner - 1);
        }
    }
}

// Each drop's place follows from its number and the time. Near ones are larger and faster, and the camera
// leaves them behind sooner.
void Downfall::DrawDrops(MapMesh& mesh, QSizeF picture) const {
    const double high = picture.height(), wide = picture.width() / high;
    const QPointF fall = QPointF(double(look_.windAngle), 1) / std::hypot(double(look_.windAngle), 1);
    // A stronger fall adds drops at the end of the numbering, so those already falling keep their
    // places. Full rain has 490 drops in a square picture.
    const int drops = int(kMostDrops * look_.intensity * strength_ * wide);
    for (int drop = 0; drop < drops; ++drop) {
        const double near = 0.4 + 0.6 * Chance(drop, 0);
        const double way = (time_ * double(look_.speed) * kUnit * fall.y() + passed_.y()) * near;
        // The whole part counts the falls completed, the rest is how far the present one has come.
        const double down = Chance(drop, 1) + way / kSpan;
        // After each fall it begins elsewhere.
        const double sway = double(look_.sway) * kUnit * std::sin(time_ * (0.7 + near) + drop);
        // Each new fall shifts the drop by 0.618 of the width, so it does not come down in the
        // same place again. The wind's part grows with the way fallen, which makes the path match
        // the slant of the streak, and the camera's path is taken off, scaled by nearness.
        const double along =
            Chance(drop, 2) + 0.618 * std::floor(down) +
            (Rest(down) * kSpan * double(look_.windAngle) - passed_.x() * near + sway) / (wide + 0.2);
        // Both directions run from a tenth of a height outside the picture to a tenth beyond it,
        // so drops wrap around out of sight.
        const QPointF centre((Rest(along) * (wide + 0.2) - 0.1) * high, (Rest(down) * kSpan - 0.1) * high);
        // Half the length, because the streak reaches this far to both sides of its centre.
        const QPointF length = fall * (double(look_.length) * kUnit * near * high / 2);
        const QPointF width = QPointF(-fall.y(), fall.x()) * (double(look_.width) * kUnit * near * high / 2);
        const QRgb colour = look_.colors[size_t(drop % 2)].rgba();
        // The four corners go round in order, so two triangles sharing the first and third make up
        // the streak.
        const uint32_t corner = mesh.vertex(centre - length - width, {0, 0}, colour);
        mesh.vertex(centre - length + width, {1, 0}, colour);
        mesh.vertex(centre + length + width, {1, 1}, colour);
        mesh.vertex(centre + length - width, {0, 1}, colour);
        mesh.triangle(corner, corner + 1, corner + 2);
        mesh.triangle(corner, corner + 2, corner + 3);
    }
}
