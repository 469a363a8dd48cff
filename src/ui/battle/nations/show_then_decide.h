// Buttons of boards that show what a decision means before it is taken. The pointer shows it by resting on a
// button, the keyboard by reaching it; a press decides. A pointer that only crosses a button shows nothing. A
// finger can't point, so its first touch only shows.
#pragma once

#include "host/clock.h"
#include "host/component.h"
#include "host/controls/button.h"
#include "host/input.h"

#include <QPointer>

struct ShownChoice {
    std::function<bool()> isShown;
    std::function<void()> show;
    std::function<void()> decide;
};

inline Routine ShowAtRest(QPointer<Button> button, std::function<void()> show) {
    constexpr double kRest = 0.08;  // seconds
    const auto hasMoved = [] { return !Input::MouseMovement().isNull(); };
    const bool wasMoving = hasMoved();
    co_await NextFrame();
    if (!wasMoving && !hasMoved()) co_return;  // a dialog above the button has closed
    for (double movedAt = Clock::RealTime(); Clock::RealTime() - movedAt < kRest;) {
        co_await NextFrame();
        if (!button || !button->hovered()) co_return;
        if (hasMoved()) movedAt = Clock::RealTime();
    }
    show();
}

inline void ShowThenDecide(Component& board, Button& button, const ShownChoice& choice) {
    button.onPointerEnter = [&board, &button, show = choice.show] {
        board.StartRoutine(ShowAtRest(&button, show));
    };
    QObject::connect(&button, &Control::focusedChanged, &button, [&button, choice] {
        if (button.focused()) choice.show();
    });
    button.onClick = [&button, choice] {
        const bool decides = button.hovered() || choice.isShown();
        if (!choice.isShown()) choice.show();
        if (decides) choice.decide();
    };
}
