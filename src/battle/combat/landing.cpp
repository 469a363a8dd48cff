// What waits for paratroopers: mines and anti-aircraft guns.
#include "base/numbers.h"
#include "base/random.h"
#include "battle/combat/ambush.h"
#include "battle/combat/attack.h"
#include "battle/combat/battle_motion.h"
#include "battle/combat/damage_breakdown.h"
#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/sight/vision.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "ports/sounds.h"

// The seed is the unit's ID plus the hex's coordinates, so the same unit on the same hex gets the
// same damage however often it is worked out. ID 12 at (3, 4) gives the seed 19. The sum is
// unsigned, so it wraps instead of overflowing.
int32_t GetDeterministicMineDamage(const UnitGO& unitGO, int32_t maxDamage, const TileGO& hex) {
    // The roll starts at 10, so for a maximum of 10 or less there would be nothing to choose from.
    if (maxDamage < 11) return maxDamage;
    const uint32_t place = uint32_t(hex.tile->PosX) + uint32_t(hex.tile->PosY);
    return Random(uint32_t(unitGO.unit->ID) + place).range(10, maxDamage);
}

// Tanks, trains, boats and buildings take the mine's hard damage; infantry, guns and engineers
// take its soft damage. Any other unit takes none, because FinalDamage is reset first and not left
// over from an earlier use.
void HitByMine(UnitGO& unitGO, Unit& mine, const TileGO& hex) {
    Unit& unit = *unitGO.unit;
    mine.FinalDamage = 0;
    if (unit.Type == UnitTypes::Tank || unit.IsTrain || unit.Type == UnitTypes::Boat ||
        unit.FilterType == UnitFilters::Building) {
        const int32_t damage = GetDeterministicMineDamage(unitGO, mine.HardDamage, hex);
        const bool isMagnetic = OwnerHas(mine, Policies::Type::Magnetic_mines);
        // Magnetic_mines adds 15 percent after the roll: 20 becomes 23. The result can therefore
        // exceed the mine's HardDamage.
        mine.FinalDamage = damage + (isMagnetic ? RoundHalfEven<int32_t>(float(damage) * 0.15f) : 0);
    } else if (unit.Type == UnitTypes::Infantry || unit.Type == UnitTypes::AA ||
               unit.Type == UnitTypes::Artillery || unit.IsEngineers) {
        mine.FinalDamage = GetDeterministicMineDamage(unitGO, mine.SoftDamage, hex);
    }
    // Health stops at 0, and CheckLandmineDrop then destroys a unit with less than 1.
    unit.CurrHP = std::max(0, unit.CurrHP - mine.FinalDamage);
}

void CheckLandmineDrop(UnitGO& unitGO) {
    TileGO& hex = *unitGO.tileGO;
    UnitGO* const mine = hex.groundUnitGO;
    // A mine goes off under anyone who isn't an ally of its owner. The anti-aircraft guns below
    // ask for more: the owners must be at war.
    if (!mine || !mine->unit->IsMine || AreOwnersAllied(*mine->unit, *unitGO.unit)) return;
    if (!hex.isInFogOfWar()) Sounds::PlayAttackSound(mine->unit->AttackSound.text());
    HitByMine(unitGO, *mine->unit, hex);
    DisplayDamage(*mine, unitGO);
    unitGO.UpdateCounter();
    RemoveFogOfWarAroundUnit(unitGO);
    unitGO.canUndo = false;
    // The mine is used up even if it did no damage. It goes only now, because the sound, the blow
    // and the damage display above still need it.
    DestroyUnit(*mine, true);
    if (unitGO.unit->CurrHP < 1) DestroyUnit(unitGO, true);
}

namespace {

// One shot from a gun at the landed unit. FinalDamage must be set before Attack and DisplayDamage,
// which are given no amount. GiveBackAction comes last, so the shot costs the gun no action.
void FireAtParatroopers(UnitGO& gun, UnitGO& target) {
    Unit& unit = *gun.unit;
    unit.FinalDamage = GetPotentialDamage(unit, &target).FinalDamage;
    // A gun that would do no damage holds its fire and keeps its ammunition.
    if (unit.FinalDamage < 1 || unit.CurrAmmo < 1) return;
    ShowAbove(gun);
    RotateAttackedUnit(gun, target);
    Attack(gun, target);
    PlayAttackSound(unit.AttackSound.text(), *gun.tileGO);
    DisplayDamage(gun, target);
    GiveBackAction(gun);
}

}  // namespace

void CheckAAattackDroppedParatroopers(UnitGO& unitGO) {
    // The radius of 10 only limits the search; IsWithinRange then decides for each gun by its own
    // range.
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, 10)) {
        // Asked again before each hex, since an earlier gun may have finished the unit.
        if (unitGO.HasEnded()) return;
        UnitGO* const gun = tile->tileGO->groundUnitGO;
        if (!gun || gun->unit->FilterType != UnitFilters::AA || !AreOwnersAtWar(*unitGO.unit, *gun->unit) ||
            !IsWithinRange(*gun, *unitGO.tileGO)) {
            continue;
        }
        FireAtParatroopers(*gun, unitGO);
    }
}
