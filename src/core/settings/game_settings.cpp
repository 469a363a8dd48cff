/*
 * Lists the fields of a game's rules under the names they have in its save, in one table that is
 * built once and shared by all callers.
 */
#include "core/settings/game_settings.h"

#include "core/persistence/record.h"

// The result refers to a local static, which is built on the first call and lives until the
// program ends, so callers may keep the reference.
const RecordType& GameSettings::record() {
    // The texts are the stored names and differ from the members: research is written as
    // "researchON", difficulty as "difficultyValue". Renaming a member is harmless, but changing a
    // text cuts the link to saves already written. A new member of Rules needs its own line here,
    // and another in PlayerSettings::record().
    static const RecordType type = RecordType::of<GameSettings>(
        "GameSettings", RecordType::Structure,
        {
            Field("isBackup", &GameSettings::isBackup),
            Field("saveLocked", &GameSettings::saveLocked),
            Field("historicalFocusON", &GameSettings::historicalFocus),
            Field("fogOfWarON", &GameSettings::fogOfWar),
            Field("researchON", &GameSettings::research),
            Field("manpowerON", &GameSettings::manpower),
            Field("policiesON", &GameSettings::policies),
            Field("weatherON", &GameSettings::weather),
            Field("partisansON", &GameSettings::partisans),
            Field("realisticPlanesON", &GameSettings::realisticPlanes),
            Field("overrunON", &GameSettings::overrun),
            Field("moraleON", &GameSettings::morale),
            Field("productionTakesTimeON", &GameSettings::productionTakesTime),
            Field("infiniteAmmoAndFuelON", &GameSettings::infiniteAmmoAndFuel),
            Field("complexSuppliesON", &GameSettings::complexSupplies),
            Field("planeMoveAfterAttackON", &GameSettings::planeMoveAfterAttack),
            Field("zoneOfControlON", &GameSettings::zoneOfControl),
            Field("upkeepON", &GameSettings::upkeep),
            Field("damageReductionRepeatedAttacks", &GameSettings::damageReductionRepeatedAttacks),
            Field("finiteManpower", &GameSettings::finiteManpower),
            Field("prototypesDisabled", &GameSettings::prototypesDisabled),
            Field("noAAsupportDuringAirFight", &GameSettings::noAAsupportDuringAirFight),
            Field("stricterFogOfWar", &GameSettings::stricterFogOfWar),
            Field("difficultyValue", &GameSettings::difficulty),
            Field("winterDamageValue", &GameSettings::winterDamage),
            Field("randomDamageValue", &GameSettings::randomDamage),
        });
    return type;
}
