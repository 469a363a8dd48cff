/*
 * Moves and zooms the map's camera by touch, mouse, keyboard and window edge, and lets other code
 * steer it through the MapCamera hooks. While no panel is open, OnFrame lets one input after
 * another change the position and then pulls it back onto the map; OnLateFrame holds it there
 * again. The zoom has two values, orthographicSize as shown and targetZoom_ as aimed at, and the
 * first glides towards the second. placeLeft_ keeps the player's own place while other code leads
 * the camera, until ComeBack returns to it or the player moves.
 */
#include "view/camera_go.h"

#include "board/board.h"
#include "core/display_utils.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "host/controls/control.h"
#include "host/device.h"
#include "host/host.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "ports/map_camera.h"
#include "ports/map_looks.h"
#include "ports/peers.h"
#include "ports/tutorial.h"
#include "view/starting_zoom.h"

#include <cmath>

static const InScene<CameraGO> kCameraGOInScene({Scene::Game, Scene::MapEditor},
                                                {.creation = Creation::Desk});

namespace {

constexpr float kFlashSeconds = 0.65f;
constexpr float kNotch = 0.115f;    // share of the view by which a notch zooms: 13 lead through all of it
constexpr float kNotchesByKey = 5;  // a second
constexpr float kArrived = 1e-4f;   // share of a view that nobody sees: a zoom ends there

// Small maps begin whole, large ones with a theatre of war in view.
const Curve kZoomOfWideMaps{{{0, 0.05f}, {0.1f, 0.6f}, {0.2f, 0.7f}, {1, 0.9f}}};
const Curve kZoomOfTallMaps{{{0, 0.05f}, {0.1f, 0.7f}, {0.2f, 0.8f}, {1, 0.9f}}};

// The clamp keeps a slow frame from overshooting: 0.1 seconds at speed 20 would be 2, and becomes
// 1.
float Share(float frameTime, float speed) {
    return std::clamp(frameTime * speed, 0.0f, 1.0f);
}

// Needs at least one touch, and looks at the first two at most.
QPointF MiddleOf(const std::vector<Touch>& touches) {
    return touches.size() == 1 ? touches[0].position : (touches[0].position + touches[1].position) / 2;
}

// Either movement or an attack must be left. A unit that has moved can go on only if it is a recon
// unit, but one that has not attacked still counts.
bool CanStillAct(const Unit& unit) {
    return unit.ActionPoints > 0 && unit.NumberOfTimesTheUnitMoved == 0 && !unit.IsMine &&
           !unit.IsArmourObstacle &&
           ((unit.CurrMP > 0 && (!unit.HasMoved || unit.IsRecon)) || !unit.HasAttacked) &&
           unit.AsleepState == AsleepStates::NONE && !unit.IsOnJourney() && unit.unitGO &&
           unit.unitGO->tileGO && !unit.unitGO->tileGO->isInFogOfWar();
}

bool IsInMapEditor() {
    return Scenes::Active() == Scene::MapEditor;
}

// The player draws on the map, which must not move then.
bool IsDrawing() {
    return !IsInMapEditor() && MapLooks::IsErasingOrDrawing();
}

}  // namespace

void CameraGO::OnCreate() {
    instance = this;
    oneFingerOnScreenStopwatch.Reset();
    timeElapsedAfterReleasedTwoFingersStopwatch.Restart();
    isZooming = false;
    Install(MapCamera::OrthographicSize, [this] { return orthographicSize; });
    Install(MapCamera::PlaceAt, [this](QPointF pixel) { return ScreenToWorldPoint(pixel); });
    Install(MapCamera::IsWithinFOV, [this](QPointF place) { return IsWithinFOV(place); });
    Install(MapCamera::GlideTo, [this](QPointF place, float seconds) {
        // MoveCameraToPosition clears placeLeft_, so it is saved before and put back after. During
        // a chain of glides the first place is kept, not the stops between.
        const QPointF left = placeLeft_.value_or(position);
        MoveCameraToPosition(place, seconds);
        placeLeft_ = left;
    });
    Install(MapCamera::MoveTowards, [this](QPointF place, float share) {
        if (!placeLeft_) placeLeft_ = position;
        const QPointF way = NearestView(place) - position;
        position += way * double(share);
        // Returns the distance still to go: from 100 away, a share of 0.25 moves 25 and returns
        // 75.
        return float(std::hypot(way.x(), way.y()) * (1 - share));
    });

    const Map& map = *GameData::Instance().map;
    limitPlus_ = QPointF(map.SizeX, map.SizeY) * 5.2;
    position = {map.SizeX * 2.0, map.SizeY * 2.5};
    // Both zoom values start equal, otherwise the first frames would glide.
    orthographicSize = targetZoom_ = StartingZoom(map, kZoomOfWideMaps, kZoomOfTallMaps, 5, 100);
    const QColor own(PlayerSettings::Instance().CameraBackgroundColor);
    if (own.isValid()) backgroundColor_ = own;
}

