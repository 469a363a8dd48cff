// What sets villages, towns and cities apart. Distances are in steps.
#pragma once

#include "generator/context.h"

struct SettlementRules {
    const char* name;            // of the hex
    int32_t tilesPerSettlement;  // where the land is as full as it can be
    int32_t spacing;             // no other settlement within it
    int32_t choices;             // one of the best so many sites is taken
    float
        anchorDeviationWeight;  // against sites that lie nearer to the region's anchor or further than wanted
    float frontierWeight;       // for sites close to other players' land
    int32_t leastSpread;        // as far from the region's other settlements as is wanted, at least,
    float spread;               // or as this share of the map's shorter side
    float spreadWeight;
    float crowdPenalty;  // for each settlement of the region that is rather near
};

const SettlementRules& RulesOf(ScenarioSettlementTier tier);
