/*
 * Paints ground, winter marks and removals onto the hexes under the brush. A stroke begins with
 * `BeginStroke`, then `SetTile` runs for each step and alters tiles at once, but leaves coasts,
 * pictures and borders as they are. The hexes it returns go to `RefreshLand`, which does that
 * costlier work for many together. `Hand` holds the tool and the picked kind, and `Stroke` what
 * must last from one step to the next.
 */
#include "editor/map/strokes.h"

#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/world/hex_grid.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "core/world/tile_roles.h"
#include "editor/map/hand.h"
#include "editor/map/placement.h"
#include "editor/map/units/victory_points.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kRing = 4.8;   // by which each size makes the brush wider
constexpr double kInHex = 2.4;  // a hex counts as a disc of that radius

// By the kind that the author picked: while he drags it, its pieces have other names.
bool IsWay(Symbol kind) {
    // Both words are needed, as the search minds capitals: "Railroad" doesn't contain "Road".
    const QString name = kind.text();
    return name.contains("Road") || name.contains("Railroad") || name.contains("River");
}

// Water whose shape follows from the land around it.
bool IsPlainWater(const Tile& tile) {
    return tile.Name == Symbol("Sea") || tile.Name == Symbol("Lake") || tile.Name.text().startsWith("Coast");
}

bool IsAlready(const Tile& tile, const Tile& kind, Symbol season) {
    // Painting also mends bridges and thaws ice, so such a hex is never passed over, even if its
    // ground is the same.
    if (tile.IsBridgeDestroyed || tile.isFrozen) return false;
    // Under a brush of plain water, a lake or coast counts as done in any season, but a hex named
    // "Sea" only in the season being painted.
    if (IsPlainWater(tile) && IsPlainWater(kind)) return tile.Season == season || tile.Name != Symbol("Sea");
    return tile.Name == kind.Name && tile.Season == season;
}

}  // namespace

// Side 0 lies straight along positive y and side 3 opposite; 1 and 2 lie towards positive x, 4 and
// 5 towards negative x. An offset of (-2, 1) gives 5. A purely sideways offset faces a corner and
// gives -1, as does the hex itself.
int SideTowards(const TileGO& from, const TileGO& to) {
    const QPointF way = to.position() - from.position();
    if (std::abs(way.x()) < 0.01) return way.y() > 0.01 ? 0 : way.y() < -0.01 ? 3 : -1;
    if (std::abs(way.y()) < 0.01) return -1;
    if (way.x() > 0) return way.y() > 0 ? 1 : 2;
    return way.y() > 0 ? 5 : 4;
}

bool IsCityOrHarbour(const Tile& tile) {
    static const Symbol kCity = "City", kHarbour = "Harbour";
    return tile.Type == kCity || tile.Type == kHarbour;
}

std::vector<TileGO*> FindNeighboursWithBrushSize(const Map& map, const TileGO& middle, int size) {
    // Size 1 reaches 3.4, size 2 reaches 4.8 + 2.4 = 7.2 and size 3 reaches 12.
    const double reach = (size == 1 ? 1 : (size - 1) * kRing) + kInHex;
    // Only a first, generous rectangle, rounded up so that no hex in reach is missed; the distance
    // between centres decides below. The loops cut it off at the map's edges.
    const int columns = int(reach / HexLayout::kColumnStep) + 1, rows = int(reach / HexLayout::kRowStep) + 1;
    const int x = middle.tile->PosX, y = middle.tile->PosY;
    std::vector<TileGO*> found;
    for (int column = std::max(0, x - columns); column <= std::min(map.SizeX - 1, x + columns); ++column) {
        for (int row = std::max(0, y - rows); row <= std::min(map.SizeY - 1, y + rows); ++row) {
            const QPointF way = HexLayout::Centre(column, row) - middle.position();
            if (std::hypot(way.x(), way.y()) > reach) continue;
            found.push_back(map.TilesTable.at(column, row)->tileGO);
        }
    }
    return found;
}

// A copy, because dragging a way renames the picked tile and the catalogue's own must keep its
// name.
std::shared_ptr<Tile> PickKind(const Tile& kind) {
    auto picked = std::make_shared<Tile>();
    CopyRole(kind, *picked, TileRole::Picked);
    return picked;
}

void TakeFrom(Tile& selected, const Tile& hex) {
    CopyRole(hex, selected, TileRole::Sampled);
}

// The first hex settles the value for the whole stroke. If it can freeze, the stroke writes false
// everywhere, so a mixed area ends up alike instead of each hex being flipped.
void BeginStroke(const Hand& hand, Stroke& stroke, const Tile& first) {
    const PaintMode mode = hand.paintMode;
    if (mode == PaintMode::CAN_FREEZE) stroke.setTileValueBoolean = !first.CanFreezeInWinter;
    if (mode == PaintMode::CAN_SEASON_CHANGE) stroke.setTileValueBoolean = !first.SeasonNeverChanges;
}

