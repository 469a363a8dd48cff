// What covers the open ground, as sheets that repeat without a seam: heights, woods, fields. They hold no
// colours but light and shade; the map gives each place its own colours and says how much of it grows there.
#pragma once

#include <QImage>

namespace art {

// Red: the light on mountains, green: on hills, blue: on dunes; half is level ground. Alpha: how high a
// mountain rises.
QImage DrawHeights();
// Red: the light on trees. Green: how dense a wood must be for the tree to stand. Blue: the grain of the
// paper. Alpha: how wet a marsh must be for its water.
QImage DrawWoodland();
// Red: green crops to ripe ones. Green: the crop's light. Blue: lanes and hedges between fields. Alpha: how
// well people must till the land for the field.
QImage DrawFields();

}  // namespace art
