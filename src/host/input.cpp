#include "host/input.h"

#include "host/frame_steps.h"

#include <algorithm>
#include <optional>

namespace {

constexpr double kMovementStep = 20;  // pixels

struct KeyEvent {
    KeyCode key;
    bool isDown;
    QPointF mouse;  // where it was then
};
struct TouchEvent {
    int id;
    bool isEnd;
    QPointF position;
};

struct State {
    std::vector<KeyCode> held, pressed, released;
    std::vector<Touch> touches;
    QPointF mouse, mouseMovement;
    float scroll = 0;
    int pointingTouch = -1;  // the finger that acts as the mouse

    // What came since the last frame.
    std::vector<KeyEvent> keyEvents;
    std::vector<TouchEvent> touchEvents;
    QPointF newMouse;
    std::optional<QPointF> clickedAt;  // in this frame
    float newScroll = 0;
} now;

bool Contains(const std::vector<KeyCode>& keys, KeyCode key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

bool IsMouseButton(KeyCode key) {
    return key == KeyCode::Mouse0 || key == KeyCode::Mouse1 || key == KeyCode::Mouse2;
}

// A key changes once a frame, so that a quick tap is seen as pressed, held and released. What is too much
// waits. A click counts where it was made, though the hand may be elsewhere when a slow frame ends.
void ReadKeys() {
    now.pressed.clear();
    now.released.clear();
    now.clickedAt.reset();
    std::vector<KeyEvent> later;
    for (const KeyEvent& event : now.keyEvents) {
        if (Contains(now.pressed, event.key) || Contains(now.released, event.key)) {
            later.push_back(event);
        } else if (event.isDown != Contains(now.held, event.key)) {
            (event.isDown ? now.pressed : now.released).push_back(event.key);
            if (event.isDown) now.held.push_back(event.key);
            if (!event.isDown) std::erase(now.held, event.key);
            if (IsMouseButton(event.key)) now.clickedAt = event.mouse;
        }
    }
    now.keyEvents = std::move(later);
}

void ReadTouches() {
    std::erase_if(now.touches, [](const Touch& touch) { return touch.phase == Touch::Phase::Ended; });
    for (Touch& touch : now.touches) {
        touch.phase = Touch::Phase::Stationary;
        touch.movement = {};
    }
    std::vector<TouchEvent> later;
    for (const TouchEvent& event : now.touchEvents) {
        const auto found = std::find_if(now.touches.begin(), now.touches.end(),
                                        [&](const Touch& touch) { return touch.id == event.id; });
        if (found == now.touches.end()) {
            if (!event.isEnd) now.touches.push_back({event.id, Touch::Phase::Began, event.position, {}});
        } else if (event.isEnd) {
            if (found->phase == Touch::Phase::Began)
                later.push_back(event);  // seen for one frame at least
            else
                found->phase = Touch::Phase::Ended;
        } else if (found->phase == Touch::Phase::Ended) {
            later.push_back(event);
        } else {
            found->movement += event.position - found->position;
            found->position = event.position;
            if (found->phase == Touch::Phase::Stationary) found->phase = Touch::Phase::Moved;
        }
    }
    now.touchEvents = std::move(later);
}

void PointWithFirstFinger() {
    if (now.touches.empty()) return;
    const Touch& first = now.touches.front();
    if (first.phase == Touch::Phase::Began && now.pointingTouch < 0) {
        now.pointingTouch = first.id;
        now.newMouse = first.position;
        Input::Press(KeyCode::Mouse0);
    }
    if (first.id != now.pointingTouch) return;
    now.newMouse = first.position;
    if (first.phase != Touch::Phase::Ended) return;
    now.pointingTouch = -1;
    Input::Release(KeyCode::Mouse0);
}

}  // namespace

namespace Input {

bool IsHeld(KeyCode key) {
    return Contains(now.held, key);
}
bool WasPressed(KeyCode key) {
    return Contains(now.pressed, key);
}
bool WasReleased(KeyCode key) {
    return Contains(now.released, key);
}
const std::vector<KeyCode>& HeldKeys() {
    return now.held;
}

QPointF MousePosition() {
    return now.mouse;
}
QPointF MouseMovement() {
    return now.mouseMovement;
}
float ScrollTurn() {
    return now.scroll;
}
const std::vector<Touch>& Touches() {
    return now.touches;
}

void Press(KeyCode key) {
    now.keyEvents.push_back({key, true, now.newMouse});
}
void Release(KeyCode key) {
    now.keyEvents.push_back({key, false, now.newMouse});
}
void MoveMouse(QPointF position) {
    now.newMouse = position;
}
void Scroll(float notches) {
    now.newScroll += notches;
}
void MoveTouch(int id, QPointF position) {
    now.touchEvents.push_back({id, false, position});
}
void EndTouch(int id) {
    now.touchEvents.push_back({id, true, {}});
}
void ReleaseAll() {
    for (const KeyCode key : now.held) Release(key);
    for (const Touch& touch : now.touches) EndTouch(touch.id);
    // What went down since the last frame as well.
    for (const KeyEvent& event : std::vector(now.keyEvents)) Release(event.key);
    for (const TouchEvent& event : std::vector(now.touchEvents)) EndTouch(event.id);
}

}  // namespace Input

void FrameSteps::ReadInput() {
    ReadTouches();
    PointWithFirstFinger();
    ReadKeys();
    const QPointF mouse = now.clickedAt.value_or(now.newMouse);
    now.mouseMovement = (mouse - now.mouse) / kMovementStep;
    now.mouse = mouse;
    now.scroll = std::exchange(now.newScroll, 0.0f);
}
void FrameSteps::ResetInput() {
    now = State();
}
