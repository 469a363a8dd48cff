// The frame loop. The window calls Frame for each picture that it draws; without a window RunUntil lets the
// clock jump from one due thing to the next, so a game runs as fast as its rules do.
//
// A frame: change of scene, first-frame steps, pointer, OnFrame, delayed calls, routines, tweens,
// OnLateFrame, routines that wait for the frame's end, deletion of what was destroyed.
#pragma once

#include "host/controls/listeners.h"
#include "ports/port.h"

#include <functional>

namespace Host {

void Frame(double realSeconds);  // since the last one
// Tests: so many seconds go by in ordinary frames. At least one.
void RunFor(double realSeconds);
// False when `maxFrames` went by first.
bool RunUntil(const std::function<bool()>& isDone, int maxFrames = 1'000'000);

void SetFocus(bool hasFocus);
bool HasFocus();

// At the end of this frame every component hears OnQuit and is destroyed; then whoever runs the loop ends it.
void Quit();
bool HasQuit();
// The player closes the window. A scene that has something to lose may ask first.
inline Port<void()> CloseWindow{"Host::CloseWindow", Quit};
inline Listeners<> onQuit;
inline Listeners<> onLowMemory;  // the system is short of memory: let go of what can be had again

void Reset();  // tests: no scene, no component, clock at zero

}  // namespace Host
