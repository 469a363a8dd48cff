#include "view/terrain_mesh.h"

#include "battle/sprites.h"
#include "battle/tile_go.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/way_pieces.h"
#include "view/terrain_look.h"

namespace {

const Symbol kPlain("Plain");
constexpr double kPixels = 24;     // of a picture for one unit of the map
constexpr double kPaperSize = 32;  // units that the paper texture covers before it repeats

// Thrown once for each hex; neighbours know nothing of one another.
uint32_t Dice(int column, int row) {
    uint32_t dice = uint32_t(column) * 2654435761u + uint32_t(row) * 2246822519u;
    dice = (dice ^ (dice >> 15)) * 0x2c1b3c6du;
    dice = (dice ^ (dice >> 12)) * 0x297a2d39u;
    return dice ^ (dice >> 15);
}

class Builder {
  public:
    Builder(const Map& map, const TerrainAtlases& atlases) : map_(map), atlases_(atlases) {}

    void hex(int column, int row) {
        const Tile* tile = at(column, row);
        if (!tile) return;
        const int season = TerrainAtlases::seasonOf(tile->Season);
        const uint32_t dice = Dice(column, row);
        const bool water = TerrainLook::IsWater(*tile);
        int land = 0;
        for (int side = 0; side < 6; ++side) {
            const Tile* next = beside(column, row, side);
            land += next && !TerrainLook::IsWater(*next);
        }
        if (!water || land) ground(column, row);
        if (tile->Type == "Harbour") shore(column, row, season);
        if (!water) arrivals(column, row, *tile, season);
        const int wood = tile->tileGO ? tile->tileGO->woodLook() : int(dice >> 8) % 3 + 1;
        const QString name = Utils::GetTileSpriteName(*tile, wood);
        const Atlas& atlas = atlases_.atlas(season);
        const int looks = std::max(1, atlas.variants(name));
        // Open ground has no light and shade: turned over it is another one.
        picture(season, atlas.variant(name, int((dice >> 12) % uint32_t(looks))), column, row,
                tile->Name == kPlain ? dice >> 4 : 0);
        if (water) mouths(column, row, season);
    }

    TerrainBlock take() { return std::move(block_); }

  private:
    const Tile* at(int column, int row) const {
        const auto& grid = map_.TilesTable;
        return grid.contains(column, row) ? grid.at(column, row).get() : nullptr;
    }
    const Tile* beside(int column, int row, int side) const {
        const QPoint next = HexLayout::Neighbour(column, row, side);
        return at(next.x(), next.y());
    }

    // Six triangles whose corners take the mean of the three grounds that meet there: neighbouring kinds flow
    // together.
    void ground(int column, int row) {
        const QPointF centre = HexLayout::Centre(column, row);
        const Tile* around[6];
        for (int side = 0; side < 6; ++side) around[side] = beside(column, row, side);
        const Tile* own = at(column, row);
        const bool water = TerrainLook::IsWater(*own);
        const auto mean = [&](std::initializer_list<const Tile*> tiles) {
            int red = 0, green = 0, blue = 0, count = 0;
            for (const Tile* tile : tiles) {
                if (!tile || TerrainLook::IsWater(*tile)) continue;
                const QRgb colour = TerrainLook::GroundColour(*tile);
                red += qRed(colour);
                green += qGreen(colour);
                blue += qBlue(colour);
                ++count;
            }
            return count ? qRgb(red / count, green / count, blue / count) : TerrainLook::GroundColour(*own);
        };
        const auto paper = [](QPointF place) { return place / kPaperSize; };
        MapMesh& mesh = block_.ground;
        const QRgb middle = water ? mean({around[0], around[1], around[2], around[3], around[4], around[5]})
                                  : TerrainLook::GroundColour(*own);
        const uint32_t first = mesh.vertex(centre, paper(centre), middle);
        for (int corner = 0; corner < 6; ++corner) {
            const QPointF place = centre + HexLayout::kCorners[corner] * 1.003;  // no cracks between hexes
            mesh.vertex(place, paper(place), mean({own, around[corner], around[(corner + 1) % 6]}));
        }
        for (uint32_t corner = 0; corner < 6; ++corner) {
            mesh.triangle(first, first + 1 + corner, first + 1 + (corner + 1) % 6);
        }
    }

