// The words by which rules know units: movement classes, families, and words in the names of classes.
#pragma once

#include "base/symbol.h"

namespace UnitTypes {

inline const Symbol Infantry("Infantry");
inline const Symbol Tank("Tank");
inline const Symbol Artillery("Artillery");
inline const Symbol AA("AA");
inline const Symbol Plane("Plane");
inline const Symbol Boat("Boat");

}  // namespace UnitTypes

namespace UnitFilters {

inline const Symbol Infantry("FilterInfantry");
inline const Symbol Tank("FilterTank");
inline const Symbol Antitank("FilterAntitank");
inline const Symbol Artillery("FilterArtillery");
inline const Symbol AA("FilterAA");
inline const Symbol Fighter("FilterFighter");
inline const Symbol CAS("FilterCAS");
inline const Symbol Bomber("FilterBomber");
inline const Symbol Boat("FilterBoat");
inline const Symbol Building("FilterBuilding");

}  // namespace UnitFilters

// For rules that run often. Rarely asked ones search the name itself.
namespace UnitWords {

inline const WordTest HasGarrison("garrison");
inline const WordTest HasMilitia("militia");
inline const WordTest HasVolkssturm("volkssturm");
inline const WordTest HasMarines("marines");
inline const WordTest HasCommando("commando");
inline const WordTest HasBunker("bunker");
inline const WordTest HasLight("light");
inline const WordTest HasHeavy("heavy");
inline const WordTest HasBattle("battle");
inline const WordTest HasDestroyer("destroyer");
inline const WordTest HasCruiser("cruiser");

}  // namespace UnitWords
