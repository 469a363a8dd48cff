// What covers the open ground, as sheets that repeat without a seam: heights, woods, fields. They hold no
// colours but light and shade; the map gives each place its own colours and says how much of each cover grows
// there.
#pragma once

#include <QImage>

namespace art {

// Red: the light on mountains, green: on hills, blue: on dunes; half is level ground. Alpha: how high a
// mountain rises.
QImage DrawHeights();
// Red: the light on trees. Green: how dense a wood must be for a tree to reach here, alpha: for the tree's
// shadow. Blue: the grain of the paper.
QImage DrawWoodland();
// Red: from green crops to ripe ones. Green: the light on crops, lanes and hedges. Blue: how wet a marsh must
// be for water to stand here. Alpha: how well people must till the land for the field.
QImage DrawFields();

}  // namespace art
