#pragma once

#include <QString>

struct Tile;

// A town's airfield and harbour bear its name too: "Tobruk (Harbour)". What has no name goes by its kind.
QString NameOfTown(const Tile& tile);
