// How a battle begins: as a new one, or where it was left, by a save or a peer.
#pragma once

#include <cstdint>

enum class Opening : uint8_t { New, Resumed };
