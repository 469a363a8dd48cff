// Where a map's towns stand, with their harbours, works and airfields, and the towns that a scenario adds.
#pragma once

#include "base/grid.h"
#include "base_map.h"
#include "scenario.h"

struct Place {
    QPoint hex;
    QString kind;  // of terrain, by its name in the catalogue
    QString name;  // the name of its town
    QPoint town;   // the hex of its town, which has the same owner
    int rank;
    QString country;
};

struct Places {
    Places(const Scenario& scenario, const BaseMap& base);

    // A town, then its port, works and airfield.
    QList<const Place*> of(const QString& town) const;
    // The same for a line of the source that needs the town; throws a SourceError where there is none.
    QList<const Place*> known(int line, const QString& town) const;

    QList<Place> all;
    Grid<char> settled;  // hexes that the places take
};
