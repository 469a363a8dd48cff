// In which copies of a unit its members take part. Each names its own in Unit::record().
#pragma once

#include "core/persistence/record.h"

namespace UnitRole {

constexpr Roles Fresh = {2};      // begins anew in a copy of the unit
constexpr Roles OfClass = {4};    // a unit of an older scenario or save takes it from its class of today
constexpr Roles Modded = {8};     // a mod's definition of a shipped class replaces it
constexpr Roles Upgraded = {16};  // whoever becomes another class takes it over
constexpr Roles Fought = {32};    // peers hear it of both who fought

}  // namespace UnitRole
