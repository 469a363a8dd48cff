// Growing and shrinking a map on one of its sides. Everything that names a hex moves along.
#pragma once

#include <functional>
#include <optional>

struct GameData;
struct Map;

enum class MapSide { LEFT, RIGHT, UP, DOWN };

// How many columns or rows are really added (above 0) or removed (below 0) when the author wishes for `wish`;
// none if no map can have that size. On the left the number is even, because odd columns lie lower.
std::optional<int> AdmitResize(const Map& map, MapSide side, int wish);
// No scene may show the game. New hexes are sea.
void ResizeMap(GameData& game, MapSide side, int change);

// The same for the map under edit: a resized copy is written beside it and opened, as by MapFiles::Open.
void ResizeEditedMap(MapSide side, int wish, std::function<void()> prepare = {});