// A player who has missed too much of a room's battle gets its game anew. The camera then stays where it was,
// unless he leads another nation there.
struct ViewOfRoom {
    QPointF position;
    float zoom;
    QString nation;
};
// Kept outside the class, since it has to outlive one CameraGO and be read by the next.
static std::optional<ViewOfRoom> viewOfRoom;
static const auto kLeaveRoomsView = Scenes::onChanged.Add([](Scene, Scene to) {
    if (to != Scene::Game) viewOfRoom.reset();
});

void CameraGO::OnFirstFrame() {
    // Taking the view also empties the store, so it serves once at most.
    const auto view = std::exchange(viewOfRoom, {});
    const Player* const own = GameData::Instance().TryFindLocalPlayer();
    nation_ = own ? own->Name.text() : QString();
    const bool isResumed = GameData::Instance().opening == Opening::Resumed;
    if (!view || view->nation != nation_ || !isResumed || !Peers::IsRealtimeMultiplayer()) return;
    isWhereItWas = true;
    position = view->position;
    // Only a resumed game in a real-time room, led by the same nation, gets this far; otherwise
    // the start set in OnCreate stands.
    SetZoom(view->zoom);
}

void CameraGO::OnDestroy() {
    if (Peers::IsRealtimeMultiplayer()) viewOfRoom = {position, orthographicSize, nation_};
}

QSizeF CameraGO::PictureSize() const {
    return Screen::Size();
}

bool CameraGO::IsWithinFOV(QPointF worldPoint) const {
    const QPointF at = WorldToViewportPoint(worldPoint);
    return at.x() >= 0 && at.x() <= 1 && at.y() >= 0 && at.y() <= 1;
}

void CameraGO::MoveCameraToPosition(QPointF targetPosition, float seconds) {
    // An ordinary move leaves nothing to come back to. Callers that want a way back set placeLeft_
    // after this call.
    placeLeft_.reset();
    StartRoutine(CR_LerpFromTo(position, targetPosition, seconds));
}

void CameraGO::ComeBack() {
    const auto place = placeLeft_;
    if (!place) return;
    MoveCameraToPosition(*place);
    // Still the place to come back to: another nation's move may take the camera along before it arrives.
    placeLeft_ = place;
}

// A duration of zero skips the loop, and with it the division, and arrives at once. The last line
// makes the arrival exact whatever the length of the frames.
Routine CameraGO::CR_LerpFromTo(QPointF pos1, QPointF pos2, float duration) {
    for (float t = 0; t < duration; t += Clock::FrameTime()) {
        position = pos1 + (pos2 - pos1) * double(t / duration);
        co_await NextFrame();
    }
    position = pos2;
}

void CameraGO::OnFrame() {
    if (InputLock::isUIOpen()) {
        retablishCamPos_ = true;
        return;
    }
    // A drag begun before the panel opened is dropped, because its old anchor would make the map
    // jump.
    if (std::exchange(retablishCamPos_, false)) panning_ = false;
    WatchTouches();
    const QPointF before = position;
    // Each of these returns false to end the frame here, before mouse and keys can act on the same
    // fingers. OnLateFrame still keeps the camera on the map.
    if (!StartTouch() || !Pinch() || !PanByTouch()) return;
    CheckMouseInput();
    ProcessPCZoom();
    CheckKeyboardInput();
    const bool isAtIt = Host::HasFocus() && Input::IsMouseHere();
    if (isAtIt && PlayerSettings::Instance().MoveCameraWithMouseOnEdge) MoveCameraWithEdge();
    // Compared before KeepOnMap, so that a correction at the map's edge does not pass for a move
    // by the player.
    if (position != before) placeLeft_.reset();  // the player has moved the camera himself
    KeepOnMap();
    if (!IsInMapEditor() && Turn::now().currPlayer) UpdateUnitsBlink();
    // Set after the touches are handled, so PanByTouch sees the state of an earlier frame and can
    // tell that a finger was lifted.
    prevTwoFingers_ = Input::Touches().size() == 2;
    if (Input::WasPressed(KeyCode::F12)) Utils::MakeScreenshot();
    CountForTutorial();
}