    // The lowest two bits of `turned` mirror it in both directions.
    void picture(int season, const Atlas::Entry* entry, int column, int row, uint32_t turned = 0) {
        if (!entry) return;
        const QPointF centre = HexLayout::Centre(column, row);
        const QSizeF size = QSizeF(entry->place.size()) / kPixels;
        const double west = centre.x() + (entry->offset.x() - entry->size.width() / 2.0) / kPixels;
        const double north = centre.y() - (entry->offset.y() - entry->size.height() / 2.0) / kPixels;
        const QSizeF sheet = atlases_.atlas(season).sheet().size();
        QRectF texture(entry->place.x() / sheet.width(), entry->place.y() / sheet.height(),
                       entry->place.width() / sheet.width(), entry->place.height() / sheet.height());
        QRectF place(QPointF(west, north - size.height()), size);
        if (turned & 1) {
            texture = QRectF(texture.right(), texture.y(), -texture.width(), texture.height());
            place.moveLeft(2 * centre.x() - place.right());
        }
        if (turned & 2) {
            texture = QRectF(texture.x(), texture.bottom(), texture.width(), -texture.height());
            place.moveTop(2 * centre.y() - place.bottom());
        }
        block_.pictures[size_t(season)].picture(place, texture);
    }

    // Ways run on into towns and works, which have no piece of their own, and meet a piece that shows fewer
    // sides than come together there.
    void arrivals(int column, int row, const Tile& tile, int season) {
        const auto& own = WayPieces::SidesOf(tile.Name);
        const bool open = !own.road && !own.railroad && !own.river;
        if (open && !tile.IsVictoryPoint) return;
        const Atlas& atlas = atlases_.atlas(season);
        for (int side = 0; side < 6; ++side) {
            const Tile* next = beside(column, row, side);
            if (!next) continue;
            const auto& ways = WayPieces::SidesOf(next->Name);
            const int here = 1 << side, facing = 1 << ((side + 3) % 6);
            const auto join = [&](uint8_t WayPieces::Sides::*way, const char* name) {
                if ((ways.*way & facing) && !(own.*way & here) && (open || own.*way)) {
                    picture(season, atlas.find(QString("Spur/%1%2").arg(name).arg(side)), column, row);
                }
            };
            join(&WayPieces::Sides::river, "River");
            join(&WayPieces::Sides::railroad, "Railroad");
            join(&WayPieces::Sides::road, "Road");
        }
    }

    void shore(int column, int row, int season) {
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
            if (!next || !(WayPieces::SidesOf(next->Name).river & (1 << ((side + 3) % 6)))) continue;
            picture(season, atlases_.atlas(season).find(QString("Mouth%1").arg(side)), column, row);
        }
    }

    const Map& map_;
    const TerrainAtlases& atlases_;
    TerrainBlock block_;
};

}  // namespace

int TerrainAtlases::seasonOf(Symbol season) {
    return season == "Winter" ? 1 : season == "Desert" ? 2 : 0;
}

std::shared_ptr<const TerrainAtlases> TerrainAtlases::load(const QString& contentFolder) {
    auto atlases = std::make_shared<TerrainAtlases>();
    const char* names[kSeasons] = {"Summer", "Winter", "Desert"};
    for (size_t season = 0; season < kSeasons; ++season) {
        atlases->atlases_[season] = Atlas::load(contentFolder + "/atlas/" + names[season] + ".atlas");
        if (!atlases->atlases_[season]) return nullptr;
    }
    return atlases;
}

TerrainBlock BuildTerrain(const Map& map, const TerrainAtlases& atlases, const QRect& hexes) {
    Builder builder(map, atlases);
    // From north to south, so that what reaches over an edge covers what lies behind it.
    for (int row = hexes.bottom(); row >= hexes.top(); --row) {
        for (int half = 0; half < 2; ++half) {
            for (int column = hexes.left(); column <= hexes.right(); ++column) {
                if ((column % 2 == 0) == (half == 0)) builder.hex(column, row);
            }
        }
    }
    return builder.take();
}
