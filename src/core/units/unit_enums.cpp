/*
 * Pairs the enumerators of the unit enums with their names, one table for each enum. The overloads
 * of NamesOf take an enum value only to choose the table by its type; the value itself is ignored.
 * Each table is built at the first call and handed out by reference afterwards. The numbers are
 * written out by hand, so a change to an enum in the header has to be repeated here, or name and
 * value drift apart.
 */
#include "core/units/unit_enums.h"

#include "core/persistence/record.h"

// The parameter has no name because only its type matters: NamesOf(FacingRotations::WEST) and
// NamesOf(FacingRotations::EAST) return the same table. Being static, the table outlives the call,
// so callers may keep the reference.
const EnumNames& NamesOf(FacingRotations) {
    static const EnumNames names{"FacingRotations",
                                 {{"WEST", 0},
                                  {"EAST", 1},
                                  {"NORTH", 2},
                                  {"SOUTH", 3},
                                  {"NORTH_EAST", 4},
                                  {"NORTH_WEST", 5},
                                  {"SOUTH_EAST", 6},
                                  {"SOUTH_WEST", 7}}};
    return names;
}

const EnumNames& NamesOf(AllowedRotations) {
    // NONE is the last value here, not zero; zero is NOT_SETUP, the state before a rotation is
    // chosen.
    static const EnumNames names{"AllowedRotations",
                                 {{"NOT_SETUP", 0}, {"LEFT_RIGHT", 1}, {"ALL", 2}, {"NONE", 3}}};
    return names;
}

const EnumNames& NamesOf(AvailabilityOptions) {
    // Here zero is ALL, so a zeroed field means open to everyone, and NONE is 1.
    static const EnumNames names{"AvailabilityOptions", {{"ALL", 0}, {"NONE", 1}, {"AI", 2}, {"HUMANS", 3}}};
    return names;
}

const EnumNames& NamesOf(AsleepStates) {
    static const EnumNames names{"AsleepStates", {{"NONE", 0}, {"SKIP", 1}, {"SLEEP", 2}}};
    return names;
}

const EnumNames& NamesOf(DamageTypes) {
    static const EnumNames names{"DamageTypes", {{"NONE", 0}, {"SOFT", 1}, {"HARD", 2}, {"AIR", 3}}};
    return names;
}

const EnumNames& NamesOf(UnitCategories) {
    // The numbers have gaps, so an entry's place in the list is not its value: INFANTRY_AT is the
    // third entry but has the value 6. Look an entry up by its number, not by its index.
    static const EnumNames names{"UnitCategories",
                                 {{"DEFAULT", 0},
                                  {"INFANTRY", 5},
                                  {"INFANTRY_AT", 6},
                                  {"PROTO_INFANTRY", 7},
                                  {"ENGINEER", 10},
                                  {"MARINE", 15},
                                  {"PARATROOPER", 20},
                                  {"CAVALRY", 25},
                                  {"GARRISON", 30},
                                  {"MILITIA", 35},
                                  {"PARTISAN", 36},
                                  {"TANK", 40},
                                  {"PROTO_TANK", 41},
                                  {"ARTILLERY", 45},
                                  {"SPG_ARTY", 46},
                                  {"PROTO_ARTILLERY", 47},
                                  {"AA", 50},
                                  {"SPG_AA", 51},
                                  {"PROTO_AA", 52},
                                  {"AT", 55},
                                  {"SPG_AT", 56},
                                  {"PROTO_AT", 57},
                                  {"ARMOURED_TRAIN", 60},
                                  {"SPECIAL_UNIT", 65},
                                  {"FIGHTER", 70},
                                  {"PROTO_FIGHTER", 71},
                                  {"LIGHT_BOMBER", 75},
                                  {"PROTO_LIGHT_BOMBER", 76},
                                  {"HEAVY_BOMBER", 80},
                                  {"PROTO_HEAVY_BOMBER", 81},
                                  {"SHIP", 85},
                                  {"PROTO_SHIP", 86},
                                  {"GUNBOAT", 90},
                                  {"SUBMARINE", 95},
                                  {"DESTROYER", 100},
                                  {"LIGHT_CRUISER", 105},
                                  {"HEAVY_CRUISER", 110},
                                  {"DREADNOUGHT", 115},
                                  {"BATTLECRUISER", 120},
                                  {"BATTLESHIP", 125},
                                  {"CARRIER", 130},
                                  {"BUILDING", 200},
                                  {"COMMANDER", 250}}};
    return names;
}
