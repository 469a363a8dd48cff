// Rule switches that a game carries with it.
#pragma once

#include <cstdint>

class RecordType;
struct PlayerSettings;

// The rules of one session, stored in its save.
struct GameSettings {
    static const RecordType& record();
    static GameSettings Of(const PlayerSettings& settings);  // the player's own rules

    bool isBackup = false;    // never set; older programs marked their copy of the player's rules with it
    bool saveLocked = false;  // the game's rules are locked
    bool historicalFocusON = false;               // ISHistoricalFocus
    bool fogOfWarON = false;                      // IsFogOfWar
    bool researchON = false;                      // TechTree
    bool manpowerON = false;                      // Manpower
    bool policiesON = false;                      // Policies
    bool weatherON = false;                       // IsWeather
    bool partisansON = false;                     // Partisans
    bool realisticPlanesON = false;               // RealisticPlanes
    bool overrunON = false;                       // Overrun
    bool moraleON = false;                        // IsMorale
    bool productionTakesTimeON = false;           // ProductionTakesTime
    bool infiniteAmmoAndFuelON = false;           // IsInfiniteAmmoAndFuel
    bool complexSuppliesON = false;               // ComplexSupplies
    bool planeMoveAfterAttackON = false;          // OneMoreTilePlanes
    bool zoneOfControlON = false;                 // ZoneOfControl
    bool upkeepON = false;                        // Upkeep
    bool damageReductionRepeatedAttacks = false;  // DamageReductionRepeatedAttacks
    bool finiteManpower = false;                  // FiniteManpower
    bool prototypesDisabled = false;              // PrototypesDisabled
    bool noAAsupportDuringAirFight = false;       // NoAAsupportDuringAirFight
    bool stricterFogOfWar = false;                // StricterFogOfWar
    int32_t difficultyValue = 0;                  // DifficultyLevel
    int32_t winterDamageValue = 0;                // WinterDamageValue
    int32_t randomDamageValue = 0;                // RandomDamageModifier
};
