// The parts of which the pictures of hexes are made. Each function adds one to the canvas.
#pragma once

#include "canvas.h"

#include <QList>

namespace art {

void DrawPlain(Canvas& canvas);
void DrawWoods(Canvas& canvas, int trees, double apart, bool jungle);
void DrawHills(Canvas& canvas);
void DrawMountains(Canvas& canvas);
void DrawMarsh(Canvas& canvas);
void DrawBocage(Canvas& canvas);
void DrawDunes(Canvas& canvas);
void DrawRocks(Canvas& canvas);

// Water over the whole hex but for a strip of land along the sides in the mask: 1 north, 2 south, 4
// north-west, 8 north-east, 16 south-west, 32 south-east. A lake has land on all six.
void DrawWater(Canvas& canvas, int landMask, bool frozen);

// Water that laps over the land along these sides (one bit a side, clockwise from the north): a harbour has
// no coast of its own, for the sea reaches right up to it.
void DrawShore(Canvas& canvas, int waterSides);

enum class Way { Road, Railroad, River };
// A way that joins these sides through the middle of the hex; with one side it ends in the middle.
void DrawWay(Canvas& canvas, Way way, const QList<int>& sides);
// Where a river enters the sea: water across the strip of land that a coast has along this side.
void DrawMouth(Canvas& canvas, int side);
void DrawBridge(Canvas& canvas, int fromSide, int toSide, bool railroad, bool destroyed);

enum class Place { Village, Town, City, Factory, Refinery, Airport, Trench, Fort, Camp, Convoy, Roadstead };
void DrawPlace(Canvas& canvas, Place place, bool destroyed);
void DrawHarbour(Canvas& canvas, int seaSide, bool small, bool destroyed);

}  // namespace art