void CameraGO::WatchTouches() {
    const size_t fingers = Input::Touches().size();
    isReset_ |= fingers == 0;
    if (fingers != 1) {
        oneFingerOnScreenStopwatch.Reset();
    } else if (!hasMeasuredOneFinger_) {
        oneFingerOnScreenStopwatch.Restart();
    }
    hasMeasuredOneFinger_ = fingers == 1;
    // Restarts as the second finger lands. PanByTouch ignores a single finger until 501
    // milliseconds have passed since then.
    if (fingers == 2 && !hasMeasuredTwoFingers_) timeElapsedAfterReleasedTwoFingersStopwatch.Restart();
    hasMeasuredTwoFingers_ = fingers == 2;
}

bool CameraGO::StartTouch() {
    const auto& touches = Input::Touches();
    const auto began = [&](size_t finger) {
        return touches.size() > finger && touches[finger].phase == Touch::Phase::Began;
    };
    if (!began(0) && !began(1)) return true;
    // This still holds the state of the last frame, as Pinch runs later: a finger that lands
    // during a pinch must not set a new anchor.
    if (isZooming) return false;
    // The place on the map that the fingers hold; PanByTouch moves the camera until it lies under
    // them again.
    if (touches.size() <= 2) touchStart_ = ScreenToWorldPoint(MiddleOf(touches));
    return true;
}

bool CameraGO::Pinch() {
    const auto& touches = Input::Touches();
    isZooming = isZooming && touches.size() == 2;
    if (touches.size() != 2) return true;
    if (Control::Focused() || Utils::IsPointerOverUIObject()) return false;
    isZooming = true;
    orthographicSize = std::clamp(orthographicSize - PinchMovement() * 0.05f, 5.0f, float(maxZoom));
    // Without this, ProcessPCZoom would glide back to the zoom from before the pinch.
    targetZoom_ = orthographicSize;
    return true;
}

bool CameraGO::PanByTouch() {
    const auto& touches = Input::Touches();
    if (!isReset_ || touches.empty() || touches.size() > 2) return true;
    if (Utils::IsPointerOverUIObject()) return false;
    const bool isOne = touches.size() == 1;
    if (isOne && timeElapsedAfterReleasedTwoFingersStopwatch.ElapsedMilliseconds() < 501) return false;
    if (isOne && Control::Focused()) return false;
    const QPointF under = ScreenToWorldPoint(MiddleOf(touches));
    // When one of two fingers is lifted, the middle jumps to the one that remains. A new anchor
    // there keeps the map from jumping too.
    if (prevTwoFingers_ && isOne) touchStart_ = under;
    if (IsDrawing()) return true;
    // Covers only a share of the way, which smooths the movement: a frame of 0.02 seconds covers
    // 0.4 of it.
    position += (touchStart_ - under) * double(Share(Clock::RealFrameTime(), 20));
    return true;
}

void CameraGO::CheckMouseInput() {
    if (Input::IsHeld(KeyCode::LeftControl)) return;
    const bool byLeft = PlayerSettings::Instance().MoveCameraWithLeftClick;
    if (byLeft && (Utils::IsPointerOverUIObject() || MapLooks::IsErasingOrDrawing())) {
        panning_ = false;
        return;
    }
    // Read here but used at the end, so that the movement of the releasing frame still counts.
    const bool wasReleased = Input::WasReleased(KeyCode::Mouse0) || Input::WasReleased(KeyCode::Mouse2);
    const QPointF under = ScreenToWorldPoint(Input::MousePosition());
    if (!panning_) {
        if (!Input::IsHeld(byLeft ? KeyCode::Mouse0 : KeyCode::Mouse2)) return;
        mouseClickPos_ = under;
        panning_ = true;
    }
    // The grabbed place is brought back under the pointer. If 10 was grabbed and 12 lies there
    // now, the camera moves by -2 and 10 is there again. The anchor therefore stays the same for
    // the whole drag.
    position -= under - mouseClickPos_;
    if (wasReleased) panning_ = false;
}

