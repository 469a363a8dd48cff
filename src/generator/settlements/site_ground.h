// What searches for sites ask of the hexes around each site, a bit for each answer. They ask millions of
// times.
#pragma once

#include <cstdint>

struct Tile;

namespace SiteGround {

enum : uint8_t { Sea = 1, Mountain = 2, Marsh = 4, Plain = 8, Hill = 16, HoldsTown = 32, HoldsWorks = 64 };

uint8_t Of(const Tile& tile);

}  // namespace SiteGround
