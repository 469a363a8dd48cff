// Buttons of boards that show what a decision means before it is taken: what the pointer or the keyboard is
// on is shown, a press decides. A finger points at nothing before it presses, so its first touch only shows.
#pragma once

#include "host/controls/button.h"

struct ShownChoice {
    std::function<bool()> isShown;
    std::function<void()> show;
    std::function<void()> decide;
};

inline void ShowThenDecide(Button& button, const ShownChoice& choice) {
    button.onPointerEnter = choice.show;
    QObject::connect(&button, &Control::focusedChanged, &button, [&button, choice] {
        if (button.focused()) choice.show();
    });
    button.onClick = [choice] { choice.isShown() ? choice.decide() : choice.show(); };
}
