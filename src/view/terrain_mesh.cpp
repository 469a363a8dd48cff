/*
 * Builds the meshes of the terrain's pictures, the hex grid and the sheet's margin. BuildTerrain
 * walks a block of hexes and lets a TerrainBuilder add textured rectangles to one mesh per season,
 * since each season has its own atlas. Within a mesh, what is added later covers what came before,
 * so the order of hexes, and of the layers inside one hex, is part of the result. BuildGrid and
 * BuildSheetEdge need no atlas: they write coloured vertices and triangles directly.
 */
#include "view/terrain_mesh.h"

#include "board/sprites.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/way_pieces.h"
#include "view/terrain_look.h"

namespace {

constexpr double kGridWidth = 0.2;  // to both sides of a hex's edge, with the soft rim
constexpr QRgb kGrid = 0x3420242a;
constexpr double kPixels = 24;  // of a picture for one unit of the map

// A chance for each hex that is always the same, and differs between neighbours.
uint32_t Dice(int column, int row) {
    // Unsigned arithmetic wraps on overflow by definition, so the same column and row give the
    // same number on each run, and negative columns are fine too.
    uint32_t dice = uint32_t(column) * 2654435761u + uint32_t(row) * 2246822519u;
    dice = (dice ^ (dice >> 15)) * 0x2c1b3c6du;
    dice = (dice ^ (dice >> 12)) * 0x297a2d39u;
    return dice ^ (dice >> 15);
}

class TerrainBuilder {
  public:
    // Keeps references only, so the map and the atlases must outlive the builder.
    TerrainBuilder(const Map& map, const TerrainAtlases& atlases) : map_(map), atlases_(atlases) {}

    void hex(int column, int row) {
        const Tile* tile = at(column, row);
        if (!tile) {
            // Blocks may reach beyond the map; there only the sea is continued.
            edge(column, row);
            return;
        }
        const int season = TerrainAtlases::seasonOf(*tile);
        const bool water = TerrainLook::IsWater(*tile);
        // The sea draws no coast towards a harbour or a beach: these draw the shore themselves.
        if (tile->Type == "Harbour" || tile->Type == "Beach") shore(column, row, season);
        // Spurs go in before the hex's own picture, so that a town covers the ends of the ways
        // that run into it.
        if (!water) arrivals(column, row, *tile, season);
        if (!TerrainLook::IsCountryside(*tile)) {
            const QString name = Utils::GetTileSpriteName(*tile, 1);
            const Atlas& atlas = atlases_.atlas(season);
            // At least 1, because the remainder below would otherwise divide by zero for a name
            // without variants. With 3 variants and a shifted dice of 1000, variant 1 is drawn.
            const int looks = std::max(1, atlas.variants(name));
            picture(season, atlas.variant(name, int((Dice(column, row) >> 12) % uint32_t(looks))), column,
                    row);
        }
        // River mouths come last, on top of the sea's own picture.
        if (water) mouths(column, row, season);
    }

    // Moves the meshes out, so call it once, after the last hex.
    TerrainPictures take() { return std::move(block_); }

  private:
    const Tile* at(int column, int row) const {
        const auto& grid = map_.TilesTable;
        return grid.contains(column, row) ? grid.at(column, row).get() : nullptr;
    }
    const Tile* beside(int column, int row, int side) const {
        const QPoint next = HexLayout::Neighbour(column, row, side);
        return at(next.x(), next.y());
    }

    // The sea runs on for one hex, up to the sheet's straight edge.
    void edge(int column, int row) {
        // Clamping finds the nearest hex on the map: column -1, row 4 looks at column 0, row 4.
        const Tile* tile = at(std::clamp(column, 0, map_.SizeX - 1), std::clamp(row, 0, map_.SizeY - 1));
        if (!tile || !TerrainLook::IsWater(*tile)) return;
        const int season = TerrainAtlases::seasonOf(*tile);
        picture(season, atlases_.atlas(season).find(tile->isFrozen ? "Frozen/Sea" : "Sea"), column, row);
    }

