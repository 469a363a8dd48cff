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

// The hexes under a round brush, column by column, from the south. Size 1 is one hex; each further size adds
// a ring.
std::vector<TileGO*> FindNeighboursWithBrushSize(const Map& map, const TileGO& middle, int size);

// One stroke of the brush, from the press to the release.
struct Stroke {
    bool setTileValueBoolean = false;  // what a stroke of winter marks writes: the opposite of its first hex
    std::optional<WayStroke> way;      // only while a road, railway or river is dragged
};

// PickKind makes what a stroke writes from a kind of the catalogue, TakeFrom (the eyedropper) from a hex of
// the map.
std::shared_ptr<Tile> PickKind(const Tile& kind);
void TakeFrom(Tile& selected, const Tile& hex);

void BeginStroke(const Hand& hand, Stroke& stroke, const Tile& first);
// One step of a stroke with the tool in `hand`. Gives the hexes whose ground has changed. Call `RefreshLand`
// for them once a frame.
std::vector<TileGO*> SetTile(Hand& hand, Stroke& stroke, TileGO& clicked, bool isAutoRoad);

// Gives the hex that kind of ground, in that season. Its owner, town and units stay.
void PaintKind(Tile& tile, const Tile& kind, Symbol season);
// Brings up to date what follows from changed ground: values for the rules, the coasts around, pictures and
// borders.
void RefreshLand(const std::vector<TileGO*>& changed);
void RefreshWholeLand();

// The side of `from` that faces `to`, which may be further away; -1 for none.
int SideTowards(const TileGO& from, const TileGO& to);
bool IsCityOrHarbour(const Tile& tile);

// Whether winter can change the hex. Only water and bridges freeze; a desert has no seasons.
bool TakesFreezing(const Tile& tile);
bool TakesSeasonLock(const Tile& tile);
void SetCanFreeze(Tile& tile, bool value);
void SetSeasonNeverChanges(Tile& tile, bool value);
// Marks hexes where reinforcements arrive and, in the two modes for winter, those that can freeze or whose
// season never changes.
void AddGroundMarks(std::vector<HexMark>& marks, PaintMode mode);
