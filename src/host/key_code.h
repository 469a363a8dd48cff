// Keys and mouse buttons by the numbers that settings files hold.
#pragma once

#include <cstdint>

enum class KeyCode : int32_t { None = 0 };
