// Decides which places are named and where their names stand: the great ones first, none over another, over a
// flag or over a counter.
#pragma once

#include <QRectF>
#include <QString>

#include <cstdint>
#include <vector>

class PlaceNames {
  public:
    struct Name {
        QString text;
        QPointF place;         // of the town, on the map
        QSizeF size;           // on the screen, in pixels
        int rank = 0;          // 1 for capitals, which are named always
        QRectF lies;           // on the map, once the name is laid; empty when there is no room
        bool isWorks = false;  // beside a town, whose name the works bear
    };

    // `area` is what the camera sees, with `pixels` of the screen for one unit of the map.
    PlaceNames(const QRectF& area, double pixels);
    void Take(const QRectF& space);  // taken by a flag or a counter, on the map
    // For a unit's strength: a capital's name lies over it only when all else is full.
    void Keep(const QRectF& space);
    void Lay(std::vector<Name>& names);

  private:
    enum Cell : uint8_t { Free, Taken, Kept, Written };
    static constexpr int kCell = 4;  // pixels; coarse enough to be quick
    QRect CellsOf(const QRectF& space) const;
    double TakenShare(const QRect& cells) const;
    void Mark(const QRectF& space, Cell cell);

    double pixels_;
    QPoint first_;  // the south-western cell, counted from the map's corner so that a pan changes nothing
    int columns_ = 0, rows_ = 0;
    std::vector<Cell> cells_;
};
