#include "battle/pointer/click.h"

#include "battle/combat/attack.h"
#include "battle/combat/battle_preview.h"
#include "battle/combat/bombing.h"
#include "battle/combat/targets.h"
#include "battle/deployment_zone.h"
#include "battle/moves/closed_way.h"
#include "battle/moves/deployment.h"
#include "battle/moves/passage.h"
#include "battle/moves/reach.h"
#include "battle/moves/swap.h"
#include "battle/moves/walk.h"
#include "battle/selection.h"
#include "battle/supply/resupply_ally.h"
#include "board/floating_texts.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_layout.h"
#include "core/world/tile.h"
#include "host/input.h"
#include "host/input_lock.h"
#include "i18n/key_label.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

namespace {

bool IsTarget(const TileGO& hex) {
    return std::ranges::count(Selection::now().listOfTargetedUnit, &hex) > 0;
}

bool IsOurs(const Unit& unit) {
    return unit.OwnerName == Turn::now().currPlayer->Name;
}

// Shows the word above the hex, clear of the pointer and of a waypoint's number. False if there is no word.
bool Tell(const QString& word, const TileGO& hex) {
    if (!word.isEmpty()) ShowWord(word, hex.position() + QPointF(0, HexLayout::kHalfHeight));
    return !word.isEmpty();
}

void TellNotHere(const TileGO& hex) {
    Tell(Translate("refusal.not here"), hex);
}

// Brings the unit chosen from the reserve onto the clicked hex. If it stands for a structure, that is built
// there, also below other units.
bool Deploy(const Click& click) {
    const auto unit = Selection::now().unitToDeploy.lock();
    if (!unit || !click.moves || !MayPersonCommand()) return false;
    const DeploymentZone zone = FindDeploymentZone(*unit);
    if (!zone.hexes.contains(&click.hex)) return false;
    const bool isThere =
        SpawnUnit(click.hex, unit, zone, {.playSound = true, .selectNextUnitToDeploy = true});
    if (!isThere && unit->TileBuilding) TellNotHere(click.hex);
    return true;
}

bool Swap(const Click& click) {
    UnitGO* const selected = FindUnitToCommand();
    const bool isMeant = click.selects && Input::IsHeld(KeyCode::LeftShift);
    UnitGO* const other = isMeant ? FindSwapPartner(click.hex, selected) : nullptr;
    if (other) ConfirmationSwap(*other);
    return other != nullptr;
}

bool Supply(const Click& click) {
    UnitGO* const supplier = FindUnitToCommand();
    if (!supplier || !supplier->unit->IsSupplyShip || !(click.attacks || click.selects) ||
        !IsTarget(click.hex) || !click.hex.groundUnitGO) {
        return false;
    }
    ResupplyAlly(*supplier, *click.hex.groundUnitGO);
    return true;
}

// A friend's counter may hide an enemy on the same hex: planes and anti-aircraft guns aim past the friend.
bool IsMeantForEnemy(const UnitGO& attacker, const Unit& seen) {
    const bool isFriend = Turn::now().currPlayer->IsAlliedWith(seen.OwnerPlayer);
    return !isFriend || attacker.unit->Type == UnitTypes::Plane ||
           attacker.unit->FilterType == UnitFilters::AA;
}

void BombPlaceBelow(const Handle<UnitGO>& bomber) {
    if (!bomber || !bomber->tileGO) return;
    SelectUnit(*bomber, false);
    if (FindUnitToCommand() == bomber) AttackTile(*bomber, *bomber->tileGO);
}

// Bombs the town or bridge on the hex. For a bridge of the player's own side, the click unselects the bomber
// and asks first whether the bridge was meant.
void BombPlace(UnitGO& bomber, TileGO& hex) {
    const Tile& tile = *hex.tile;
    const bool isOwnBridge = tile.Bridge && !tile.IsBridgeDestroyed && tile.terrainOwner &&
                             tile.terrainOwner->IsAlliedWith(bomber.unit->OwnerPlayer);
    if (!isOwnBridge) return AttackTile(bomber, hex);
    Dialogs::AskToDestroy(Translate("confirmation.bombOwnBridge"),
                          [asked = Handle<UnitGO>(&bomber)] { BombPlaceBelow(asked); });
    Dialogs::LeaveInSight(hex.position());
    UnselectUnit();
}

// Attacks a unit on the clicked hex. If there is none to attack, a bomber still hits the town or bridge.
bool Attack(const Click& click) {
    UnitGO* const attacker = FindUnitToCommand();
    if (!attacker || !click.unit || !click.attacks || !IsTarget(click.hex) ||
        !IsMeantForEnemy(*attacker, *click.unit->unit)) {
        return false;
    }
    const Handle<UnitGO> lives = attacker;
    for (UnitGO* target : {click.unit, click.hex.groundUnitGO, click.hex.airUnitGO}) {
        if (!target || AskAttack(*attacker, *target).isGiven()) continue;
        AttackUnit(*attacker, target);
        break;
    }
    if (lives && IsTarget(click.hex)) BombPlace(*attacker, click.hex);
    return true;
}

// Whether the selected unit could share the hex of the other, as a plane over a tank.
bool IsMeantToGo(const UnitGO& selected, const UnitGO& pointed) {
    return selected.unit->Type != pointed.unit->Type && selected.unit->CurrMP != 0 &&
           IsInReach(selected, pointed.tileGO);
}

// Another nation's counter may hide the player's unit above or below it: the hidden one is meant, unless the
// selected unit can fight the other.
UnitGO* FindMeantUnit(const Click& click) {
    if (!click.unit || IsOurs(*click.unit->unit)) return click.unit;
    const TileGO& hex = click.hex;
    UnitGO* const hidden = click.unit == hex.airUnitGO ? hex.groundUnitGO : hex.airUnitGO;
    if (!hidden || !IsOurs(*hidden->unit)) return click.unit;
    const UnitGO* const selected = Selection::now().selectedUnitGO;
    return click.attacks && selected && PreviewBattle(*selected, *click.unit) ? click.unit : hidden;
}

bool Select(const Click& click) {
    UnitGO* const unit = FindMeantUnit(click);
    if (!unit || !click.selects || !IsOurs(*unit->unit)) return false;
    if (!Selection::now().unitToDeploy.expired()) UnselectUnit();  // the reserve's unit can't enter here
    UnitGO* const selected = Selection::now().selectedUnitGO;
    if (selected == unit && !IsTarget(click.hex)) {
        UnselectUnit();
        return true;
    }
    if (selected && selected != unit && click.moves && IsMeantToGo(*selected, *unit)) return false;
    SelectUnit(*unit, true);
    return true;
}

bool IsOutOfReach(const UnitGO& unitGO, const TileGO& hex) {
    return !IsInReach(unitGO, &hex) && &hex != unitGO.tileGO && !unitGO.isMoving && unitGO.unit->MaxMP > 0;
}

}  // namespace

