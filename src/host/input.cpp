#include "host/input.h"

#include "host/controls/text_field.h"
#include "host/device.h"
#include "host/frame_steps.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

constexpr double kMovementStep = 20;  // pixels
constexpr double kTapReach = 12;      // pixels by which a finger trembles, on a usual screen

struct KeyEvent {
    KeyCode key;
    bool isDown;
    QPointF mouse;           // where the pointer was then
    bool isWritten = false;  // into a text field
};
struct TouchEvent {
    int id;
    bool isEnd;
    QPointF position;
    double at;
};

struct InputState {
    std::vector<KeyCode> held, pressed, released;
    std::vector<KeyCode> written;  // pressed keys that wrote into a text field
    std::vector<Touch> touches;
    QPointF mouse, mouseMovement;
    bool isMouseHere = false;
    float scroll = 0;
    int pointingTouch = -1;  // the finger that acts as the mouse

    // Events since the last frame.
    std::vector<KeyEvent> keyEvents;
    std::vector<TouchEvent> touchEvents;
    QPointF newMouse;
    std::optional<QPointF> clickedAt;  // where a mouse button changed in this frame
    float newScroll = 0;
} input;

bool Contains(const std::vector<KeyCode>& keys, KeyCode key) {
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

bool IsMouseButton(KeyCode key) {
    return key == KeyCode::Mouse0 || key == KeyCode::Mouse1 || key == KeyCode::Mouse2;
}

// Keys that give others a meaning.
bool IsModifier(KeyCode key) {
    return (key >= KeyCode::RightShift && key <= KeyCode::LeftMeta) || key == KeyCode::AltGr;
}

// Keys that lead out of a text, and those that write nothing, stay the game's while the player types.
bool IsWritten(KeyCode key) {
    const bool isOfNoText = key == KeyCode::Escape || key == KeyCode::Return || key >= KeyCode::Mouse0 ||
                            (key >= KeyCode::F1 && key <= KeyCode::F15);
    return !isOfNoText && TextField::IsTyping();
}

// Windows reports AltGr, which writes letters, as Control and AltGr.
bool IsCommandKeyHeld() {
    constexpr KeyCode kKeys[] = {KeyCode::LeftControl, KeyCode::RightControl, KeyCode::LeftMeta,
                                 KeyCode::RightMeta};
    return !Contains(input.held, KeyCode::AltGr) &&
           std::ranges::any_of(kKeys, [](KeyCode key) { return Contains(input.held, key); });
}

// The Z of Ctrl + Z, say. Only letters: a player who holds Ctrl to set waypoints picks the next unit with a
// sign or a digit.
bool IsPartOfCommand(KeyCode key) {
    return key >= KeyCode::A && key <= KeyCode::Z && IsCommandKeyHeld();
}

// A key changes once a frame, so that a quick tap is seen as pressed, held and released; its further changes
// wait. Each press is seen with the modifiers that were held then: Ctrl + A and a quick S is no Ctrl + S. A
// click counts where it was made, though the pointer may be elsewhere when a slow frame ends.
void ReadKeys() {
    input.pressed.clear();
    input.released.clear();
    input.written.clear();
    input.clickedAt.reset();
    std::vector<KeyEvent> later;
    bool waitsForModifier = false;
    for (const KeyEvent& event : input.keyEvents) {
        const bool hasChanged = Contains(input.pressed, event.key) || Contains(input.released, event.key);
        const bool isLate = IsModifier(event.key) && !input.pressed.empty();
        if (waitsForModifier || hasChanged || isLate) {
            waitsForModifier |= IsModifier(event.key);
            later.push_back(event);
        } else if (event.isDown != Contains(input.held, event.key)) {
            (event.isDown ? input.pressed : input.released).push_back(event.key);
            if (event.isWritten) input.written.push_back(event.key);
            if (event.isDown && (!event.isWritten || IsModifier(event.key))) input.held.push_back(event.key);
            if (!event.isDown) std::erase(input.held, event.key);
            if (IsMouseButton(event.key)) input.clickedAt = event.mouse;
        }
    }
    input.keyEvents = std::move(later);
}

void ReadTouches() {
    std::erase_if(input.touches, [](const Touch& touch) { return touch.phase == Touch::Phase::Ended; });
    for (Touch& touch : input.touches) {
        touch.phase = Touch::Phase::Stationary;
        touch.movement = {};
    }
    std::vector<TouchEvent> later;
    for (const TouchEvent& event : input.touchEvents) {
        const auto found = std::find_if(input.touches.begin(), input.touches.end(),
                                        [&](const Touch& touch) { return touch.id == event.id; });
        if (found == input.touches.end()) {
            if (event.isEnd) continue;
            input.touches.push_back({.id = event.id,
                                     .position = event.position,
                                     .start = event.position,
                                     .began = event.at,
                                     .heard = event.at});
        } else if (event.isEnd) {
            if (found->phase == Touch::Phase::Began) {
                later.push_back(event);  // the finger is seen for one frame at least
            } else {
                found->phase = Touch::Phase::Ended;
                found->heard = event.at;
            }
        } else if (found->phase == Touch::Phase::Ended) {
            later.push_back(event);
        } else {
            found->movement += event.position - found->position;
            found->position = event.position;
            if (found->phase == Touch::Phase::Stationary) found->phase = Touch::Phase::Moved;
        }
    }
    input.touchEvents = std::move(later);
}

void TellTaps() {
    const auto isDown = [](const Touch& touch) { return touch.phase != Touch::Phase::Ended; };
    const bool isAlone = std::ranges::count_if(input.touches, isDown) < 2;
    for (Touch& touch : input.touches) {
        const double way = (touch.position - touch.start).manhattanLength();
        touch.isTap &= isAlone && way <= kTapReach * double(Screen::PixelRatio());
    }
}

void PointWithFirstFinger() {
    if (input.touches.empty()) return;
    const Touch& first = input.touches.front();
    if (first.phase == Touch::Phase::Began && input.pointingTouch < 0) {
        input.pointingTouch = first.id;
        input.newMouse = first.position;
        Input::Press(KeyCode::Mouse0);
    }
    if (first.id != input.pointingTouch) return;
    input.newMouse = first.position;
    if (first.phase != Touch::Phase::Ended) return;
    input.pointingTouch = -1;
    Input::Release(KeyCode::Mouse0);
}

}  // namespace