    void picture(int season, const Atlas::Entry* entry, int column, int row) {
        // A picture that the atlas lacks is left out without an error, so callers pass on what
        // find() returns unchecked.
        if (!entry) return;
        const QPointF centre = HexLayout::Centre(column, row);
        const QSizeF size = QSizeF(entry->place.size()) / kPixels;
        // The full picture is centred on the hex, and the offset leads to the part kept on the
        // sheet. With a width of 48 and an offset of 6, the west edge lies (6 - 24) / 24 = 0.75
        // units west of the centre.
        const double west = centre.x() + (entry->offset.x() - entry->size.width() / 2.0) / kPixels;
        // Offsets count downwards in the picture while the map's y grows northwards, hence the
        // minus. The rectangle below therefore starts at its southern edge, one height less.
        const double north = centre.y() - (entry->offset.y() - entry->size.height() / 2.0) / kPixels;
        const QSizeF sheet = atlases_.atlas(season).sheet().size();
        const QRectF texture(entry->place.x() / sheet.width(), entry->place.y() / sheet.height(),
                             entry->place.width() / sheet.width(), entry->place.height() / sheet.height());
        block_[size_t(season)].picture(QRectF(QPointF(west, north - size.height()), size), texture);
    }

    // Ways run on into towns and works, which have no piece of their own, and meet a piece that shows fewer
    // sides than come together there.
    void arrivals(int column, int row, const Tile& tile, int season) {
        const auto& own = WayPieces::SidesOf(tile.Name);
        // A hex without any way of its own takes spurs of all three kinds, but only if it is a
        // victory point. A hex with ways takes spurs only of the kinds it already has.
        const bool open = !own.road && !own.railroad && !own.river;
        if (open && !tile.IsVictoryPoint) return;
        const Atlas& atlas = atlases_.atlas(season);
        for (int side = 0; side < 6; ++side) {
            const Tile* next = beside(column, row, side);
            if (!next) continue;
            const auto& ways = WayPieces::SidesOf(next->Name);
            // Sides are bits, and the neighbour sees the shared side as the opposite one: side 1
            // here is bit 2, and side 4 there is bit 16.
            const int here = 1 << side, facing = 1 << ((side + 3) % 6);
            const auto join = [&](uint8_t WayPieces::Sides::*way, const char* name) {
                if ((ways.*way & facing) && !(own.*way & here) && (open || own.*way)) {
                    picture(season, atlas.find(QString("Spur/%1%2").arg(name).arg(side)), column, row);
                }
            };
            // River, then railroad, then road, so that on one side the road lies on top.
            join(&WayPieces::Sides::river, "River");
            join(&WayPieces::Sides::railroad, "Railroad");
            join(&WayPieces::Sides::road, "Road");
        }
    }

    void shore(int column, int row, int season) {
        // One picture serves each combination of sides: water at sides 0 and 2 gives 1 + 4, so
        // "Shore5".
        int sides = 0;
        for (int side = 0; side < 6; ++side) {
            const Tile* next = beside(column, row, side);
            if (next && TerrainLook::IsWater(*next)) sides |= 1 << side;
        }
        if (sides) picture(season, atlases_.atlas(season).find(QString("Shore%1").arg(sides)), column, row);
    }

    void mouths(int column, int row, int season) {
        for (int side = 0; side < 6; ++side) {
            const Tile* next = beside(column, row, side);
            // Only a river that reaches the shared side from the neighbour's end gets a mouth.
            if (!next || !(WayPieces::SidesOf(next->Name).river & (1 << ((side + 3) % 6)))) continue;
            picture(season, atlases_.atlas(season).find(QString("Mouth%1").arg(side)), column, row);
        }
    }

    const Map& map_;
    const TerrainAtlases& atlases_;
    TerrainPictures block_;
};

}  // namespace

int TerrainAtlases::seasonOf(const Tile& tile) {
    // Ice comes first: a frozen tile uses the winter atlas even if its season is "Desert".
    return tile.isFrozen || tile.Season == "Winter" ? 1 : tile.Season == "Desert" ? 2 : 0;
}

std::shared_ptr<const TerrainAtlases> TerrainAtlases::load(const QString& contentFolder) {
    auto atlases = std::make_shared<TerrainAtlases>();
    const char* names[kSeasons] = {"Summer", "Winter", "Desert"};
    for (size_t season = 0; season < kSeasons; ++season) {
        atlases->atlases_[season] = Atlas::load(contentFolder + "/atlas/" + names[season] + ".atlas");
        // One missing atlas fails the whole load, which lets atlas() dereference without a check.
        if (!atlases->atlases_[season]) return nullptr;
    }
    return atlases;
}

