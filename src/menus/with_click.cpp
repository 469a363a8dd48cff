/*
 * Wraps an action so that each call plays the click sound first and then runs it.
 */
#include "menus/with_click.h"

#include "ports/sounds.h"

std::function<void()> WithClick(std::function<void()> action) {
    return [action = std::move(action)] {
        Sounds::PlayUISound("Click");
        action();
    };
}
