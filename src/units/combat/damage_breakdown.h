// Where the damage of a shot came from: each modifier adds what it changed to one of these lines.
#pragma once

#include "units/unit.h"

// Pointers to members, so that one loop can reach these lines of a unit as `unit.*line`, whatever
// they are called. They fit only int32_t members of Unit. A new line is not part of such a loop
// until it is added here. Being inline, the table is one and the same wherever the header is
// included.
inline constexpr int32_t Unit::*kBreakdownLines[] = {
    &Unit::HPbreakdown,
    &Unit::baseDamageBreakdown,
    &Unit::veterancyBreakdown,
    &Unit::moraleBreakdown,
    &Unit::heroBreakdown,
    &Unit::generalBreakdown,
    &Unit::entrenchmentBreakdown,
    &Unit::reconBreakdown,
    &Unit::combinedArmsBreakdown,
    &Unit::encirclementBreakdown,
    &Unit::flamethrowerBreakdown,
    &Unit::riverBreakdown,
    &Unit::terrainBreakdown,
    &Unit::hillBreakdown,
    &Unit::landingBreakdown,
    &Unit::mountaineerBreakdown,
    &Unit::subVSlandingCraftBreakdown,
    &Unit::shipVSgroundUnitsBreakdown,
    &Unit::heavyBomberVSshipsWithoutTorpedoBreakdown,
    &Unit::torpedoBreakdown,
    &Unit::destroyerVSsubmergedSubBreakdown,
    &Unit::armourBreakdown,
    &Unit::terrainArmouredBreakdown,
    &Unit::policyBreakdown,
    &Unit::politicalUnitsBreakdown,
    &Unit::biomeBreakdown,
    &Unit::repeatedAttacksBreakdown,
    &Unit::weatherBreakdown,
    &Unit::othersBreakdown,
};
