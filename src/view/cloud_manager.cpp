#include "view/cloud_manager.h"

#include "base/random.h"
#include "core/persistence/game_data.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "host/assets.h"
#include "host/curve.h"
#include "host/device.h"
#include "host/scenes.h"
#include "view/camera_go.h"

#include <cmath>

// Above the map and below the panels; after the camera has moved
static const InScene<CloudManager> kCloudManagerInScene({Scene::Game}, {.creation = Creation::Weather,
                                                                        .frame = FrameStep::Last});

namespace {

struct CloudWeather {
    float amount, coverage;
    float speed;  // of the wind, in units of the map a second
};
constexpr CloudWeather kClear{0.65f, 0.5f, 1.5f}, kBad{0.75f, 0.75f, 2.5f};
constexpr float kFineSpeed = 1.65f;        // of the clouds' fine shapes, by that of the whole clouds
constexpr float kCloudsFadeSeconds = 5;    // from clear to bad weather
constexpr float kHighestWithClouds = 500;  // half the height of the largest view that has clouds
constexpr float kDesktopScale = 0.25f, kHandheldScale = 0.1f;  // of the clouds' picture, by the screen
constexpr float kMovingScale = 0.5f;  // of that scale, while the view moves and the processor draws
// Of the clouds' picture for a unit of the map, where the processor draws: clouds are soft.
constexpr double kDrawnPixels = 2;
// In pixels. A cloud that has drifted less is not worth drawing the window anew, least of all by the
// processor.
constexpr double kLeastDrift = 1, kLeastDrawnDrift = 6;

// By the zoom, from the closest to the farthest
const Curve kOpacity{{{0, 0.06f}, {0.25f, 0.21f}, {1, 0.28f}}};

// The seed follows from the map, so that all players in a room see the same sky.
QVector4D SeedOf(const Map& map) {
    Random numbers(uint32_t(map.SizeX) * 73856093u ^ uint32_t(map.SizeY) * 19349663u ^
                   uint32_t(map.turnCount) * 83492791u);
    QVector4D seed;
    for (int i = 0; i < 4; ++i) seed[i] = float(numbers.unitDouble()) * 100;
    return seed;
}

}  // namespace

QUrl CloudManager::shader() const {
    return QUrl::fromLocalFile(Assets::ContentFolder() + "/shaders/ProceduralCloudOverlay.frag.qsb");
}

void CloudManager::OnCreate() {
    const Map& map = *GameData::Instance().map;
    seed_ = SeedOf(map);
    map_ = HexLayout::MapArea(map.SizeX, map.SizeY);
}

void CloudManager::OnLateFrame() {
    const float bad = badWeather_.Follow(Turn::now().isBadWeather, kCloudsFadeSeconds);
    const CameraGO* camera = CameraGO::instance;
    const bool isShown =
        PlayerSettings::Instance().ShowClouds && camera && camera->orthographicSize <= kHighestWithClouds;
    bool hasChanged = std::exchange(isVisible_, isShown) != isShown;
    if (isShown) {
        const float frame = std::min(Clock::FrameTime(), WeatherFade::kLongestFrame);
        drift_ += double(frame * std::lerp(kClear.speed, kBad.speed, bad));
        CloudLook look = LookNow(bad);
        if (look.view != look_.view && !Device::HasGraphicsCard()) look.texture *= double(kMovingScale);
        const double pixel = look.view.height() / look.screen.height();
        hasChanged |=
            look.view != look_.view || look.texture != look_.texture || look.amount != look_.amount ||
            (beat_.IsDue() && double(look.drift - look_.drift) >=
                                  pixel * (Device::HasGraphicsCard() ? kLeastDrift : kLeastDrawnDrift));
        if (hasChanged) look_ = look;
    }
    if (hasChanged) Q_EMIT changed();
}

CloudLook CloudManager::LookNow(float badWeather) const {
    const CameraGO& camera = *CameraGO::instance;
    CloudLook look;
    look.screen = camera.PictureSize().toSize().expandedTo({1, 1});
    const double high = 2 * double(camera.orthographicSize);
    double scale = double(Device::IsHandheld() ? kHandheldScale : kDesktopScale);
    if (!Device::HasGraphicsCard()) scale = std::min(scale, kDrawnPixels * high / look.screen.height());
    look.texture = (QSizeF(look.screen) * scale).toSize().expandedTo({1, 1});
    const QSizeF size(high * look.screen.width() / look.screen.height(), high);
    look.view = QRectF(camera.position - QPointF(size.width(), size.height()) / 2, size);
    look.opacity = kOpacity.At((camera.orthographicSize - float(camera.minZoom)) /
                               float(std::max(1, camera.maxZoom - camera.minZoom)));
    look.amount = std::lerp(kClear.amount, kBad.amount, badWeather);
    look.coverage = std::lerp(kClear.coverage, kBad.coverage, badWeather);
    look.drift = float(drift_);
    look.fineDrift = float(drift_) * kFineSpeed;
    return look;
}
