// What sets villages, towns and cities apart. Distances are in steps.
#pragma once

#include "generator/context.h"

struct SettlementRules {
    const char* name;            // of the hex
    int32_t tilesPerSettlement;  // where the land is as full as it can be
    int32_t spacing;             // steps within which there is no other settlement
    size_t choices;              // the site is drawn from so many of the best
    // Counts against sites that lie nearer to the region's anchor, or further from it, than is wanted
    float anchorDeviationWeight;
    float frontierWeight;  // speaks for sites close to other players' land
    // How far from the region's other settlements is far enough: so many steps, or that share of the map's
    // shorter side if it is more
    int32_t leastSpread;
    float spread;
    float spreadWeight;
    float crowdPenalty;  // for each settlement of the region that is rather near
};

const SettlementRules& RulesOf(ScenarioSettlementTier tier);
