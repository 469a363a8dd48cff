// Fixed figures of the rules, and what each option and transport makes of a unit.
#pragma once

#include "base/ordered.h"
#include "base/symbol.h"
#include "core/units/unit_modification.h"

#include <cstdint>
#include <memory>
#include <vector>

struct Tile;
struct Unit;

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

    // What editors offer
    static const std::vector<Symbol> seasons;
    static const std::vector<Symbol> factions;
    static const std::vector<Symbol> ideologies;
    static const std::vector<Symbol> unitTypes;
    static const std::vector<Symbol> unitFilters;
    static const std::vector<Symbol> NATOtypes;

    // Nations, those of the active mods too, and the classes of their size. A nation in no class is of middle
    // size; Player::IsMajor() and its like answer for a player.
    static std::vector<Symbol> Countries();  // "None" first
    static OrderedSet<Symbol> Majors();
    static OrderedSet<Symbol> Minors();
    static OrderedSet<Symbol> NavalMajors();
    static OrderedSet<Symbol> NavalMinors();

    // Entries of the catalogues, or none
    static std::shared_ptr<Unit> TryGetUnit(Symbol name, Symbol country);  // a copy of a shipped one
    static std::shared_ptr<Tile> TryGetTile(Symbol name, Symbol season);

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
