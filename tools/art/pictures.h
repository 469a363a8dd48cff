// Every picture of the map by its name.
#pragma once

#include "terrain.h"

#include <QMap>

namespace art {

struct Picture {
    QString name;  // such as "Road4", or "City destroyed"
    std::function<void(Canvas&)> draw;
    // Looks of the same thing: the map takes turns, so that no pattern repeats in sight.
    int variants = 1;
};

// What a season's folder holds.
QList<Picture> TerrainPictures(Season season);

}  // namespace art
