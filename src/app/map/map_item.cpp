#include "app/map/map_item.h"

#include "app/fonts.h"
#include "app/map/map_textures.h"
#include "board/board.h"
#include "host/clock.h"
#include "host/device.h"
#include "host/input.h"
#include "view/downfall.h"

#include <QQuickWindow>

namespace {

// Where the processor draws, a moving land has fewer pixels: this share of their width and height.
constexpr double kCoarse = 0.5;
constexpr double kRest = 0.15;  // seconds until the land of a map that stands still is fine again
// Hexes that an author paints at once: for so many much of the land is drawn anew.
constexpr int kBroadStroke = 12;
constexpr double kMinimapPause = 0.3;
constexpr double kLively = 0.1;  // seconds in which a change may be followed by others
constexpr int kGlances = 2;      // frames after a change at rest in which the map looks whether others follow
// Meshes up to this size may be drawn straight into the window, which keeps its buffers for them.
constexpr size_t kFewBytes = 300 << 10;

}  // namespace

MapItem::MapItem(QQuickItem* parent) : QQuickItem(parent) {
    setClip(true);
}

void MapItem::SetCamera(Camera* camera) {
    if (camera_) camera_->disconnect(this);
    camera_ = camera;
    if (!camera) return;
    connect(camera, &Camera::frameDone, this, &MapItem::Follow);
    Follow();
}

void MapItem::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    for (QQuickItem* part : std::initializer_list<QQuickItem*>{&ground_, &above_, &land_, &political_,
                                                               &lying_, &haze_, &standing_})
        part->setSize(now.size());
}

void MapItem::Follow() {
    if (board_.get() != Board::instance) {
        board_ = Board::instance;
        land_.Show(board_);
        politicalRevision_ = 0;
        livelyUntil_ = Clock::RealTime() + kLively;
        for (SceneItem* part : {&political_, &lying_, &haze_, &standing_}) part->Show({});
    }
    if (!board_ || !window() || width() <= 0 || height() <= 0) return;
    const MapView view{camera_->position, 2 * double(camera_->orthographicSize), size()};
    const bool hasMoved = std::exchange(view_, view) != view;
    const double now = Clock::RealTime();
    // The length of a frame counts too: a slow machine would take each for a rest, and draw the fine land for
    // ever.
    const double rest = kRest + double(Clock::RealFrameTime());
    if (hasMoved) {
        isMoving_ = now - movedAt_ < rest;  // a single leap is no movement
        movedAt_ = now;
    }
    isMoving_ &= now - movedAt_ < rest;
    const QSizeF pixels = mapRectToScene(boundingRect()).size() * window()->effectiveDevicePixelRatio();
    const bool hasCard = Device::HasGraphicsCard();
    const bool isCoarse = (IsPaintedBroadly() || isMoving_) && !hasCard;
    ground_.SetPixels((pixels * (isCoarse ? kCoarse : 1)).toSize());
    if (std::exchange(isCoarse_, isCoarse) != isCoarse) Q_EMIT isCoarseChanged();
    // The processor draws a few counters sooner than a picture as large as the window.
    above_.SetPixels(hasCard || standing_.Bytes() > kFewBytes ? pixels.toSize() : QSize());
    if (hasMoved || IsLookDue()) Look(view);
}

// From the first hexes of a broad stroke in the editor until the author's hand rests; a single press is no
// stroke.
bool MapItem::IsPaintedBroadly() {
    const double now = Clock::RealTime();
    const bool isBroad = land_.TakePainted() >= kBroadStroke;
    const bool isDrawing = Input::IsHeld(KeyCode::Mouse0) && !Input::MouseMovement().isNull();
    if (isDrawing && (isBroad || now < paintedUntil_)) paintedUntil_ = now + kRest;
    return now < paintedUntil_ && !isMinimap_;
}

// While the player rests, changes wait for the next beat of the weather, so that one picture of the window
// shows both.
bool MapItem::IsLookDue() {
    const double now = Clock::RealTime();
    const bool isBeat = beat_.IsDue();
    if (isMinimap_) return isBeat && now >= lookDue_;
    const bool isPlayerActive =
        !Input::MouseMovement().isNull() || !Input::HeldKeys().empty() || !Input::Touches().empty();
    if (isPlayerActive) livelyUntil_ = now + kLively;
    isLively_ = now < livelyUntil_ || glances_ > 0;
    if (glances_ > 0) --glances_;
    return isBeat || isLively_;
}

void MapItem::Look(const MapView& view) {
    const double ratio = window()->effectiveDevicePixelRatio();
    // Texts grow with windows higher than 1000 pixels. The minimap has none.
    const double texts = isMinimap_ ? 0 : std::max(1.0, height() * ratio / 1000);
    if (isMinimap_) lookDue_ = Clock::RealTime() + kMinimapPause;
    scene_.SetFont(Fonts::instance().text(34, QFont::DemiBold, Fonts::instance().language()));
    std::vector<QRectF> panels;
    for (const QVariant& panel : panels_) panels.push_back(view.ToMap(panel.toRectF()));
    scene_.Draw(*board_, {view.Area(), height() / view.height * ratio, texts, panels});
    const int political = board_->isPoliticalMapShown() ? board_->politicalRevision() : 0;
    if (std::exchange(politicalRevision_, political) != political) {
        const SceneBatch hexes{kWhiteSheet, political ? BuildPoliticalMap(*board_) : MapMesh()};
        political_.Show({&hexes, size_t(political ? 1 : 0)});
    }
    const SceneBatch haze{kWhiteSheet, isMinimap_ ? MapMesh() : Downfall::DrawHaze(view.Area())};
    bool hasChanged = haze_.Show({&haze, size_t(haze.mesh.empty() ? 0 : 1)});
    hasChanged |= lying_.Show(scene_.lying());
    hasChanged |= standing_.Show(scene_.standing());
    hasChanged |= land_.Follow(view);
    // A counter that blinks changes once, a unit that walks goes on.
    if (hasChanged && isLively_)
        livelyUntil_ = Clock::RealTime() + kLively;
    else if (hasChanged)
        glances_ = kGlances;
    for (SceneItem* part : {&political_, &lying_, &haze_, &standing_}) part->Follow(view);
}
