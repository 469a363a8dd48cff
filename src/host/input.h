// Keys, mouse and fingers as they are in this frame. Positions are in pixels from the lower left of the
// window. The first finger also moves the pointer and holds the first mouse button. A key that writes into a
// text field doesn't count as pressed or held.
#pragma once

#include "host/clock.h"
#include "host/key_code.h"

#include <QPointF>

#include <vector>

struct Touch {
    enum class Phase { Began, Moved, Stationary, Ended };
    int id = 0;
    Phase phase = Phase::Began;
    QPointF position;
    QPointF movement;  // since the last frame
    QPointF start;
    double began = 0, heard = 0;  // seconds, on the clock of MoveTouch's caller
    bool isTap = true;            // so far: no other finger has joined it, and it has stayed where it began

    int HeldMilliseconds() const;  // until it was heard of last: frames may be slower than fingers
};

namespace Input {

bool IsHeld(KeyCode key);
bool WasPressed(KeyCode key);  // in this frame, by itself: Ctrl + Z is no Z
bool WasReleased(KeyCode key);
bool WasEnterPressed();                  // either of the two
bool WasCommanded(KeyCode key);          // pressed with Control or Command, also while the player types
const std::vector<KeyCode>& HeldKeys();  // mouse buttons too, in the order in which they went down

QPointF MousePosition();
QPointF MouseMovement();  // since the last frame, in steps of 20 pixels
bool IsMouseHere();       // the pointer is over the window
float ScrollTurn();       // the wheel's turn in this frame, in notches; away from the player is positive
const std::vector<Touch>& Touches();  // a finger that left is here for one more frame, as Ended

// Called by the window, or by a test. It counts from the next frame on.
void Press(KeyCode key);
void Release(KeyCode key);
void MoveMouse(QPointF position);
void LoseMouse();  // the pointer is over another window, or fingers are used instead
void Scroll(float notches);
void MoveTouch(int id, QPointF position,
               double at = Clock::RealTime());  // the first call for an id begins it
void EndTouch(int id, double at = Clock::RealTime());
void ReleaseAll();  // the window lost the player's attention

}  // namespace Input
