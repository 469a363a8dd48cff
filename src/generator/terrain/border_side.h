// The four sides of the map.
#pragma once

#include <cstdint>

struct Map;
struct Tile;

enum class CoastlineBorderSide : int32_t { Left = 0, Right = 1, Bottom = 2, Top = 3 };
// Lets a loop visit each side once. A side added to the enum must be added here too.
inline constexpr CoastlineBorderSide kBorderSides[] = {CoastlineBorderSide::Left, CoastlineBorderSide::Right,
                                                       CoastlineBorderSide::Bottom, CoastlineBorderSide::Top};

int32_t GetDistanceFromBorderSide(const Map& map, const Tile& tile, CoastlineBorderSide side);
// It is 0 on either of the two sides that meet this one and greatest halfway between them.
int32_t GetDistanceToPerpendicularBorder(const Map& map, const Tile& tile, CoastlineBorderSide side);
int32_t GetPlaceAlongBorderSide(const Tile& tile, CoastlineBorderSide side);
