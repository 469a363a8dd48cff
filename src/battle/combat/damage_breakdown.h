// What one shot would do, and where its damage comes from: each modifier adds what it changed to one of the
// lines.
#pragma once

#include <cstdint>

struct Unit;
class UnitGO;

// Every field starts at 0, so a line that no modifier touched still reads 0. Lines are signed
// because a modifier may also take damage away, as the negative shares in the policy table do.
struct PotentialDamage {
    // GetPotentialDamage returns this struct by value and leaves the units alone. A caller that
    // really fires has to copy this number into the attacker's own FinalDamage before the attack,
    // as FireAtParatroopers does.
    int32_t FinalDamage = 0;
    int32_t baseDamage = 0;  // the attack value that fits the target
    int32_t baseDamageMinusArmour = 0;

    int32_t HPbreakdown = 0;
    // ApplyPoliciesDamageModifier reads this line back for the Improved_AP_shells bonus, so it
    // must be filled before the policies run. While it is still 0, that bonus is 0 too.
    int32_t baseDamageBreakdown = 0;
    int32_t veterancyBreakdown = 0;
    int32_t moraleBreakdown = 0;
    int32_t heroBreakdown = 0;
    int32_t generalBreakdown = 0;
    int32_t entrenchmentBreakdown = 0;
    int32_t reconBreakdown = 0;
    int32_t combinedArmsBreakdown = 0;
    int32_t encirclementBreakdown = 0;
    int32_t flamethrowerBreakdown = 0;
    int32_t riverBreakdown = 0;
    int32_t terrainBreakdown = 0;
    int32_t hillBreakdown = 0;
    int32_t landingBreakdown = 0;
    int32_t mountaineerBreakdown = 0;
    int32_t subVSlandingCraftBreakdown = 0;
    int32_t shipVSgroundUnitsBreakdown = 0;
    int32_t heavyBomberVSshipsWithoutTorpedoBreakdown = 0;
    int32_t torpedoBreakdown = 0;
    int32_t destroyerVSsubmergedSubBreakdown = 0;
    int32_t armourBreakdown = 0;
    int32_t terrainArmouredBreakdown = 0;
    int32_t policyBreakdown = 0;
    int32_t politicalUnitsBreakdown = 0;
    int32_t biomeBreakdown = 0;
    int32_t repeatedAttacksBreakdown = 0;
    int32_t weatherBreakdown = 0;
    int32_t othersBreakdown = 0;

    using Line = int32_t PotentialDamage::*;
};

// Lets code walk the breakdown by member pointer instead of naming each field. It holds every
// field whose name ends in Breakdown, in the order of declaration, and leaves out the three totals
// above them. The compiler doesn't compare the two lists, so a new line of the breakdown must be
// added here by hand.
inline constexpr PotentialDamage::Line kBreakdownLines[] = {
    &PotentialDamage::HPbreakdown,
    &PotentialDamage::baseDamageBreakdown,
    &PotentialDamage::veterancyBreakdown,
    &PotentialDamage::moraleBreakdown,
    &PotentialDamage::heroBreakdown,
    &PotentialDamage::generalBreakdown,
    &PotentialDamage::entrenchmentBreakdown,
    &PotentialDamage::reconBreakdown,
    &PotentialDamage::combinedArmsBreakdown,
    &PotentialDamage::encirclementBreakdown,
    &PotentialDamage::flamethrowerBreakdown,
    &PotentialDamage::riverBreakdown,
    &PotentialDamage::terrainBreakdown,
    &PotentialDamage::hillBreakdown,
    &PotentialDamage::landingBreakdown,
    &PotentialDamage::mountaineerBreakdown,
    &PotentialDamage::subVSlandingCraftBreakdown,
    &PotentialDamage::shipVSgroundUnitsBreakdown,
    &PotentialDamage::heavyBomberVSshipsWithoutTorpedoBreakdown,
    &PotentialDamage::torpedoBreakdown,
    &PotentialDamage::destroyerVSsubmergedSubBreakdown,
    &PotentialDamage::armourBreakdown,
    &PotentialDamage::terrainArmouredBreakdown,
    &PotentialDamage::policyBreakdown,
    &PotentialDamage::politicalUnitsBreakdown,
    &PotentialDamage::biomeBreakdown,
    &PotentialDamage::repeatedAttacksBreakdown,
    &PotentialDamage::weatherBreakdown,
    &PotentialDamage::othersBreakdown,
};

// The kind of shot to forecast. A caller that names none gets Attack, as the anti-aircraft fire at
// paratroopers does.
enum class Fire { Attack, Answer, Support };
// A forecast changes nothing; only attacks store it, in `Unit::FinalDamage`.
PotentialDamage GetPotentialDamage(const Unit& attacker, const UnitGO* target, Fire fire = Fire::Attack);
