// What a button does, with the sound of a press.
#pragma once

#include <functional>

std::function<void()> WithClick(std::function<void()> action);