int Touch::HeldMilliseconds() const {
    return int(std::lround((heard - began) * 1000));
}

namespace Input {

bool IsHeld(KeyCode key) {
    return Contains(input.held, key);
}
bool WasPressed(KeyCode key) {
    return Contains(input.pressed, key) && !Contains(input.written, key) && !IsPartOfCommand(key);
}
bool WasReleased(KeyCode key) {
    return Contains(input.released, key);
}
bool WasEnterPressed() {
    return WasPressed(KeyCode::Return) || WasPressed(KeyCode::KeypadEnter);
}
bool WasCommanded(KeyCode key) {
    return Contains(input.pressed, key) && IsCommandKeyHeld();
}
const std::vector<KeyCode>& HeldKeys() {
    return input.held;
}

QPointF MousePosition() {
    return input.mouse;
}
QPointF MouseMovement() {
    return input.mouseMovement;
}
bool IsMouseHere() {
    return input.isMouseHere;
}
float ScrollTurn() {
    return input.scroll;
}
const std::vector<Touch>& Touches() {
    return input.touches;
}

void Press(KeyCode key) {
    input.keyEvents.push_back({key, true, input.newMouse, IsWritten(key)});
}
void Release(KeyCode key) {
    input.keyEvents.push_back({key, false, input.newMouse});
}
void MoveMouse(QPointF position) {
    input.newMouse = position;
    input.isMouseHere = true;
}
void LoseMouse() {
    input.isMouseHere = false;
}
void Scroll(float notches) {
    input.newScroll += notches;
}
void MoveTouch(int id, QPointF position, double at) {
    input.touchEvents.push_back({id, false, position, at});
}
void EndTouch(int id, double at) {
    input.touchEvents.push_back({id, true, {}, at});
}
void ReleaseAll() {
    for (const KeyCode key : input.held) Release(key);
    for (const Touch& touch : input.touches) EndTouch(touch.id, touch.heard);
    // Also the keys and fingers that went down since the last frame.
    for (const KeyEvent& event : std::vector(input.keyEvents)) Release(event.key);
    for (const TouchEvent& event : std::vector(input.touchEvents)) EndTouch(event.id, event.at);
}

}  // namespace Input

void FrameSteps::ReadInput() {
    ReadTouches();
    TellTaps();
    PointWithFirstFinger();
    ReadKeys();
    const QPointF mouse = input.clickedAt.value_or(input.newMouse);
    input.mouseMovement = (mouse - input.mouse) / kMovementStep;
    input.mouse = mouse;
    input.scroll = std::exchange(input.newScroll, 0.0f);
}
void FrameSteps::ResetInput() {
    input = InputState();
}
