// What a control does, with the sound of a press.
#pragma once

#include "ports/sounds.h"

#include <utility>

template <typename Action>
auto WithClick(Action action) {
    return [action = std::move(action)](const auto&... values) {
        Sounds::PlayUISound("Click");
        action(values...);
    };
}
