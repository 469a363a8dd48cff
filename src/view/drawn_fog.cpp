#include "view/drawn_fog.h"

#include "board/tile_go.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kHexSide = 2.95;
// Pixels for a unit of the map, from which on the fog shows hexes and has soft edges.
constexpr double kHexesFrom = 2;  // below this nobody sees their corners
constexpr double kSoftFrom = 4;

// A cold dusk: black alone makes mud of the land.
constexpr QRgb FogOf(int shade) {
    return 0x061b3cu | QRgb(shade) << 24;
}

bool IsSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA;
}

int DarknessOf(const TileGO& hex) {
    return 255 - hex.GetSpriteColor().red();
}

}  // namespace

void DrawnFog::Edge(const TileGO& hex) {
    const int shade = DarknessOf(hex);
    const bool isWater = IsSea(*hex.tile);
    MapMesh& mesh = pen_.Sheet();
    for (const Tile* near : hex.tile->neighbours) {
        if (DarknessOf(*near->tileGO) >= shade || IsSea(*near) != isWater) continue;
        const QPointF way = near->tileGO->position() - hex.position();
        const double length = std::hypot(way.x(), way.y());
        if (length > 2 * HexLayout::kColumnStep) continue;  // over the seam of a round map
        const QPointF out = way / length * pen_.pixel(),
                      side = QPointF(-way.y(), way.x()) / length * kHexSide / 2;
        const QPointF middle = hex.position() + way / 2;
        const QRgb colour = FogOf(shade);
        const uint32_t first = mesh.vertex(middle - side, pen_.white(), colour);
        mesh.vertex(middle + side, pen_.white(), colour);
        mesh.vertex(middle + side + out, pen_.white(), 0);
        mesh.vertex(middle - side + out, pen_.white(), 0);
        mesh.triangle(first, first + 1, first + 2);
        mesh.triangle(first, first + 2, first + 3);
    }
}

// The shore lies in the water's hex, but is as dark as the land to which it belongs.
bool DrawnFog::Shore(const TileGO& hex) {
    const int shade = DarknessOf(hex);
    const auto& around = hex.tile->neighbours;
    const auto isUnlike = [=](const Tile* near) { return DarknessOf(*near->tileGO) != shade; };
    if (std::ranges::none_of(around, isUnlike) || !IsSea(*hex.tile)) return false;
    int atCorner[6] = {}, lands[6] = {};
    bool hasShore = false;
    for (const Tile* near : around) {
        if (IsSea(*near)) continue;
        hasShore |= isUnlike(near);
        const QPointF way = near->tileGO->position() - hex.position();
        for (int i = 0; i < 6; ++i) {
            const QPointF apart = way - HexLayout::kCorners[i];
            if (std::hypot(apart.x(), apart.y()) > kHexSide * 1.1) continue;
            atCorner[i] += DarknessOf(*near->tileGO);
            ++lands[i];
        }
    }
    if (!hasShore) return false;
    constexpr double kOpenWater = 0.55;  // of the hex
    MapMesh& mesh = pen_.Sheet();
    if (shade > 0) pen_.Hex(hex.position(), kOpenWater, FogOf(shade));
    const auto corner = [&](int i, double size) {
        const int dark = size < 1 || lands[i % 6] == 0 ? shade : atCorner[i % 6] / lands[i % 6];
        return mesh.vertex(hex.position() + HexLayout::kCorners[i % 6] * size, pen_.white(), FogOf(dark));
    };
    for (int i = 0; i < 6; ++i) {
        const uint32_t first = corner(i, kOpenWater);
        corner(i, 1);
        corner(i + 1, 1);
        corner(i + 1, kOpenWater);
        mesh.triangle(first, first + 1, first + 2);
        mesh.triangle(first, first + 2, first + 3);
    }
    return true;
}

