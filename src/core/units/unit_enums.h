/*
 * Declares the small enums that describe a unit, with an overload of NamesOf beside those that
 * have a table of names. Each enum is stored in one byte and has its numbers fixed explicitly, and
 * the tables repeat these numbers.
 */
#pragma once

#include <cstdint>

// A declaration is enough here, since the functions only return references to it.
struct EnumNames;

enum class FacingRotations : uint8_t {
    WEST = 0,
    EAST = 1,
    NORTH = 2,
    SOUTH = 3,
    NORTH_EAST = 4,
    NORTH_WEST = 5,
    SOUTH_EAST = 6,
    SOUTH_WEST = 7
};
const EnumNames& NamesOf(FacingRotations);

// Unit::SetDefaultAuthorizedRotation takes LEFT_RIGHT to NONE as one unbroken range of valid
// choices, so a new value must not fall outside it unless that check changes too.
enum class AllowedRotations : uint8_t { NOT_SETUP = 0, LEFT_RIGHT = 1, ALL = 2, NONE = 3 };
const EnumNames& NamesOf(AllowedRotations);

enum class AvailabilityOptions : uint8_t { ALL = 0, NONE = 1, AI = 2, HUMANS = 3 };
const EnumNames& NamesOf(AvailabilityOptions);

enum class AsleepStates : uint8_t { NONE = 0, SKIP = 1, SLEEP = 2 };
const EnumNames& NamesOf(AsleepStates);

enum class DamageTypes : uint8_t { NONE = 0, SOFT = 1, HARD = 2, AIR = 3 };
const EnumNames& NamesOf(DamageTypes);

// How a unit's morale shows on its counter.
enum class MoraleStates : uint8_t { EXCELLENT = 0, GOOD = 1, NORMAL = 2, BAD = 3, AWFUL = 4 };

// One byte holds at most 255, so COMMANDER at 250 leaves little room above it.
enum class UnitCategories : uint8_t {
    DEFAULT = 0,
    INFANTRY = 5,
    INFANTRY_AT = 6,
    PROTO_INFANTRY = 7,
    ENGINEER = 10,
    MARINE = 15,
    PARATROOPER = 20,
    CAVALRY = 25,
    GARRISON = 30,
    MILITIA = 35,
    PARTISAN = 36,
    TANK = 40,
    PROTO_TANK = 41,
    ARTILLERY = 45,
    SPG_ARTY = 46,
    PROTO_ARTILLERY = 47,
    AA = 50,
    SPG_AA = 51,
    PROTO_AA = 52,
    AT = 55,
    SPG_AT = 56,
    PROTO_AT = 57,
    ARMOURED_TRAIN = 60,
    SPECIAL_UNIT = 65,
    FIGHTER = 70,
    PROTO_FIGHTER = 71,
    LIGHT_BOMBER = 75,
    PROTO_LIGHT_BOMBER = 76,
    HEAVY_BOMBER = 80,
    PROTO_HEAVY_BOMBER = 81,
    SHIP = 85,
    PROTO_SHIP = 86,
    GUNBOAT = 90,
    SUBMARINE = 95,
    DESTROYER = 100,
    LIGHT_CRUISER = 105,
    HEAVY_CRUISER = 110,
    DREADNOUGHT = 115,
    BATTLECRUISER = 120,
    BATTLESHIP = 125,
    CARRIER = 130,
    BUILDING = 200,
    COMMANDER = 250
};
const EnumNames& NamesOf(UnitCategories);
