// Fixed figures of the rules, and what each option and transport makes of a unit.
#pragma once

#include "units/unit_modification.h"

#include <cstdint>

struct Database {
    static constexpr uint8_t maxEntrenchmentLevel = 3;
    static constexpr float entrenchmentDamageModifier = 0.15f;  // less damage for each level

    // Prices of options
    static constexpr int32_t politicalUnitCost = 200;
    static constexpr int32_t veteranUnitCost = 100;
    static constexpr int32_t coreUnitCost = 100;
    static constexpr int32_t winterCost = 50;
    static constexpr int32_t mountaineerCost = 50;
    static constexpr int32_t horseCost = 50;
    static constexpr int32_t motorizeCost = 100;
    static constexpr int32_t mechanizeCost = 200;
    static constexpr int32_t dropTankCost = 50;
    static constexpr int32_t rocketsCost = 50;
    static constexpr int32_t bombCost = 50;
    static constexpr int32_t torpedoCost = 50;
    static constexpr int32_t AtomBombCost = 5000;

    // Each call gives a modification of its own.
    static UnitModification coreOption();
    static UnitModification winterTrainedOption();
    static UnitModification mountaineersOption();
    static UnitModification politicalOption();
    static UnitModification atomBombOption();
    static UnitModification dropTankOption();
    static UnitModification torpedoOption();
    static UnitModification rocketsOption();
    static UnitModification bombsOption();
    static UnitModification horseTowedOption();
    static UnitModification motorizedOption();
    static UnitModification mechanizedOption();
    static UnitModification trainTransportOption();
    static UnitModification planeTransportOption();
    static UnitModification shipTransportOption();
};
