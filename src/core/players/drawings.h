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

    uint8_t Width = 0;                // times 100
    std::vector<uint8_t> Color;       // red, green and blue
    std::vector<Grid<float>> Points;  // one 1-by-2 array per point
    LineObject* lineObject = nullptr;
};

// A tracing image laid over the map.
struct OverlaySettings {
    static const RecordType& record();

    bool IsSet() const { return !Path.isEmpty(); }

    float PosX = 0;
    float PosY = 0;
    float Scale = 0;
    float Opacity = 0;
    QString Path;  // by which this device finds the image file; none when there is no image
};
