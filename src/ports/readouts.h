// What the pointer and orders ask of the interface. Panels look by themselves at what rules have changed.
#pragma once

#include "ports/port.h"

class TileGO;
class UnitGO;
struct Unit;

namespace Readouts {

// What the pointer rests on
inline Port<void(TileGO& hex)> ShowTile{"Readouts::ShowTile"};
inline Port<void(UnitGO& unitGO)> HoverUnit{"Readouts::HoverUnit"};
inline Port<void(UnitGO& pointed)> ShowBattlePreview{
    "Readouts::ShowBattlePreview"};  // of the selected unit's attack
inline Port<void()> HideBattlePreview{"Readouts::HideBattlePreview"};

// The unit that the player commands
inline Port<void(UnitGO& unitGO)> OpenUnitStats{"Readouts::OpenUnitStats"};

inline Port<void()> SelectNextUnitToDeploy{"Readouts::SelectNextUnitToDeploy"};  // of the reserve
inline Port<void()> CloseReservePanel{"Readouts::CloseReservePanel"};
inline Port<void()> CloseHoverUnit{"Readouts::CloseHoverUnit"};
inline Port<void(const Unit& unit)> ReceivedNewHero{"Readouts::ReceivedNewHero"};  // tells the player

}  // namespace Readouts
