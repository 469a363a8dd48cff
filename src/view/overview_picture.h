// The whole map as one small picture: what the camera shows from far away, and the minimap.
#pragma once

#include <QImage>

struct Map;

// `pixels` for one unit of the map.
QImage DrawOverview(const Map& map, double pixels);
