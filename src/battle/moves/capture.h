// A town changes hands.
#pragma once

struct Tile;
class UnitGO;

bool TryCaptureTile(UnitGO& unitGO, Tile& tile);
