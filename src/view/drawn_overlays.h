// What lies over the map for the player who commands: reach, ranges, ways, targets; and what rises from a
// fight.
#pragma once

#include "view/map_pen.h"

#include <QPoint>
#include <QSet>

class Board;
class TileGO;
class UnitGO;
struct FloatingText;
struct HexCover;
struct SupplyLine;

class DrawnOverlays {
  public:
    explicit DrawnOverlays(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    // In this order, from the lowest to the highest; counters stand between the ways and the marks.
    void DrawSupplies();
    void DrawHexes(const Board& board);
    void DrawWays(const Board& board);
    void DrawMarks(const Board& board);

  private:
    void Hatch(QPointF centre, int lack);
    void Cover(const HexCover& cover);
    void ReachOutline(const Board& board);
    void AreaOutline(const QSet<QPoint>& inside);  // hexes by column and row
    void Surround(const QSet<QPoint>& inside, double strength, QRgb colour);
    void SupplyWay(const SupplyLine& line);
    void Way(const std::vector<TileGO*>& path);
    void Selection(const Board& board);
    void Targets(const Board& board);
    void Buildings();
    void Objectives();
    void SmallObjectives();
    void Signs(const Board& board);
    void Waypoints(const UnitGO& walker);
    void Rising(const FloatingText& text);

    MapPen& pen_;
    const SceneView& view_;
};
