// Turning rings around hexes that the player has picked or shall look at.
#pragma once

class TileGO;

void ShowRing(const TileGO& hex);
void HideRing(const TileGO& hex);