std::vector<TileGO*> SetTile(Hand& hand, Stroke& stroke, TileGO& clicked, bool isAutoRoad) {
    const Map& map = *GameData::Instance().map;
    const PaintMode mode = hand.paintMode;
    const bool isPlacing = mode == PaintMode::TILE_PLACING;
    std::vector<TileGO*> changed;
    if (isPlacing && !hand.selectedTileGO) return changed;
    const Tile* kind = hand.selectedTile.get();
    const bool isWay = isPlacing && isAutoRoad && IsWay(*hand.selectedTileGO);
    if (isWay) {
        // Made at the first step, while the picked tile still has the name it was picked with.
        if (!stroke.way) stroke.way.emplace(*kind, hand.season);
        // `kind` points to this same tile, so the rest of a wide brush paints the piece that
        // `StepTo` has just named. `IsWay` therefore asks the picked symbol and not this name.
        hand.selectedTile->Name = stroke.way->StepTo(clicked, changed);
    }
    for (TileGO* hex : FindNeighboursWithBrushSize(map, clicked, hand.brushSize)) {
        Tile& tile = *hex->tile;
        if (mode == PaintMode::CAN_FREEZE) SetCanFreeze(tile, stroke.setTileValueBoolean);
        if (mode == PaintMode::CAN_SEASON_CHANGE) SetSeasonNeverChanges(tile, stroke.setTileValueBoolean);
        if (mode == PaintMode::UNIT_REMOVAL) RemoveUnits(*hex);
        // The clicked hex of a way was left to `StepTo`. Hexes that already fit are skipped and
        // not reported, so they cost no refresh.
        if (!isPlacing || (isWay && hex == &clicked) || IsAlready(tile, *kind, hand.season)) continue;
        // Comes before `PaintKind`, while the hex still has its former ground.
        if (isWay) stroke.way->Remember(*hex);
        PaintKind(tile, *kind, hand.season);
        changed.push_back(hex);
    }
    return changed;
}

void PaintKind(Tile& tile, const Tile& kind, Symbol season) {
    static const Symbol kSea = "Sea", kRiver = "River";
    tile.Season = season;
    CopyRole(kind, tile, TileRole::Painted);
    tile.IsBridgeDestroyed = false;
    tile.isFrozen = false;
    // Comes after the copy, as the new ground decides. Dry land without a bridge loses its mark,
    // in keeping with `TakesFreezing`.
    if (tile.Type != kSea && tile.Type != kRiver && !tile.Bridge) tile.CanFreezeInWinter = false;
}

void RefreshLand(const std::vector<TileGO*>& changed) {
    if (changed.empty()) return;
    const TileCatalogue catalogue(TileCatalogue::LaterMod);
    std::vector<Tile*> shores;
    // All changed hexes get their values before any coast is worked out, since a coast follows
    // from the land around it.
    for (const TileGO* hex : changed) {
        Tile& tile = *hex->tile;
        if (const Tile* kind = catalogue.find(tile.Name, tile.Season))
            Utils::UpdateTileProperties(tile, *kind, false);
        shores.push_back(&tile);
        shores.insert(shores.end(), tile.neighbours.begin(), tile.neighbours.end());
    }
    // Neighbouring hexes share neighbours: two side by side inside the map give 14 entries but
    // only 10 tiles. Sorting by index brings the repeats together, as `unique` needs.
    std::sort(shores.begin(), shores.end(), [](auto* a, auto* b) { return a->index < b->index; });
    shores.erase(std::unique(shores.begin(), shores.end()), shores.end());
    for (Tile* tile : shores) {
        const Symbol name = tile->Name, season = tile->Season;
        Utils::SetAutoCoasts(*tile);
        // A shore that kept its name and season needs no new values or picture. The changed hexes
        // get theirs below in any case.
        if (tile->Name == name && tile->Season == season) continue;
        if (const Tile* kind = catalogue.find(tile->Name, tile->Season))
            Utils::UpdateTileProperties(*tile, *kind, false);
        tile->tileGO->SetSprite();
    }
    for (TileGO* hex : changed) hex->SetSprite();
    GenerateBorders();
}

void RefreshWholeLand() {
    std::vector<TileGO*> all;
    for (TileGO& hex : Board::instance->hexes()) all.push_back(&hex);
    RefreshLand(all);
}

// `PaintKind` makes the same test to drop the mark, so change both together.
bool TakesFreezing(const Tile& tile) {
    static const Symbol kSea = "Sea", kRiver = "River";
    return tile.Bridge || tile.Type == kRiver || tile.Type == kSea;
}
bool TakesSeasonLock(const Tile& tile) {
    static const Symbol kDesert = "Desert";
    return tile.Season != kDesert;
}
// A hex that can't take the mark is silently left alone, so a brush may sweep over mixed ground.
void SetCanFreeze(Tile& tile, bool value) {
    if (TakesFreezing(tile)) tile.CanFreezeInWinter = value;
}
void SetSeasonNeverChanges(Tile& tile, bool value) {
    if (TakesSeasonLock(tile)) tile.SeasonNeverChanges = value;
}

void AddGroundMarks(std::vector<HexMark>& marks, PaintMode mode) {
    constexpr QRgb kReinforcement = qRgba(58, 118, 178, 90);
    const bool isFreezing = mode == PaintMode::CAN_FREEZE, isLocking = mode == PaintMode::CAN_SEASON_CHANGE;
    for (const TileGO& hex : Board::instance->hexes()) {
        const Tile& tile = *hex.tile;
        // Shown in every mode, so a hex can get two marks: this colour and a winter sign.
        if (tile.IsReinforcementTile) marks.push_back({.hex = &hex, .colour = kReinforcement});
        if (isFreezing && tile.CanFreezeInWinter) marks.push_back({.hex = &hex, .sign = "Marks/Freezes"});
        if (isLocking && tile.SeasonNeverChanges) marks.push_back({.hex = &hex, .sign = "Marks/Season lock"});
    }
}
