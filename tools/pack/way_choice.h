// Which of a base map's ways become railways and which roads: both side by side would cover the land.
#pragma once

#include "base_map.h"

struct WayChoice {
    explicit WayChoice(const BaseMap& map);

    QList<BaseMap::Course> railways, roads;
};