void CameraGO::ProcessPCZoom() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isTurning = Input::ScrollTurn() != 0 || Input::IsHeld(settings.ZoomOutCamera) ||
                           Input::IsHeld(settings.ZoomInCamera);
    // Finding what lies under the pointer is half of a frame's work: only a zoom needs it.
    if (!isTurning && orthographicSize == targetZoom_) return;
    // While the time scale is zero, the zoom works even with the pointer over a panel.
    const bool isOnMap = !Utils::IsPointerOverUIObject() || Clock::TimeScale() == 0;
    if (isOnMap && !Input::IsHeld(KeyCode::LeftControl)) {
        const float byKey = kNotchesByKey * Clock::RealFrameTime();
        const float notches = Input::IsHeld(settings.ZoomOutCamera)  ? -byKey
                              : Input::IsHeld(settings.ZoomInCamera) ? byKey
                              : settings.InvertedMouseSroll          ? -Input::ScrollTurn()
                                                                     : Input::ScrollTurn();
        // The exponential makes each notch change the view by the same ratio, so a notch in and
        // one out cancel unless a limit intervenes. At a ZoomFactor of 1, one notch in takes 30 to
        // about 26.7.
        const float zoomed = targetZoom_ * std::exp(-notches * kNotch * settings.ZoomFactor);
        targetZoom_ = std::clamp(zoomed, float(minZoom), float(maxZoom));
    }
    // Must be measured before orthographicSize changes; the difference after the change is what
    // the camera has to move.
    const QPointF under = ScreenToWorldPoint(Input::MousePosition());
    const float way = targetZoom_ - orthographicSize;
    const bool isThere = std::abs(way) < kArrived * targetZoom_;
    // Landing exactly on the target is what lets the early return above compare with == and skip
    // the work in later frames.
    orthographicSize =
        isThere ? targetZoom_ : orthographicSize + way * Share(Clock::RealFrameTime(), zoomLerpSpeed);
    // The place under the pointer stays there, until the picture has come to rest.
    if (isOnMap && settings.MoveCameraToMousePosWhenZooming) {
        position += under - ScreenToWorldPoint(Input::MousePosition());
    }
}

void CameraGO::CheckKeyboardInput() {
    if (Input::IsHeld(KeyCode::LeftControl)) return;
    const PlayerSettings& settings = PlayerSettings::Instance();
    const std::pair<KeyCode, QPointF> keys[] = {{settings.MoveCameraUp, {0, 1}},
                                                {settings.MoveCameraDown, {0, -1}},
                                                {settings.MoveCameraRight, {1, 0}},
                                                {settings.MoveCameraLeft, {-1, 0}}};
    // The step grows with the view, so the picture passes at the same pace at every zoom. Opposite
    // keys cancel out.
    const float step = orthographicSize * camSpeedMultiplier * Clock::RealFrameTime();
    for (const auto& [key, direction] : keys) {
        if (Input::IsHeld(key)) position += direction * double(step);
    }
}

void CameraGO::MoveCameraWithEdge() {
    const QRectF safe = Screen::SafeArea();
    const auto share = [](double at, double from, double size) {
        return std::clamp((at - from) / size, 0.0, 1.0);
    };
    const QPointF mouse = Input::MousePosition();
    const double x = share(mouse.x(), safe.x(), safe.width()), y = share(mouse.y(), safe.y(), safe.height());
    const double step = double(orthographicSize * camSpeedMultiplier * Clock::FrameTime());
    // Only the outermost half percent on each side counts, 9.6 pixels of a width of 1920. A
    // pointer outside the safe area is clamped to its edge and counts as well.
    const auto direction = [](double at) { return at >= 0.995 ? 1 : at <= 0.005 ? -1 : 0; };
    position += QPointF(direction(x), direction(y)) * step;
}

void CameraGO::KeepOnMap() {
    position = {std::clamp(position.x(), 0.0, limitPlus_.x()), std::clamp(position.y(), 0.0, limitPlus_.y())};
    position = NearestView(position);
}

// `limitPlus_` reaches to the corners of the map, where most of the picture would be empty. Some of the table
// beyond the map's edge stays in view, so that no panel covers the outermost hexes.
QPointF CameraGO::NearestView(QPointF place, double onMap) const {
    const Map& map = *GameData::Instance().map;
    const QRectF area = HexLayout::MapArea(map.SizeX, map.SizeY);
    // Half the picture's size on the map, scaled by onMap. The camera's position cancels out, so
    // any place can be tested without moving there. A smaller onMap lets more of the table show.
    const QPointF inside =
        (ScreenToWorldPoint({PictureSize().width(), PictureSize().height()}) - position) * onMap;
    const auto hold = [](double at, double from, double to, double margin) {
        // With an area from 0 to 200 and a margin of 50, a place at 10 is held at 50. A margin of
        // 120 does not fit twice, so the view is centred at 100.
        return to - from < 2 * margin ? (from + to) / 2 : std::clamp(at, from + margin, to - margin);
    };
    return {hold(place.x(), area.left(), area.right(), std::abs(inside.x())),
            hold(place.y(), area.top(), area.bottom(), std::abs(inside.y()))};
}

