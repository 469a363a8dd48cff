// In which copies of a unit its members take part. Each member names its roles in Unit::record().
#pragma once

#include "core/persistence/record.h"

namespace UnitRole {

constexpr Roles Fresh = {2};      // begins anew in a copy of the unit
constexpr Roles OfClass = {4};    // a unit of an older scenario or save takes it from its class of today
constexpr Roles Modded = {8};     // a mod's definition of a shipped class replaces it
constexpr Roles Upgraded = {16};  // a unit that is upgraded takes it over from its new class
constexpr Roles Fought = {32};    // peers hear it of both units after a fight

}  // namespace UnitRole
