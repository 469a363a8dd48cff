// What a player draws on the map or lays over it.
#pragma once

#include "base/grid.h"

#include <QString>

#include <cstdint>
#include <vector>

class RecordType;
class LineObject;

// One line of the drawing tool.
struct LineData {
    static const RecordType& record();

    uint8_t Width = 0;                // line width times 100, truncated
    std::vector<uint8_t> Color;       // three bytes
    std::vector<Grid<float>> Points;  // one 1-by-2 array per point
    LineObject* lineObject = nullptr;
};

// A tracing image laid over the map.
struct OverlaySettings {
    static const RecordType& record();

    float PosX = 0;     // horizontal position of the tracing image
    float PosY = 0;     // vertical position
    float Scale = 0;    // scale factor
    float Opacity = 0;  // opacity
    QString Path;       // path of the image file
};
