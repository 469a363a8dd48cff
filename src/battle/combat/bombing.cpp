/*
 * Lets bombers ruin a bridge or a town and keeps the hex, the bomber and the peers in step.
 * AttackTile is the full order and BombHex the strike inside it: it checks the target, does the
 * harm, rewards and charges the bomber, then renames and redraws the hex and sends the result. A
 * ruin is known by a suffix on the tile's name, which also prevents a second destruction.
 * DestroyTile ruins a hex without a bomber.
 */
#include "battle/combat/bombing.h"

#include "battle/combat/death.h"
#include "battle/combat/fight.h"
#include "battle/combat/targets.h"
#include "battle/experience.h"
#include "battle/selection_overlays.h"
#include "battle/sight/vision.h"
#include "battle/victory.h"
#include "board/selection.h"
#include "board/sprites.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/settings/rules.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"

namespace {

bool CanStrike(const Unit& bomber, const TileGO& hex) {
    const Tile& tile = *hex.tile;
    if (bomber.IsSupplyShip || bomber.IsRecon || bomber.FilterType != UnitFilters::Bomber) return false;
    if (tile.enumType == TileTypes::SEA && !tile.Bridge) return false;
    // Computer players spare a bridge that isn't a victory point.
    if (bomber.OwnerPlayer && bomber.OwnerPlayer->IsComputer && !tile.IsVictoryPoint) return false;
    // The list holds hexes, in spite of its name. BombHex clears the marks after a strike, so a
    // further one needs them set again.
    const auto& targets = Selection::now().listOfTargetedUnit;
    return std::find(targets.begin(), targets.end(), &hex) != targets.end() && IsDestroyable(tile);
}

void DestroyBridge(UnitGO& bomber, TileGO& hex) {
    ShowWord(hex, "action-bridge destroyed");
    hex.tile->IsBridgeDestroyed = true;
    bomber.unit->AddToHistory("history-bombed bridge");
}

void WreckTown(UnitGO& bomber, Tile& tile) {
    Unit& unit = *bomber.unit;
    // With an atomic bomb an airport counts as a town: production stays low for 15 turns instead
    // of 3, and the history names the place.
    const bool isAirfield = tile.enumType == TileTypes::AIRPORT && !unit.HasABomb;
    tile.NumberOfTurnsAtLowProd = unit.HasABomb ? 15 : isAirfield ? 3 : 5;
    if (isAirfield) {
        unit.AddToHistory("history-bombed airfield");
    } else {
        // Read before BombHex adds the suffix, so the history shows the name of the intact place.
        const QString& place = tile.CityName.isEmpty() ? tile.Name.text() : tile.CityName;
        unit.AddToHistory("history-bombed", {}, place);
    }
}

void CountBombing(const Unit& unit) {
    if (unit.OwnerPlayer) unit.OwnerPlayer->TotalTilesBombed += 1;
    // The end of the scenario is checked here only if the map sets a number of tiles to bomb.
    if (GameData::Instance().map->NumberOfTilesToBombToWin != 0) CheckIfEndOfScenario();
}

void Spend(UnitGO& bomber) {
    Unit& unit = *bomber.unit;
    const Rules& rules = Rules::now();
    unit.HasAttacked = true;
    unit.AddRemoveActionPoints(-1);
    // Looks at the bomber's own hex: with a ground unit there, no ammunition is taken here.
    const bool isShotAlone = !bomber.tileGO->groundUnitGO;
    if (!rules.infiniteAmmoAndFuel && isShotAlone) unit.CurrAmmo = std::max(0, unit.CurrAmmo - 1);
    if (!rules.planeMoveAfterAttack || unit.Type != UnitTypes::Plane) return;
    // Under this rule a plane that has used movement is left with one point, while one that hasn't
    // moved keeps its full range. The lines below reopen its move and leave it at least one action
    // point, so a strike with the last point doesn't end its turn.
    if (unit.CurrMP != unit.MaxMP) unit.CurrMP = 1;
    unit.HasMoved = false;
    unit.ActionPoints = std::max<uint8_t>(unit.ActionPoints, 1);
    if (unit.NumberOfTimesTheUnitMoved > 0) --unit.NumberOfTimesTheUnitMoved;
}

}  // namespace

// The bomber must stand on a hex, as its tile is read without a check. When the strike is refused,
// nothing has changed.
bool BombHex(UnitGO& attacker, TileGO& hex) {
    if (!CanStrike(*attacker.unit, hex)) return false;
    Tile& tile = *hex.tile;
    attacker.canUndo = false;
    if (tile.Bridge) {
        DestroyBridge(attacker, hex);
    } else {
        WreckTown(attacker, tile);
    }
    CountBombing(*attacker.unit);
    GainExperience(*attacker.unit, 2);
    if (!attacker.tileGO->isInFogOfWar()) {
        PlayAttackSound(attacker.unit->AttackSound.text(), *attacker.tileGO);
        PlayAttackSound("Explosion2", *attacker.tileGO);
    }
    Spend(attacker);
    RemoveFogOfWarAroundUnit(attacker);
    ClearTargetedUnits();
    // The name has to change before the sprite is set, as pictures of ruins go by the name. Peers
    // are told after both.
    tile.Name = tile.Name.text() + TileWords::kDestroyed;
    hex.SetSprite();
    Peers::Tell(Calls::SyncTile{tile.GetCoord(), Calls::Lend(tile)});
    Peers::TellOfUnit(*attacker.unit);
    return true;
}

void AttackTile(UnitGO& attacker, TileGO& hex) {
    // The order of the tests matters: BombHex may run only once the attacker is known to have a
    // hex.
    if (attacker.HasEnded() || !attacker.tileGO || !BombHex(attacker, hex)) return;
    if (attacker.unit->IsMissile) {
        attacker.missileArrived = true;
        attacker.unit->CurrHP = 0;
        DestroyUnit(attacker, true);
    } else if (attacker.unit->OwnerPlayer && !attacker.unit->OwnerPlayer->IsComputer) {
        // Spend has changed the movement and action points, so a human player's paths are drawn
        // anew.
        ShowPotentialPaths(attacker);
    }
}

bool IsDestroyable(const Tile& tile) {
    if ((!tile.Bridge && !tile.IsVictoryPoint) || TileWords::IsDestroyed(tile.Name)) return false;
    if (!tile.Bridge && tile.FilterType != "FilterVP" && tile.FilterType != "FilterHarbour") return false;
    // A trial tile with the season, type and future name of the ruin. If no sprite is found for
    // it, the hex can't be destroyed.
    Tile ruin;
    ruin.Season = tile.Season;
    ruin.Type = tile.Type;
    ruin.Name = tile.Name.text() + TileWords::kDestroyed;
    return bool(Utils::GetTileSprite(ruin));
}

void DestroyTile(Tile& tile) {
    // Makes a second call harmless: no second suffix and no restart of the low production.
    if (TileWords::IsDestroyed(tile.Name)) return;
    tile.Name = tile.Name.text() + TileWords::kDestroyed;
    if (tile.Bridge) tile.IsBridgeDestroyed = true;
    // These spans differ from those of WreckTown, where a bombed city gets 5 turns, not 4. A
    // bridge hex gets one here as well.
    tile.NumberOfTurnsAtLowProd = tile.enumType == TileTypes::AIRPORT ? 3
                                  : tile.enumType == TileTypes::CITY  ? 4
                                                                      : 5;
    if (tile.tileGO) tile.tileGO->SetSprite();
    Peers::Tell(Calls::SyncTile{tile.GetCoord(), Calls::Lend(tile)});
}
