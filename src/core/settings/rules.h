// The rules of the game. Each player has his own (PlayerSettings::ownRules); a locked game keeps those of the
// player who made it (GameData::gameSettings), and a scenario may do without some. Code asks for the rule in
// force:
//
//     if (Rules::now().manpower) ...
#pragma once

#include <QString>

#include <cstdint>

struct Rules {
    static Rules& now();                     // of the open battle; without one, the player's own
    static void Impose(const Rules& rules);  // on the battle, until it ends

    bool historicalFocus = false;   // events that are bound to history happen
    bool fogOfWar = false;          // hides the areas of the map that the player's units cannot see
    bool stricterFogOfWar = false;  // the fog is cleared only around allied units and allied victory points
    bool research = false;
    bool manpower = false;         // recruiting and reinforcing costs manpower, and victory points provide it
    bool finiteManpower = false;   // realistic manpower
    bool policies = false;         // national policies bought with headquarters points
    bool weather = false;          // bad weather affects movement and air visibility
    bool partisans = false;        // partisans appear in occupied countries
    bool realisticPlanes = false;  // planes that run out of fuel crash
    bool planeMoveAfterAttack = false;
    bool noAAsupportDuringAirFight = false;  // anti-air units don't fire in air-to-air engagements
    // Tanks and mechanised infantry may move into the hex that an attacked enemy retreated from and attack
    // again.
    bool overrun = false;
    bool morale = false;               // morale gives bonuses or penalties by its level
    bool productionTakesTime = false;  // bought units wait in the reserve before they can be deployed
    bool prototypesDisabled = false;   // nobody can buy prototypes
    bool infiniteAmmoAndFuel = false;
    bool complexSupplies = false;  // realistic supplies
    bool upkeep = false;           // fielded units cost upkeep every turn
    bool zoneOfControl = false;    // land units hold enemy movement around them to one hex at a time
    bool damageReductionRepeatedAttacks = false;  // less damage to a unit that was already attacked this turn
    int32_t difficulty = 0;                       // of the computer players, 1 to 4
    int32_t winterDamage = 0;                     // attrition factor, 0 (off) to 5
    int32_t randomDamage = 0;                     // spread of damage in percent, 0 = off
};

// A rule that a scenario leaves out, by the keys of its texts.
struct LeftOutRule {
    QString name, reason;
    bool operator==(const LeftOutRule&) const = default;
};