TileGO& FindPlaceFor(const Unit& unit, TileGO& hex) {
    const Tile& town = *hex.tile;
    if (unit.FilterType != UnitFilters::Boat || town.enumType != TileTypes::CITY || CanSail(unit, town) ||
        !unit.OwnerPlayer->IsAlliedWith(town.terrainOwner))
        return hex;
    const Tile* harbour = nullptr;  // the town's own harbour, else another town's
    for (const Tile* near : town.neighbours) {
        const bool isHarbour = near->enumType == TileTypes::HARBOUR;
        if (isHarbour && (!harbour || near->CityName == town.CityName)) harbour = near;
    }
    return harbour ? *harbour->tileGO : hex;
}

bool TellOfClosedWay(const UnitGO& unitGO, const TileGO& hex, const Tile* stop) {
    return Tell(DescribeClosedWay(unitGO, *hex.tile, stop), hex);
}

namespace {

// A player who sends a unit further than it can go this turn learns of waypoints.
void TellOfWaypoints(UnitGO& unitGO, const TileGO& hex) {
    const Refusal refusal = AskMove(*unitGO.unit);
    if (refusal.isGiven() ? Tell(refusal.text(), hex) : TellOfClosedWay(unitGO, hex)) return;
    if (IsPlaceTaken(unitGO, hex)) return void(Tell(Translate("refusal.place taken"), hex));
    const QString key = KeyLabel(PlayerSettings::Instance().Waypoints);
    if (!key.isEmpty()) Tell(Translate("info-waypoints").replace("{0}", key), hex);
}

bool Move(const Click& click) {
    UnitGO* const unitGO = FindUnitToCommand();
    if (!unitGO || !click.moves) return false;
    const Handle<UnitGO> walker = unitGO;
    TileGO& place = FindPlaceFor(*unitGO->unit, click.hex);
    if (MoveUnitToTile(*unitGO, place) || !walker || !IsOutOfReach(*walker, place)) return true;
    // A click on a friendly unit is no attack: the player wants the selected unit to go to that hex.
    const bool isPlace = !click.unit || AreOwnersAllied(*walker->unit, *click.unit->unit);
    if (!Tell(DescribePeace(*walker, *place.tile), place) && isPlace && Input::Touches().empty())
        TellOfWaypoints(*walker, place);
    return true;
}

}  // namespace

bool IsForOrders(KeyCode key) {
    const PlayerSettings& keys = PlayerSettings::Instance();
    return FindUnitToCommand() && (key == keys.MoveUnit || key == keys.AttackUnit);
}

void Obey(const Click& click) {
    const Player* const current = Turn::now().currPlayer;
    if (!current || current->IsComputer || Deploy(click) || InputLock::isUIOpen()) return;
    for (const auto means : {Swap, Supply, Attack, Select, Move}) {
        if (means(click)) return;
    }
    const auto unit = Selection::now().unitToDeploy.lock();
    if (click.moves && unit) Tell(WhyNotHere(*unit, click.hex), click.hex);
}
