#include "core/settings/game_settings.h"

#include "core/persistence/record.h"

const RecordType& GameSettings::record() {
    static const RecordType type = RecordType::of<GameSettings>(
        "GameSettings", RecordType::Structure,
        {
            Field("isBackup", &GameSettings::isBackup),
            Field("saveLocked", &GameSettings::saveLocked),
            Field("historicalFocusON", &GameSettings::historicalFocusON),
            Field("fogOfWarON", &GameSettings::fogOfWarON),
            Field("researchON", &GameSettings::researchON),
            Field("manpowerON", &GameSettings::manpowerON),
            Field("policiesON", &GameSettings::policiesON),
            Field("weatherON", &GameSettings::weatherON),
            Field("partisansON", &GameSettings::partisansON),
            Field("realisticPlanesON", &GameSettings::realisticPlanesON),
            Field("overrunON", &GameSettings::overrunON),
            Field("moraleON", &GameSettings::moraleON),
            Field("productionTakesTimeON", &GameSettings::productionTakesTimeON),
            Field("infiniteAmmoAndFuelON", &GameSettings::infiniteAmmoAndFuelON),
            Field("complexSuppliesON", &GameSettings::complexSuppliesON),
            Field("planeMoveAfterAttackON", &GameSettings::planeMoveAfterAttackON),
            Field("zoneOfControlON", &GameSettings::zoneOfControlON),
            Field("upkeepON", &GameSettings::upkeepON),
            Field("damageReductionRepeatedAttacks", &GameSettings::damageReductionRepeatedAttacks),
            Field("finiteManpower", &GameSettings::finiteManpower),
            Field("prototypesDisabled", &GameSettings::prototypesDisabled),
            Field("noAAsupportDuringAirFight", &GameSettings::noAAsupportDuringAirFight),
            Field("stricterFogOfWar", &GameSettings::stricterFogOfWar),
            Field("difficultyValue", &GameSettings::difficultyValue),
            Field("winterDamageValue", &GameSettings::winterDamageValue),
            Field("randomDamageValue", &GameSettings::randomDamageValue),
        });
    return type;
}
