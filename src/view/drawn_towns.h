// The flags of towns, and the names for which there is room.
#pragma once

#include "view/map_pen.h"
#include "view/place_names.h"

class TileGO;
struct VPFlag;

class DrawnTowns {
  public:
    explicit DrawnTowns(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    // Decides which of these hexes are named, and where. `taken` is where counters stand, `strengths` where
    // units' strengths are written. With a `presence` below 1 names step back behind those of countries.
    void Lay(const std::vector<const TileGO*>& hexes, const std::vector<QRectF>& taken,
             const std::vector<QRectF>& strengths, float presence);
    void DrawFlags();
    void DrawNames();

  private:
    QFont FontOf(int rank) const;
    QRectF FlagSpace(const TileGO& hex) const;
    double FlagScale(const TileGO& hex) const;
    void Flags(const TileGO& hex);
    void Flag(const VPFlag& flag, double enlarged);

    MapPen& pen_;
    const SceneView& view_;
    std::vector<const TileGO*> flagged_;
    std::vector<PlaceNames::Name> names_;
    float presence_ = 1;
};
