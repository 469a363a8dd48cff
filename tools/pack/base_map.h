// A geographic base map: relief, rivers, roads, railways, towns and the owners of the land, as text files in
// content/maps/. Row 0 is the south, column 0 the west.
#pragma once

#include "base/grid.h"
#include "base/symbol.h"

#include <QList>
#include <QMap>
#include <QPoint>
#include <QString>

struct BaseMap {
    struct Course {
        QString name;  // "Lyon - Geneva", or the name of a river
        QList<QPoint> hexes;
    };
    struct Town {
        QPoint hex;
        int rank;  // 1 capital or major, 2 secondary, 3 normal
        QString name;
        QString country;
        QStringList kinds;  // city, town, village, port, factory, refinery, airfield, fort
    };

    QString title;
    int columns = 0;
    int rows = 0;
    Grid<char> terrain;
    QList<Course> rivers, roads, railways;
    QList<Town> towns;
    QMap<QString, Grid<Symbol>> owners;  // by date; the absent symbol on water

    // Throws std::runtime_error with file, line and reason.
    static BaseMap read(const QString& path);
};
