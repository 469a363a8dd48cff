/*
 * Runs the minimap's camera: it starts with the whole map in view, then each frame turns touches,
 * wheel and mouse into a new size or position. Input counts only while the pointer is over the
 * minimap, as the screen reports through the pointer methods. A press starts a drag and notes the
 * time, and the release decides by that time whether it was a tap.
 */
#include "view/new_minimap.h"

#include "core/persistence/game_data.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/input.h"
#include "host/scenes.h"
#include "view/camera_go.h"
#include "view/starting_zoom.h"

static const InScene<NewMinimap> kNewMinimapInScene({Scene::Game}, {.creation = Creation::OnTheMap});

namespace {

constexpr double kTapSeconds = 0.25;

}  // namespace

void NewMinimap::OnCreate() {
    const Map& map = *GameData::Instance().map;
    const QRectF area = HexLayout::MapArea(map.SizeX, map.SizeY);
    position = area.center();
    shape_ = area.width() / area.height();
    orthographicSize = wholeMap_ = float(area.height() / 2);
}

// Takes the north-west and south-east corners of the main view. Heights in the viewport count from
// below, so 1 - y turns them to count from above. Without a main camera the rectangle is empty.
QRectF NewMinimap::rectangle() const {
    const CameraGO* main = CameraGO::instance;
    if (!main) return {};
    const double height = double(main->orthographicSize) * 2;
    const double width = height * main->PictureSize().width() / main->PictureSize().height();
    const QPointF from = WorldToViewportPoint(main->position + QPointF(-width, height) / 2);
    const QPointF to = WorldToViewportPoint(main->position + QPointF(width, -height) / 2);
    return {QPointF(from.x(), 1 - from.y()), QPointF(to.x(), 1 - to.y())};
}

void NewMinimap::OnFrame() {
    if (!isMouseOverMiniMap_) return;
    const auto& touches = Input::Touches();
    if (touches.size() == 2) {
        Pinch();
    } else if (touches.size() == 1) {
        DragByFinger();
    } else {
        ZoomAndDragByMouse();
    }
}

void NewMinimap::Pinch() {
    const float speed = orthographicSize > 40 ? 0.1f : 0.05f;
    // Spreading by 20 at size 60 gives 60 - 20 * 0.1 = 58.
    orthographicSize =
        std::clamp(orthographicSize - PinchMovement() * speed, 5.0f, std::max(300.0f, wholeMap_));
}

void NewMinimap::DragByFinger() {
    const Touch& touch = Input::Touches().front();
    if (touch.phase != Touch::Phase::Moved && touch.phase != Touch::Phase::Stationary) return;
    position -= touch.movement * (orthographicSize > 40 ? 0.25 : 0.05);
}

void NewMinimap::ZoomAndDragByMouse() {
    if (const float turn = Input::ScrollTurn(); turn != 0) {
        const float speed = orthographicSize > 45 ? 15 : 5;
        // The wheel stops at 15, while fingers reach 5.
        orthographicSize = std::clamp(orthographicSize - turn * speed, 15.0f, std::max(500.0f, wholeMap_));
    }
    // dragging_ outlasts leaving the minimap, and only a release ends it.
    if (!dragging_) return;
    const double speed = orthographicSize > 40 ? 10 : orthographicSize > 20 ? 5 : 2;
    position -= Input::MouseMovement() * speed;
}

void NewMinimap::PointerPresses() {
    dragging_ = isMouseOverMiniMap_;
    clickDownTime_ = Clock::RealTime();
}

void NewMinimap::PointerReleases(double x, double y) {
    dragging_ = false;
    // Time alone decides: a short press that moved is still a tap.
    if (Clock::RealTime() - clickDownTime_ >= kTapSeconds || !CameraGO::instance) return;
    const QPointF pixel(x * pictureSize_.width(), y * pictureSize_.height());
    CameraGO::instance->MoveCameraToPosition(ScreenToWorldPoint(pixel));
}
