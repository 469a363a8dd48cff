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
        int rank = 0;          // 1 for capitals, which may lie over counters
        QRectF lies;           // on the map, once it is laid; empty when there is no room
        bool isWorks = false;  // beside a town, whose name they bear
    };

    // `pixels` for one unit of the map, `area` that the camera sees.
    PlaceNames(const QRectF& area, double pixels);
    // By a flag or a counter, on the map; nothing is written over what is read itself.
    void Take(const QRectF& space, bool isRead = false);
    void Lay(std::vector<Name>& names);

  private:
    static constexpr uint8_t kRead = 255;
    static constexpr int kCell = 4;  // pixels; coarse enough to be quick
    QRect CellsOf(const QRectF& space) const;
    int Taken(const QRect& cells) const;
    void Mark(const QRect& cells, uint8_t value);

    double pixels_;
    QPoint first_;  // the south-western cell, counted from the map's corner so that a pan changes nothing
    int columns_ = 0, rows_ = 0;
    std::vector<uint8_t> cells_;
};
