// What a unit's record asks of its counter in the battle scene.
#pragma once

#include "ports/port.h"

class UnitGO;

namespace UnitScene {

inline Port<void(UnitGO& unit)> SetSprite{"UnitScene::SetSprite"};          // builds the counter anew
inline Port<void(UnitGO& unit)> UpdateCounter{"UnitScene::UpdateCounter"};  // refreshes its numbers
inline Port<void(UnitGO& unit, const QString& text, bool sendRPC)> DisplayXPGain{"UnitScene::DisplayXPGain"};
inline Port<void(UnitGO& unit)> DisplayLevelUp{"UnitScene::DisplayLevelUp"};
inline Port<void(UnitGO& unit)> ReceivedNewHero{"UnitScene::ReceivedNewHero"};  // tells the player
inline Port<void(UnitGO& unit)> RemoveFogOfWarAroundUnit{"UnitScene::RemoveFogOfWarAroundUnit"};
inline Port<void(UnitGO& unit)> ShowPotentialPaths{"UnitScene::ShowPotentialPaths"};
inline Port<void(UnitGO& unit, bool drawSupplyLine)> CalculateSupplyRoute{
    "UnitScene::CalculateSupplyRoute"};  // what reaches the unit
inline Port<void()> UnselectUnit{"UnitScene::UnselectUnit"};
// Of two units on a hex the other one shows again.
inline Port<void(UnitGO& unit)> ShowAlone{"UnitScene::ShowAlone"};
inline Port<void(UnitGO& unit)> Destroy{"UnitScene::Destroy"};  // takes the counter off the map

}  // namespace UnitScene
