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
        QRectF lies;           // on the map, once it is laid; empty when there is no room
        bool isWorks = false;  // beside a town, whose name they bear
    };

    // `pixels` for one unit of the map, `area` that the camera sees.
    PlaceNames(const QRectF& area, double pixels);
    void Take(const QRectF& space);  // by a flag or a counter, on the map
    void Keep(const QRectF& space);  // for a figure: a capital's name lies over it only when all else is full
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
