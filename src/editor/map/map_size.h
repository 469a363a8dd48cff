// Growing and shrinking a map on one of its sides. Everything that names a hex moves along.
#pragma once

#include <optional>

struct GameData;
struct Map;

enum class MapSide { LEFT, RIGHT, UP, DOWN };

// How many columns or rows a wish really adds (above 0) or removes (below), or none when it can't be. On the
// left it is an even number: odd columns lie lower.
std::optional<int> AdmitResize(const Map& map, MapSide side, int wish);
// No scene may show the game. New hexes are sea.
void ResizeMap(GameData& game, MapSide side, int change);

// The same for the map under edit: a resized copy is written beside it and opened.
void ResizeEditedMap(MapSide side, int wish);
