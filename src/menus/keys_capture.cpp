/*
 * Waits, frame by frame, for a newly pressed key and stores it for an action. The static state
 * tells the rest of the program that keys are spoken for.
 */
#include "menus/keys_capture.h"

#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/input.h"

namespace {

const KeyCapture* listening = nullptr;
uint64_t lastFrame = 0;

}  // namespace

void KeyCapture::Begin(const QString& action) {
    action_ = action;
    isNew_ = true;
    listening = this;
}

bool KeyCapture::Step() {
    if (action_.isEmpty()) return false;
    if (std::exchange(isNew_, false)) held_ = Input::HeldKeys();
    // A key held since the beginning counts once it has been released and pressed again.
    std::erase_if(held_, [](KeyCode key) { return !Input::IsHeld(key); });
    auto pressed = Input::HeldKeys();
    std::erase_if(pressed,
                  [&](KeyCode key) { return std::find(held_.begin(), held_.end(), key) != held_.end(); });
    if (pressed.empty()) return false;
    // Of several keys pressed in the same frame, the lowest code wins.
    const KeyCode key = *std::min_element(pressed.begin(), pressed.end());
    PlayerSettings::Instance().SetKey(action_, key == KeyCode::Escape ? KeyCode::None : key);
    Cancel();
    return true;
}

void KeyCapture::Cancel() {
    // An idle capture, even when destroyed, must not end the listening of another.
    if (action_.isEmpty()) return;
    action_.clear();
    listening = nullptr;
    lastFrame = Clock::FrameNumber();
}

bool KeyCapture::IsListening() {
    return listening || (lastFrame && lastFrame == Clock::FrameNumber());
}
