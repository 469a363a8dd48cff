// Every picture of the map by its name.
#pragma once

#include "terrain.h"

#include <QMap>

namespace art {

struct Picture {
    QString name;  // such as "Road4", or "City destroyed"
    std::function<void(Canvas&)> draw;
    // The map shows the variants of a picture by turns, so that no pattern repeats in sight.
    int variants = 1;
};

// The pictures in a season's folder.
QList<Picture> TerrainPictures(Season season);

}  // namespace art
