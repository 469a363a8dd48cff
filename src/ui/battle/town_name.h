#pragma once

#include <QString>

struct Tile;

// A town's airfield and harbour bear the town's name too: "Tobruk (Harbour)". A place without a name goes by
// its kind.
QString NameOfTown(const Tile& tile);
