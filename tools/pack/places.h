// Where a map's towns stand, with their harbours, works and airfields, and what a scenario adds on the way
// in.
#pragma once

#include "base/grid.h"
#include "base_map.h"
#include "scenario.h"

struct Place {
    QPoint hex;
    QString kind;  // a name of the catalogue
    QString name;  // of its town
    QPoint town;   // whose hands it is in with it
    int rank;
    QString country;
};

struct Places {
    Places(const Scenario& scenario, const BaseMap& base);

    // A town first, then what belongs to it.
    QList<const Place*> of(const QString& town) const;
    // The same for a line of the source that needs the town; throws a SourceError where there is none.
    QList<const Place*> known(int line, const QString& town) const;

    QList<Place> all;
    Grid<char> settled;  // hexes that they take
};
