// Painting: small operations on hexes, for the brush, the tools for the whole map and tests.
#pragma once

#include "editor/map/way_strokes.h"

#include <memory>
#include <optional>
#include <vector>

class TileGO;
struct Hand;
struct HexMark;
struct Map;
struct Tile;
enum class PaintMode;

// The hexes under a round brush, column by column, from the south. Size 1 is one hex, each further one a ring
// more.
std::vector<TileGO*> FindNeighboursWithBrushSize(const Map& map, const TileGO& middle, int size);

// From the press to the release.
struct Stroke {
    bool setTileValueBoolean = false;  // what a stroke of winter marks writes: the opposite of its first hex
    std::optional<WayStroke> way;      // while one is dragged
};

// What a stroke writes, from a kind of the catalogue. The eyedropper takes a hex of the map.
std::shared_ptr<Tile> PickKind(const Tile& kind);
void TakeFrom(Tile& selected, const Tile& hex);

void BeginStroke(const Hand& hand, Stroke& stroke, const Tile& first);
// One step of a stroke with the tool that the hand holds. Gives the hexes whose ground has changed. Call
// `RefreshLand` when the hand rests, once a frame.
std::vector<TileGO*> SetTile(Hand& hand, Stroke& stroke, TileGO& clicked, bool isAutoRoad);

// Gives a hex that kind of ground, in that season. Owner, town and units stay.
void PaintKind(Tile& tile, const Tile& kind, Symbol season);
// What follows from changed ground: what rules derive from it, the coasts around, pictures and borders.
void RefreshLand(const std::vector<TileGO*>& changed);
void RefreshWholeLand();

// The side of one hex through which another lies, which may be further away; -1 for none.
int SideTowards(const TileGO& from, const TileGO& to);
bool IsCityOrHarbour(const Tile& tile);

// What the calendar's winter does to a hex. Only water and bridges freeze; a desert has no seasons.
bool TakesFreezing(const Tile& tile);
bool TakesSeasonLock(const Tile& tile);
void SetCanFreeze(Tile& tile, bool value);
void SetSeasonNeverChanges(Tile& tile, bool value);
// Where reinforcements arrive; in the two modes of winter marks these too.
void AddGroundMarks(std::vector<HexMark>& marks, PaintMode mode);
