/*
 * Turns a rectangle of hexes into one triangle mesh whose vertices carry the ground's colours and
 * features as bytes. BuildLand cuts the rectangle to the map and a margin, the builder's
 * constructor samples the land, each hex then adds a fan of triangles, and the finished mesh is
 * moved out. All sampling has to be done before the first fan, since a fan also reads the land of
 * its neighbours.
 */
#include "view/land_mesh.h"

#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "view/countryside.h"
#include "view/terrain_look.h"

#include <cmath>
#include <optional>

namespace {

// Clamped first, because a value outside 0 to 1 would not fit a byte; 0.5 becomes 128.
uint8_t Byte(float value) {
    return uint8_t(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

LandVertex Vertex(QPointF place, const Land& land) {
    const auto feature = [&](Land::Feature which) { return Byte(land.features[which]); };
    return {float(place.x()),
            float(place.y()),
            {Byte(land.soil[0]), Byte(land.soil[1]), Byte(land.soil[2]), feature(Land::Snowy)},
            {feature(Land::Mountain), feature(Land::Hill), feature(Land::Dunes), feature(Land::Wet)},
            {Byte(land.trees[0]), Byte(land.trees[1]), Byte(land.trees[2]), feature(Land::Winter)},
            {feature(Land::Wood), feature(Land::Tilled), 0, 0}};
}

class LandBuilder {
  public:
    // The sampled area is one hex larger on each side than `hexes`, so that the outermost fans
    // find their neighbours too.
    LandBuilder(const Map& map, const Countryside& countryside, const QRect& hexes)
        : map_(map), area_(hexes.adjusted(-1, -1, 1, 1)), lands_(area_.width(), area_.height()) {
        for (int column = area_.left(); column <= area_.right(); ++column) {
            for (int row = area_.top(); row <= area_.bottom(); ++row) {
                // Beyond the map the nearest tile stands in: column -1 takes the land of column 0.
                const int inColumn = std::clamp(column, 0, map.SizeX - 1),
                          inRow = std::clamp(row, 0, map.SizeY - 1);
                const Tile* tile = map.FindTile(inColumn, inRow);
                // Water leaves its cell empty, and at() then answers with null.
                if (!tile || TerrainLook::IsWater(*tile)) continue;
                lands_.at(column - area_.left(), row - area_.top()) = countryside.At(map, inColumn, inRow);
            }
        }
    }

    // Six triangles around the centre. A corner takes the mean of the three hexes that meet there, so that
    // the ground has no edges; under a coast lies the land next to it.
    void hex(int column, int row) {
        const Land* around[6];
        int count = 0;
        for (int side = 0; side < 6; ++side) {
            const QPoint next = HexLayout::Neighbour(column, row, side);
            around[side] = at(next.x(), next.y());
            count += around[side] != nullptr;
        }
        const Land* own = at(column, row);
        // Water with no land around it gets no triangles.
        if (!own && !count) return;
        // Water beside land takes the mean of its land neighbours; with two of them each weighs a
        // half.
        Land middle = own ? *own : Land();
        for (int side = 0; !own && side < 6; ++side) {
            if (around[side]) middle.Add(*around[side], 1.0f / float(count));
        }
        const QPointF centre = HexLayout::Centre(column, row);
        const auto first = uint32_t(mesh_.vertices.size());
        mesh_.vertices.push_back(Vertex(centre, middle));
        for (int corner = 0; corner < 6; ++corner) {
            // Corner 5 lies between sides 5 and 0, hence the remainder. This relies on HexLayout
            // numbering sides and corners to match.
            const Land* meeting[] = {own, around[corner], around[(corner + 1) % 6]};
            // The weights are shares of the land that is there, so water doesn't thin the mean.
            // Where none of the three is land, the corner takes the values of the middle.
            const auto lands =
                std::count_if(std::begin(meeting), std::end(meeting), [](auto* land) { return land; });
            Land mean;
            for (const Land* land : meeting) {
                if (land) mean.Add(*land, 1.0f / float(lands));
            }
            // The hex is a little wider than it should be, so that no crack shows between two.
            mesh_.vertices.push_back(
                Vertex(centre + HexLayout::kCorners[corner] * 1.003, lands ? mean : middle));
        }
        // The centre is at `first`, the corners follow it; the last triangle closes the ring with
        // first + 6 and first + 1.
        for (uint32_t corner = 0; corner < 6; ++corner) {
            mesh_.indices.insert(mesh_.indices.end(),
                                 {first, first + 1 + corner, first + 1 + (corner + 1) % 6});
        }
    }

    LandMesh take() { return std::move(mesh_); }

  private:
    // Null for water as well as for hexes outside the sampled area.
    const Land* at(int column, int row) const {
        const int x = column - area_.left(), y = row - area_.top();
        return lands_.contains(x, y) && lands_.at(x, y) ? &*lands_.at(x, y) : nullptr;
    }

    const Map& map_;
    QRect area_;
    Grid<std::optional<Land>> lands_;
    LandMesh mesh_;
};

}  // namespace

LandMesh BuildLand(const Map& map, const Countryside& countryside, const QRect& hexes) {
    // One hex of margin on each side: a map of 10 columns allows columns -1 to 10.
    const QRect onMap = hexes & QRect(-1, -1, map.SizeX + 2, map.SizeY + 2);
    LandBuilder builder(map, countryside, onMap);
    for (int column = onMap.left(); column <= onMap.right(); ++column) {
        for (int row = onMap.top(); row <= onMap.bottom(); ++row) builder.hex(column, row);
    }
    return builder.take();
}
