/*
 * Drives the game one frame at a time and keeps the flags for focus and quitting. Frame moves the
 * clock, then runs the steps in a fixed order; RunFor and RunUntil call it in a loop with times of
 * their own. Quit only leaves a wish, which Frame carries out after the late steps.
 */
#include "host/host.h"

#include "host/clock.h"
#include "host/frame_steps.h"

#include <cmath>

namespace {

constexpr double kOrdinaryFrame = 1.0 / 60;

bool isInFrame = false;
bool hasFocus = true;
bool wantsToQuit = false;
bool hasQuit = false;

}  // namespace

namespace Host {

void Frame(double realSeconds) {
    // A component that takes a picture of the window, or waits for a dialog, lets the window draw: no frame
    // within a frame.
    if (hasQuit || std::exchange(isInFrame, true)) return;
    Clock::Advance(realSeconds);
    FrameSteps::ReadInput();
    FrameSteps::ChangeScene();
    FrameSteps::RunFirstFrames();
    FrameSteps::MovePointer();
    FrameSteps::RunFrames();
    FrameSteps::RunDelayedCalls();
    FrameSteps::RunRoutines();
    FrameSteps::RunTweens();
    FrameSteps::RunLateFrames();
    FrameSteps::RunRoutinesAtFrameEnd();
    if (wantsToQuit) {
        // Set first, so that whoever hears of the quitting already finds HasQuit true. Components
        // are told before they are destroyed.
        hasQuit = true;
        FrameSteps::TellQuit();
        FrameSteps::DestroyAll();
        onQuit();
    }
    FrameSteps::DeleteDestroyed();
    isInFrame = false;
}

void RunFor(double realSeconds) {
    const double end = Clock::RealTime() + realSeconds;
    do {
        // 0.04 seconds make two frames of 1/60 and a shorter one for the rest.
        Frame(std::clamp(end - Clock::RealTime(), 0.0, kOrdinaryFrame));
    } while (Clock::RealTime() < end - 1e-9);
}

bool RunUntil(const std::function<bool()>& isDone, int maxFrames) {
    for (int frame = 0; !isDone(); frame++) {
        if (frame == maxFrames || hasQuit) return false;
        const double next =
            std::min({FrameSteps::NextDelayedCall(), FrameSteps::NextRoutine(), FrameSteps::NextTween()});
        // Something due in 5 seconds gets one frame of 5 seconds; something due sooner than 1/60
        // still gets an ordinary frame.
        Frame(std::isfinite(next) ? std::max(next, kOrdinaryFrame) : kOrdinaryFrame);
    }
    return true;
}

void SetFocus(bool focus) {
    // Components hear of changes only, not of a repeated state.
    if (std::exchange(::hasFocus, focus) != focus) FrameSteps::TellFocus(focus);
}
bool HasFocus() {
    return ::hasFocus;
}

void Quit() {
    wantsToQuit = true;
}
bool HasQuit() {
    return ::hasQuit;
}

void Reset() {
    FrameSteps::DestroyAll();
    FrameSteps::ResetInput();
    Clock::Reset();
    ::hasFocus = true;
    wantsToQuit = hasQuit = false;
}

}  // namespace Host