MapMesh BuildGrid(const Map& map, const QRect& hexes) {
    MapMesh mesh;
    // A block wholly off the map gives an empty rectangle, and the loops don't run.
    const QRect onMap = hexes & QRect(0, 0, map.SizeX, map.SizeY);
    for (int column = onMap.left(); column <= onMap.right(); ++column) {
        for (int row = onMap.top(); row <= onMap.bottom(); ++row) {
            const QPointF centre = HexLayout::Centre(column, row);
            for (int side = 0; side < 6; ++side) {
                // Two hexes share a side; the southern one draws it.
                const QPoint next = HexLayout::Neighbour(column, row, side);
                // Sides 2, 3 and 4 are the neighbour's 5, 0 and 1, which it draws itself. Asking
                // the whole map, not just this block, keeps lines between two blocks from being
                // doubled or lost.
                if (side > 1 && side < 5 && map.FindTile(next.x(), next.y())) continue;
                const QPointF from = HexLayout::kCorners[(side + 5) % 6], to = HexLayout::kCorners[side];
                const QPointF out = (from + to) / 2 * (kGridWidth / HexLayout::kHalfHeight);
                // The first texture coordinate runs from 0 inside to 1 outside and stays the same
                // along the side, so the line's picture is stretched lengthwise only.
                const uint32_t first = mesh.vertex(centre + from - out, {0, 0.5}, kGrid);
                mesh.vertex(centre + to - out, {0, 0.5}, kGrid);
                mesh.vertex(centre + to + out, {1, 0.5}, kGrid);
                mesh.vertex(centre + from + out, {1, 0.5}, kGrid);
                mesh.triangle(first, first + 1, first + 2);
                mesh.triangle(first, first + 2, first + 3);
            }
        }
    }
    return mesh;
}

MapMesh BuildSheetEdge(const Map& map) {
    MapMesh mesh;
    const QRectF area = HexLayout::MapArea(map.SizeX, map.SizeY);
    // Adds the area's four corners, pushed out by the distance, and gives the index of the first.
    // The others follow in order around the sheet, which frame() relies on to pair inner and outer
    // corners.
    const auto corners = [&](double distance, QRgb colour) {
        const QRectF at = area.adjusted(-distance, -distance, distance, distance);
        const uint32_t first = mesh.vertex(at.topLeft(), {0.5, 0.5}, colour);
        for (const QPointF corner : {at.topRight(), at.bottomRight(), at.bottomLeft()})
            mesh.vertex(corner, {0.5, 0.5}, colour);
        return first;
    };
    const auto frame = [&](double from, double to, QRgb inside, QRgb outside) {
        const uint32_t inner = corners(from, inside), outer = corners(to, outside);
        for (uint32_t side = 0; side < 4; ++side) {
            // Wraps round, so that the fourth side ends at the first corner.
            const uint32_t next = (side + 1) % 4;
            mesh.triangle(inner + side, inner + next, outer + next);
            mesh.triangle(inner + side, outer + next, outer + side);
        }
    };
    const auto line = [&](double from, double to, QRgb colour) { frame(from, to, colour, colour); };
    // The paper goes first, as the three thinner lines lie on top of it.
    line(0, 5.6, 0xffe6dcc0);
    line(0, 0.35, 0xff2b2721);
    line(0.8, 0.95, 0xff2b2721);
    line(5.4, 5.6, 0xff8a7d62);
    // The table on which it lies, with its shadow
    frame(5.6, 12, 0xff15100c, 0xff33291f);
    // Starts in the colour in which the shadow ended, so no seam shows at 12.
    frame(12, 90, 0xff33291f, 0xff1d1712);
    line(90, 4000, 0xff1d1712);
    return mesh;
}

TerrainPictures BuildTerrain(const Map& map, const TerrainAtlases& atlases, const QRect& hexes) {
    TerrainBuilder builder(map, atlases);
    // From north to south, so that what reaches over an edge covers what lies behind it.
    for (int row = hexes.bottom(); row >= hexes.top(); --row) {
        // Within a row, even columns go before odd ones: columns 3 to 6 are drawn as 4, 6, 3, 5.
        // In C++ -1 % 2 is -1, so comparing with 0 sorts negative columns rightly too.
        for (int half = 0; half < 2; ++half) {
            for (int column = hexes.left(); column <= hexes.right(); ++column) {
                if ((column % 2 == 0) == (half == 0)) builder.hex(column, row);
            }
        }
    }
    return builder.take();
}
