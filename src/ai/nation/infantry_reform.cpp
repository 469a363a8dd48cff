/*
 * Swaps infantry in the nation's own city and factory towns between garrison and field classes as
 * danger comes and goes. UpgradeDowngradeUnits looks up the target classes once, then passes each
 * unit through MayChange, ChooseTemplate and Convert. A garrison becomes light or heavy infantry
 * when enemies are near, and field infantry becomes a garrison when they are not. Convert changes
 * the unit in place and settles the difference in money and manpower.
 */
#include "ai/phases.h"
#include "ai/ranking.h"
#include "ai/situation.h"
#include "ai/surroundings.h"
#include "battle/nation/holdings.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"

namespace {

// The classes that the nation's infantry can become.
struct Templates {
    // These point into the shared catalogue of classes and are not owned here. Each stays null if
    // the nation has no fitting class this year, and ChooseTemplate then leads to no change.
    Unit* garrison = nullptr;
    Unit* light = nullptr;
    Unit* heavy = nullptr;
};

bool IsFootSoldier(const Unit& unit) {
    return unit.FilterType == UnitFilters::Infantry && !unit.IsCommander && !unit.IsParatrooper;
}

// Classes are found by name first; if several match, the last in the catalogue wins. Light and
// heavy infantry fall back on the lowest and highest SoftDamage, which may be the same class if
// there is just one candidate.
Templates FindTemplates(const Player& player) {
    const int year = GameData::Instance().map->Date.year();
    Templates found;
    std::vector<Unit*> others;
    for (const std::shared_ptr<Unit>& unit : UnitClasses::now().listOfAllUnits) {
        // Both the first and the last year count as in use.
        const bool isInUse = unit->ProductionYear <= year && year <= unit->EndUseYear;
        if (unit->Country != player.Country || !isInUse || !IsFootSoldier(*unit)) continue;
        // Price and manpower are refreshed on the catalogue's own entry, since CanPay and Convert
        // later compare them with the unit's.
        unit->CalculateAndSetUnitPrice();
        unit->CalculateAndSetManpowerCost();
        const QString& name = unit->GetNameToLower();
        if (UnitWords::HasGarrison(unit->Name)) {
            // Skipping the rest keeps garrisons out of the candidates, so that a garrison can't
            // end up as the fallback for light or heavy infantry.
            found.garrison = unit.get();
            continue;
        }
        if (name.contains("light infantry")) {
            found.light = unit.get();
        } else if (name.contains("heavy infantry")) {
            found.heavy = unit.get();
        }
        // Engineers and bridge units can be picked by name above, but never as a fallback.
        if (!unit->IsEngineers && !unit->IsPontoonBridge) others.push_back(unit.get());
    }
    SortLowestFirst(others, [](const Unit* unit) { return unit->SoftDamage; });
    if (!found.light && !others.empty()) found.light = others.front();
    SortHighestFirst(others, [](const Unit* unit) { return unit->SoftDamage; });
    if (!found.heavy && !others.empty()) found.heavy = others.front();
    return found;
}

bool MayChange(const Unit& unit, const Player& player) {
    // The links to the board are tested before the tile is dereferenced below. Exactly 2 action
    // points are required, a unit costing 300 or more is left alone, and so is one with a custom
    // name.
    if (unit.IsReserve || !unit.unitGO || !unit.unitGO->tileGO || !IsFootSoldier(unit) ||
        unit.ActionPoints != 2 || unit.MaxMP == 0 || unit.Cost > 299 || !unit.ForcedCustomName.isEmpty()) {
        return false;
    }
    const Tile& tile = *unit.unitGO->tileGO->tile;
    // The town must belong to the nation itself; one held by an ally doesn't count.
    return tile.IsVictoryPoint && tile.ownerPlayer == &player &&
           (tile.enumType == TileTypes::CITY || tile.enumType == TileTypes::FACTORY);
}

bool IsThreatened(Tile& town) {
    // The more important the town, the wider the watch: 6 tiles for a primary objective, 5 for a
    // secondary one, otherwise 4.
    const int32_t radius = town.PrimaryObjective ? 6 : town.SecondaryObjective ? 5 : 4;
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(town, radius);
    return std::any_of(around.begin(), around.end(), [](const Tile* tile) {
        const Unit* const above = tile->AirUnit.get();
        // Land of any owner not marked as allied is a threat even when empty. In the air, only
        // enemy paratroopers count.
        return (tile->ownerPlayer && !tile->ownerPlayer->isAlliedWithCurrentPlayer) ||
               IsEnemy(tile->GroundUnit.get()) || (IsEnemy(above) && above->IsParatrooper);
    });
}

// The old unit's cost is credited against the new one, and at least 1 must remain of both money
// and manpower. With 50 in hand and a unit of 100, a class of 149 passes and one of 150 doesn't.
bool CanPay(const Unit& unit, const Unit* wanted, Player& player) {
    return wanted && player.MoneyAmount + unit.Cost - wanted->Cost >= 1 &&
           player.GetAvailableManpower() + unit.manpowerCost - wanted->manpowerCost >= 1;
}

const Unit* ChooseTemplate(const Unit& unit, const Templates& templates, Player& player) {
    Tile& town = *unit.unitGO->tileGO->tile;
    const bool isGarrison = UnitWords::HasGarrison(unit.Name);
    // Equal values mean that a change is due: a garrison under threat or field infantry in a quiet
    // town. Otherwise the unit already suits its town.
    if (isGarrison != IsThreatened(town)) return nullptr;
    if (!isGarrison) return templates.garrison;
    // Heavy infantry is reserved for primary objectives. If it is too dear, the light class is
    // tried instead.
    if (town.PrimaryObjective && CanPay(unit, templates.heavy, player)) return templates.heavy;
    return CanPay(unit, templates.light, player) ? templates.light : nullptr;
}

// A unit at full strength in its old class is so in the new one.
template <typename Amount>
Amount Keep(Amount current, Amount oldMost, Amount newMost) {
    // With an old maximum of 10 and a new one of 12, 10 becomes 12 but 8 stays 8. If the new
    // maximum is 6, 8 is cut to 6.
    return current >= oldMost ? newMost : std::min(current, newMost);
}

void TakeFigures(Unit& unit, const Unit& wanted) {
    // The old maxima must be saved before TurnInto, because Keep needs them to tell whether the
    // unit was at full strength.
    const int32_t health = unit.MaxHP;
    const int16_t ammo = unit.MaxAmmo, fuel = unit.MaxAutonomy;
    unit.IsEliteUnit = unit.IsPoliticalUnit = unit.IsHorsed = unit.IsMotorized = unit.IsMechanized = false;
    Utils::TurnInto(unit, wanted);
    unit.CurrHP = Keep(unit.CurrHP, health, unit.MaxHP);
    unit.CurrAmmo = Keep(unit.CurrAmmo, ammo, unit.MaxAmmo);
    unit.CurrAutonomy = Keep(unit.CurrAutonomy, fuel, unit.MaxAutonomy);
    unit.CurrMP = unit.MaxMP;
}

void Convert(Unit& unit, const Unit& wanted, Player& player) {
    // The category number is given back while the unit still has its old class, and a new one is
    // assigned after the change.
    player.RemoveUnitCategoryID(unit);
    // Only what was paid for the unit comes back.
    const int32_t refund = std::min(unit.Cost - wanted.Cost, std::max(unit.GetPricePaid() - wanted.Cost, 0));
    // A unit of 200 turning into one of 120 returns at most 80. If 150 was paid for it, 30 comes
    // back; if 100 was paid, nothing does. A dearer class makes the refund negative, and the full
    // difference is charged.
    refund < 0 ? RemoveMoney(player, -refund) : AddMoney(player, refund);
    unit.NotePayment(-refund);
    // Like the refund, this must be worked out before TakeFigures, while the unit still carries
    // its old figures. A negative difference takes men from the pool.
    AddManpower(player, unit.manpowerCost - wanted.manpowerCost);
    TakeFigures(unit, wanted);
    unit.CalculateAndSetUnitPrice();
    player.AssignUnitCategoryID(unit);
    unit.SetUnitCustomName();
    // The sprite and the message to peers come last, so that both show the finished unit.
    unit.unitGO->SetSprite();
    Peers::TellOfNewLook(unit);
}

}  // namespace

void UpgradeDowngradeUnits(Situation& situation) {
    Player& player = *situation.player;
    if (!Rules::now().manpower || !player.IsAtWar()) return;
    const Templates templates = FindTemplates(player);
    // The loop walks the nation's own list by reference, so nothing called from Convert may add or
    // remove units in it.
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        if (!MayChange(*unit, player)) continue;
        if (const Unit* const wanted = ChooseTemplate(*unit, templates, player))
            Convert(*unit, *wanted, player);
    }
}
