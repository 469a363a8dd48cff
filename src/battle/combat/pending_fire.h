// Shots that wait for a moment, so that the player can follow what led to them. The game doesn't go on
// without them: they fall before the next unit acts, before the turn ends and before the game is written.
#pragma once

class UnitGO;

namespace PendingFire {

using Shot = void (*)(UnitGO& gun, UnitGO& target);  // both units may have changed since Add
void Add(UnitGO& gun, UnitGO& target, Shot shot);
void Fire(const UnitGO* gun, const UnitGO* target);  // the shot of this pair, if it still waits
void FireAll();

}  // namespace PendingFire
