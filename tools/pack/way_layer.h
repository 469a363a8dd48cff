// Lays rivers, roads and railways onto a map, in the pieces that the game has. The base map tells their
// course; where no piece fits, the way goes round.
#pragma once

#include "base/grid.h"
#include "base_map.h"

#include <QHash>
#include <QSet>
#include <QString>

class WayLayer {
  public:
    // `settled` hexes take no piece: every way may enter them from any side.
    WayLayer(const BaseMap& map, const Grid<char>& settled);

    void layRiver(const BaseMap::Course& river);
    bool layRoad(const BaseMap::Course& road) { return lay(road, false); }  // false when no way was found
    bool layRailway(const BaseMap::Course& railway) { return lay(railway, true); }

    // Removes roads and railways that end in the open: ways often meet before they reach their fork. Those
    // that leave the map stay.
    void trim();

    // The piece on a hex, such as "Road4" or "River2Bridge"; null where there is none.
    QString pieceAt(int column, int row) const { return pieceOf(hexes_.at(column, row)); }

  private:
    struct Hex {
        uint8_t river = 0, road = 0, railroad = 0;  // a bit for each side, clockwise from the north
    };
    class Search;

    bool lay(const BaseMap::Course& course, bool railway);
    QList<QPoint> findWay(const BaseMap::Course& course, bool railway) const;
    int cost(const Hex& hex, int from, int to, bool railway) const;  // negative when no piece fits
    // Whether there is a piece that shows a way's end here together with the ways that it meets.
    bool joins(QPoint place, int side, bool railway) const;
    // A fork in the open moves aside from a river or another way: no piece shows the three together.
    QPoint endOf(QPoint place, bool railway);
    // The hexes where a way may end to reach a place: for a fork in the open also those of the ways that lead
    // to it.
    QSet<QPoint> endsNear(QPoint place, bool railway) const;
    // What it costs to enter a town by this side, since roads need room as well: a fourth railway branches
    // off another rather than leave the town by itself.
    int crowding(QPoint town, int side) const;
    void straighten(QPoint bend, bool railway);
    void leave(QPoint edge, bool railway);
    static QString pieceOf(const Hex& hex);
    static int sideTowards(QPoint from, QPoint to);

    const BaseMap& map_;
    const Grid<char>& settled_;
    Grid<Hex> hexes_;
    Grid<int> traffic_[2];  // roads and railways that the map wants in a hex
    QHash<QPoint, QPoint> forks_[2];
};
