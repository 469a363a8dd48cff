// The ground and the pictures of a block of hexes.
#pragma once

#include "base/symbol.h"
#include "host/atlas.h"
#include "view/map_mesh.h"

#include <QRect>

#include <array>

struct Map;

// The pictures of terrain: an atlas a season.
class TerrainAtlases {
  public:
    static constexpr int kSeasons = 3;
    static std::shared_ptr<const TerrainAtlases> load(
        const QString& contentFolder);  // none when one is missing

    const Atlas& atlas(int season) const { return *atlases_[size_t(season)]; }
    static int seasonOf(Symbol season);  // 0 summer, 1 winter, 2 desert

  private:
    std::array<std::shared_ptr<const Atlas>, kSeasons> atlases_;
};

struct TerrainBlock {
    MapMesh ground;                                          // coloured, under a paper texture that repeats
    std::array<MapMesh, TerrainAtlases::kSeasons> pictures;  // over it
};

// `hexes` in columns and rows; it may reach over the map's edge.
TerrainBlock BuildTerrain(const Map& map, const TerrainAtlases& atlases, const QRect& hexes);