void CameraGO::OnLateFrame() {
    position = NearestView(position);  // the window may have changed, or other code moved the camera
    Camera::OnLateFrame();
}

void CameraGO::UpdateUnitsBlink() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    if (Turn::now().currPlayer->IsComputer) StopUnitsBlink();
    // Units blink only when the view is wide enough, from 30 up, unless the player wants it at
    // every zoom.
    if (!settings.BlinkInactiveUnits || (orthographicSize < 30 && !settings.UnitsAlwaysBlink)) {
        StopUnitsBlink();
    } else if (!blink_.IsRunning()) {
        blink_ = StartRoutine(CR_StartUnitsBlink());
    }
    if (Board::instance) Board::instance->UpdateCountryNamesOpacity();
}

Routine CameraGO::CR_StartUnitsBlink() {
    const Player* player = Turn::now().currPlayer;
    // UpdateUnitsBlink may start this during a computer's turn too; it then ends before it has
    // painted anything.
    if (!PlayerSettings::Instance().BlinkInactiveUnits || player->IsComputer) co_return;
    if (Peers::IsRealtimeMultiplayer() && !player->IsLocalClientPlayer()) co_return;
    // Fades out and in by turns, 0.65 seconds each way, until it is stopped or no player has the
    // turn.
    for (bool isGoing = true;; isGoing = !isGoing) {
        for (float t = 0; t < kFlashSeconds; t += Clock::RealFrameTime()) {
            const float share = std::clamp(t / kFlashSeconds, 0.0f, 1.0f);
            const QColor color = QColor::fromRgbF(1, 1, 1, isGoing ? 1 - share : share);
            if (!Turn::now().currPlayer) co_return;
            // The player is looked up anew in each frame, as the turn may pass while this waits. A
            // unit that can no longer act is not painted further.
            for (const std::shared_ptr<Unit>& unit : Turn::now().currPlayer->ListOfUnits) {
                if (CanStillAct(*unit)) unit->unitGO->color = color;
            }
            co_await NextFrame();
        }
    }
}

void CameraGO::StopUnitsBlink() {
    if (!blink_.IsRunning()) return;
    blink_.Stop();
    // The routine leaves its units in the colour of its last step, perhaps half faded, so the
    // counters are updated after it has stopped.
    for (const std::shared_ptr<Unit>& unit : Turn::now().currPlayer->ListOfUnits) {
        if (unit->unitGO) unit->unitGO->UpdateCounter();
    }
}

// The tutorial's lesson on the camera ends when the player has zoomed by a quarter and gone half a screen
// away.
void CameraGO::CountForTutorial() {
    // Starting from the present values makes the first change zero and avoids a division by zero.
    if (prevZoomValue_ == 0) {  // the first picture
        prevZoomValue_ = orthographicSize;
        prevCamPos_ = position;
    }
    if (!Tutorial::IsWaitingFor(TutorialActions::CAMERA_ZOOM)) {
        // Changes are added up as ratios, in either direction: from 50 to 45 adds 0.1. Outside the
        // lesson the sum stays at zero.
        totalZoom_ = 0;
    } else if ((totalZoom_ += std::abs(orthographicSize / prevZoomValue_ - 1)) > 0.25f) {
        Tutorial::PerformAction(TutorialActions::CAMERA_ZOOM);
    }
    // Updated outside the lesson as well, so that earlier zooming is not counted when it begins.
    prevZoomValue_ = orthographicSize;
    if (!Tutorial::IsWaitingFor(TutorialActions::CAMERA_MOVE)) {
        totalDistanceMoved_ = 0;
    } else {
        const QPointF step = position - prevCamPos_;
        // Distance is measured in halves of the view's height, so the lesson asks for the same
        // movement on the screen at every zoom.
        totalDistanceMoved_ += float(std::hypot(step.x(), step.y())) / orthographicSize;
        if (totalDistanceMoved_ > 1) Tutorial::PerformAction(TutorialActions::CAMERA_MOVE);
    }
    prevCamPos_ = position;
}
