// What lies on the land and in the sea of a block of hexes, as pictures: coasts, ways, towns.
#pragma once

#include "host/atlas.h"
#include "view/map_mesh.h"

#include <QRect>

#include <array>

struct Map;
struct Tile;

// The pictures of terrain: an atlas a season.
class TerrainAtlases {
  public:
    static constexpr int kSeasons = 3;
    // None when one is missing.
    static std::shared_ptr<const TerrainAtlases> load(const QString& contentFolder);

    const Atlas& atlas(int season) const { return *atlases_[size_t(season)]; }
    static int seasonOf(const Tile& tile);  // 0 summer, 1 winter, 2 desert

  private:
    std::array<std::shared_ptr<const Atlas>, kSeasons> atlases_;
};

using TerrainPictures = std::array<MapMesh, TerrainAtlases::kSeasons>;

// `hexes` in columns and rows; it may reach over the map's edge.
TerrainPictures BuildTerrain(const Map& map, const TerrainAtlases& atlases, const QRect& hexes);
// A faint line around every hex, across a picture of the line.
MapMesh BuildGrid(const Map& map, const QRect& hexes);
// The sheet's margin covers the half hexes at its edge. Drawn once for a map, with a white picture.
MapMesh BuildSheetEdge(const Map& map);
