// What a unit's rules ask of its owner, who may be missing.
#pragma once

#include "core/players/player.h"
#include "core/players/policy.h"
#include "core/units/unit.h"

inline bool IsHuman(const Player* owner) {
    return owner && !owner->IsComputer;
}
inline bool OwnerHas(const Unit& unit, Policies::Type policy) {
    return unit.OwnerPlayer && unit.OwnerPlayer->HasPolicy(policy);
}
inline bool AreOwnersAllied(const Unit& a, const Unit& b) {
    return a.OwnerPlayer && a.OwnerPlayer->IsAlliedWith(b.OwnerPlayer);
}
inline bool AreOwnersAtWar(const Unit& a, const Unit& b) {
    return a.OwnerPlayer && a.OwnerPlayer->IsAtWarWith(b.OwnerPlayer);
}
