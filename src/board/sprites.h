// Which picture stands for a hex, a unit, a hero or a nation: one of the active mods', else a packaged one,
// else the one that stands for all of its kind.
#pragma once

#include "base/symbol.h"
#include "host/assets.h"

#include <QColor>

struct Hero;
struct Player;
struct Tile;
struct Unit;

namespace Utils {

// Woods have three looks; one is drawn at random unless the caller names it.
Sprite GetTileSprite(const Tile& tile, int look = 0);
// The picture's name below the season's folder: "Plain", "Frozen/Sea", "ThickForest2".
QString GetTileSpriteName(const Tile& tile, int look);

Sprite GetUnitSprite(const Unit& unit);  // drawn on the counter
// The counter itself, in a nation's colours. Lists of units to buy name the nation that buys.
Sprite GetUnitBackground(const Unit& unit, Symbol notOriginalCountry = {});
Sprite GetHeroIconSprite(const Unit& unit);
Sprite GetModdedHeroSprite(const Hero& hero);
Sprite GetPoliticalSprite(const Unit& unit);
Sprite GetFlagSprite(Symbol country);
Sprite GetFlagSprite(const Player& player);

// The colour in a picture's middle, which tells a counter's nation; `otherwise` for a picture that isn't
// there.
QColor MiddleOf(const Sprite& sprite, const QColor& otherwise);

}  // namespace Utils