// In the east and west the sheet ends where the outermost corners lie: there is land between them.
void DrawnFog::ToSheetsEdge(const TileGO& hex, int east) {
    if (DarknessOf(hex) <= 0) return;
    MapMesh& mesh = pen_.Sheet();
    const auto at = [&](double x, double y) {
        return mesh.vertex(
            hex.position() + QPointF(x * east * HexLayout::kHalfWidth, y * HexLayout::kHalfHeight),
            pen_.white(), FogOf(DarknessOf(hex)));
    };
    for (const int north : {-1, 1}) {
        const uint32_t first = at(1, 0);
        at(0.5, north);
        at(1, north);
        mesh.triangle(first, first + 1, first + 2);
    }
}

// From far away the hexes of a column that are equally dark are one strip. Its ends are a little askew:
// without a graphics card clear lines may show between upright rectangles.
void DrawnFog::Strip(const QRectF& strip, QRgb colour) {
    MapMesh& mesh = pen_.Sheet();
    const QPointF askew(0, 0.1);
    const uint32_t first = mesh.vertex(strip.topLeft(), pen_.white(), colour);
    mesh.vertex(strip.topRight() + askew, pen_.white(), colour);
    mesh.vertex(strip.bottomRight() + askew, pen_.white(), colour);
    mesh.vertex(strip.bottomLeft(), pen_.white(), colour);
    mesh.triangle(first, first + 1, first + 2);
    mesh.triangle(first, first + 2, first + 3);
}

// Hexes of a column that are equally dark are drawn as one: the minimap has 60,000 of them.
void DrawnFog::Draw(std::span<const TileGO> column, int south, int north) {
    const auto dark = [&](int row) { return DarknessOf(column[size_t(row)]); };
    const auto& beside = column.front().tile->neighbours;
    const auto endsTowards = [&](int east) {
        return std::ranges::none_of(
            beside, [&](const Tile* near) { return (near->PosX - column.front().tile->PosX) * east > 0; });
    };
    const bool isFirst = endsTowards(-1), isLast = endsTowards(1);
    const bool areHexes = view_.pixels >= kHexesFrom, isSoft = view_.pixels >= kSoftFrom;
    // Every second column ends half a hex before the sheet's edge. The land runs on there, and so does the
    // fog.
    const bool endsLow = column.front().tile->PosX % 2 != 0;
    const int outermost = endsLow ? int(column.size()) - 1 : 0;
    for (int row = south; row <= north; ++row) {
        const int first = row, shade = dark(row);
        if (areHexes && isFirst) ToSheetsEdge(column[size_t(row)], -1);
        if (areHexes && isLast) ToSheetsEdge(column[size_t(row)], 1);
        if (isSoft && Shore(column[size_t(row)])) continue;
        while (!areHexes && row < north && dark(row + 1) == shade) ++row;
        if (shade <= 0) continue;
        const QRgb colour = FogOf(shade);
        const QPointF from = column[size_t(first)].position(), to = column[size_t(row)].position();
        if (areHexes) {
            pen_.Hex(from, 1, colour);
            if (isSoft) Edge(column[size_t(first)]);
        } else {
            using namespace HexLayout;
            const double west = isFirst ? kHalfWidth : kColumnStep / 2,
                         east = isLast ? kHalfWidth : kColumnStep / 2;
            const double below = !endsLow && first == outermost ? kRowStep : kHalfHeight;
            const double above = endsLow && row == outermost ? kRowStep : kHalfHeight;
            Strip({from - QPointF(west, below), to + QPointF(east, above)}, colour);
        }
    }
    if (!areHexes || outermost < south || outermost > north || dark(outermost) <= 0) return;
    const double up = endsLow ? 1 : -1;
    const QPointF beyond = column[size_t(outermost)].position() + QPointF(0, up * HexLayout::kRowStep);
    const QRgb colour = FogOf(dark(outermost));
    MapMesh& mesh = pen_.Sheet();
    const auto corner = [&](double east, double north) {
        return mesh.vertex(
            beyond + QPointF(east * HexLayout::kHalfWidth, -up * north * HexLayout::kHalfHeight),
            pen_.white(), colour);
    };
    const uint32_t corners[] = {corner(-1, 0), corner(isFirst ? -1 : -0.5, 1), corner(isLast ? 1 : 0.5, 1),
                                corner(1, 0)};
    mesh.triangle(corners[0], corners[1], corners[2]);
    mesh.triangle(corners[0], corners[2], corners[3]);
}
