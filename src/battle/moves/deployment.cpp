// A unit enters the map step by step. What it meets there may run events, and even end it.
#include "battle/moves/deployment.h"

#include "battle/moves/capture.h"
#include "battle/nation/holdings.h"
#include "battle/selection.h"
#include "battle/selection_overlays.h"
#include "battle/sight/vision.h"
#include "battle/turn/deed.h"
#include "board/board.h"
#include "board/counter_view.h"
#include "board/counters.h"
#include "board/selection.h"
#include "calls/scope.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"
#include "core/world/tile_roles.h"
#include "core/world/towns.h"
#include "ports/map_camera.h"
#include "ports/readouts.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"

namespace {

// What the steps hand on to each other in one deployment. `unitGO` is empty until TakePlace puts
// the counter on the map, and can be empty again after CaptureHex, since a capture may run events.
struct Deployment {
    TileGO& hex;
    std::shared_ptr<Unit> unit;
    Player& owner;
    const DeploymentZone& zone;
    SpawnOptions options;
    Handle<UnitGO> unitGO = {};
};

void TellTutorial(Deployment& deployment) {
    const Unit& unit = *deployment.unit;
    const auto& tell = Tutorial::PerformAction;
    tell(TutorialActions::DEPLOY_UNIT);
    if (unit.BuiltByEngineers) tell(TutorialActions::BUILD_SOMETHING);
    if (unit.CanBeRefueledOnCarrier) tell(TutorialActions::DEPLOY_CARRIER_PLANE);
    if (!unit.IsMine) return;
    tell(TutorialActions::DEPLOY_MINES);
    tell(unit.Type == UnitTypes::Boat ? TutorialActions::DEPLOY_NAVAL_MINES
                                      : TutorialActions::DEPLOY_LAND_MINES);
}

// Neither bought nor called back from the map
bool IsReinforcement(const Unit& unit) {
    return !unit.PricePaid && !unit.WasFielded;
}

// Reinforcements that arrive in their owner's turn are news for his next one. Whom he has deployed by then,
// he knows.
void ForgetArrival(const Unit& unit, const Player& owner) {
    if (!IsReinforcement(unit)) return;
    const QString& name = unit.Name.text();
    // The unit must have left the reserve by now, as LeaveReserve sees to, or it would count
    // itself among those still waiting.
    const auto waiting = std::ranges::count_if(owner.ListOfUnits, [&](const auto& other) {
        return other->IsReserve && other->Name == unit.Name && IsReinforcement(*other);
    });
    std::erase_if(GameData::Instance().map->Notifications, [&](const auto& news) {
        if (news->Type != NotificationTypes::REINFORCEMENTS_PLAYER || news->OwnerName != owner.Name ||
            news->HasBeenShown) {
            return false;
        }
        QStringList names = news->Description.split(';');
        // One name goes only if the news has more of them than units wait. With "Tank;Tank;Boat"
        // and one tank still in reserve, 2 > 1 leaves "Tank;Boat"; when that tank enters too, 1 >
        // 0 leaves "Boat". News that has lost its last name is erased.
        if (names.count(name) > waiting) names.removeOne(name);
        news->Description = names.join(';');
        return names.isEmpty();
    });
}

void LeaveReserve(Unit& unit, const Player* owner) {
    // The exchange clears the flag before ForgetArrival counts, and makes a second call do
    // nothing. Without an owner only the flag changes.
    if (std::exchange(unit.IsReserve, false) && owner) ForgetArrival(unit, *owner);
}

void JoinArmyInTheField(Deployment& deployment) {
    Unit& unit = *deployment.unit;
    LeaveReserve(unit, &deployment.owner);
    unit.IsDefensive = false;
    unit.OwnerPlayer = &deployment.owner;
    unit.AutoSupplies = deployment.owner.OOBautoSupplies;
    ++deployment.owner.TurnUnitsBought;
    ++deployment.owner.TotalUnitsBought;
    unit.SetCommissionDate();
}

void EmbarkAtSea(Deployment& deployment) {
    Unit& unit = *deployment.unit;
    // Only ground troops on open sea need a boat: a harbour has a tile type of its own. This step
    // precedes TakePlace, so the counter is made for a unit already aboard.
    if (deployment.hex.tile->enumType != TileTypes::SEA || unit.Type == UnitTypes::Boat ||
        unit.Type == UnitTypes::Plane) {
        return;
    }
    unit.EmbarkDisembarkBoat();
    unit.PortLeft.reset();  // on an earlier voyage, or in the campaign's last battle
}

void TakePlace(Deployment& deployment) {
    Unit& unit = *deployment.unit;
    const bool isGarrison = deployment.hex.tile->IsVictoryPoint && UnitWords::HasGarrison(unit.Name);
    if (isGarrison || unit.MaxMP == 0) {
        unit.AsleepState = AsleepStates::SLEEP;
    }
    deployment.unitGO = &PutCounterOn(deployment.hex, deployment.unit);
    CounterView::now().showAirUnit = unit.Type == UnitTypes::Plane;
    RemoveFogOfWarAroundUnit(*deployment.unitGO);
}

// The first match wins, so the order matters: a gun that can't move sounds like a building, and
// the infantry line passes over paratroopers so that they can reach the plane's sound.
QString DeploySoundOf(const Unit& unit) {
    if (unit.MaxMP == 0 || unit.FilterType == UnitFilters::Building) return "Deploy building";
    if (unit.Type == UnitTypes::Boat) return "Deploy ship";
    if (unit.FilterType == UnitFilters::Infantry && !unit.IsParatrooper) return "Deploy infantry";
    if (unit.Type == UnitTypes::Artillery || unit.Type == UnitTypes::AA) return "Deploy artillery";
    if (unit.Type == UnitTypes::Plane || unit.IsParatrooper) return "Deploy plane";
    return unit.Type == UnitTypes::Tank ? "Deploy tank" : "";
}

void PlaySound(Deployment& deployment) {
    if (!deployment.options.playSound) return;
    const QString sound = DeploySoundOf(*deployment.unit);
    if (!sound.isEmpty()) Sounds::PlayUISound(sound);
    const Tile& tile = *deployment.hex.tile;
    Peers::Tell(Calls::PlaySound{tile.PosX, tile.PosY, sound, "UI"});
}

// Partisans can act in the turn in which they appear, other units only in the next one.
void SpendTurn(Deployment& deployment) {
    Unit& unit = *deployment.unit;
    unit.NumberOfTimesTheUnitMoved = 2;
    unit.ActionPoints = unit.IsPartisans ? 2 : 0;
    unit.HasMoved = unit.HasAttacked = !unit.IsPartisans;
}

void EndPicking(Deployment& deployment) {
    Selection& selection = Selection::now();
    if (selection.unitToDeploy.lock() == deployment.unit) selection.unitToDeploy.reset();
    deployment.unitGO->SetSprite();
}

// Runs after SpendTurn, so that the unit is sent with its turn already spent, and before
// CaptureHex, because peers capture the hex when they deploy the unit.
void TellPeers(Deployment& deployment) {
    const Tile& tile = *deployment.hex.tile;
    Peers::Tell(Calls::SpawnUnit{tile.PosX, tile.PosY, deployment.unit});
    Peers::TellOfNewLook(*deployment.unit);
}

void CaptureHex(Deployment& deployment) {
    const Peers::Scope scope(Peers::Doing::EachByItself);  // peers capture it as they deploy the unit
    TryCaptureTile(*deployment.unitGO, *deployment.hex.tile);
}

void Appear(Deployment& deployment) {
    UnitGO* unitGO = deployment.unitGO;
    // The capture may have ended the counter, so the handle is asked again. In fog or out of view
    // the fade is skipped and the colour stays as it is.
    if (!unitGO || deployment.hex.isInFogOfWar() || !MapCamera::IsWithinFOV(deployment.hex.position()))
        return;
    unitGO->color.setAlphaF(0);
    Tween(*unitGO, 0.15f, [unitGO](float shown) { unitGO->color.setAlphaF(shown); });
}

void MarkBuilder(const DeploymentZone& zone, TileGO& hex) {
    if (const UnitGO* builder = zone.builders.value(&hex)) builder->unit->HasBuilt = true;
}

void ThankBuilder(Deployment& deployment) {
    MarkBuilder(deployment.zone, deployment.hex);
}

void OfferNextUnit(Deployment& deployment) {
    // This is the player whose turn it is, who needn't be the unit's owner. The unit just deployed
    // has left the reserve and isn't counted as left.
    const Player* player = Turn::now().currPlayer;
    if (!player || player->IsComputer) return;
    const auto& units = player->ListOfUnits;
    const bool isAnyLeft =
        std::any_of(units.begin(), units.end(), [](const auto& unit) { return unit->IsReserve; });
    const bool goesOn = isAnyLeft && deployment.options.selectNextUnitToDeploy;
    goesOn ? Readouts::SelectNextUnitToDeploy() : Readouts::CloseReservePanel();
}

// The order is a rule. JoinArmyInTheField takes the unit out of the reserve, on which
// OfferNextUnit relies, and TakePlace makes the counter that EndPicking and CaptureHex
// dereference. No step can stop the row, so whatever forbids a deployment has to be checked in
// SpawnUnit before it starts.
constexpr void (*kStepsOfDeployment[])(Deployment&) = {
    TellTutorial, JoinArmyInTheField, EmbarkAtSea, TakePlace, PlaySound,    SpendTurn,
    EndPicking,   TellPeers,          CaptureHex,  Appear,    ThankBuilder, OfferNextUnit};

}  // namespace

bool SpawnUnit(TileGO& hex, const std::shared_ptr<Unit>& unit, const DeploymentZone& zone,
               SpawnOptions options) {
    if (!unit || unit->unitGO || !zone.hexes.contains(&hex)) return false;  // it is on the map already
    // A unit that stands for a building gets no counter; the hex itself changes. This comes before
    // the check for an occupied hex, so a building can go up where a unit stands. The builder is
    // marked only on success.
    if (unit->TileBuilding) {
        const bool isBuilt = BuildTile(hex, unit);
        if (isBuilt) MarkBuilder(zone, hex);
        return isBuilt;
    }
    Player* owner = GameData::Instance().TryFindPlayerByName(unit->OwnerName);
    // A hex has one place in the air and one on the ground: a plane may enter above a ground unit,
    // but not where another plane is. After this line nothing is refused.
    if (!owner || (unit->Type == UnitTypes::Plane ? hex.airUnitGO : hex.groundUnitGO)) return false;
    // Declared out here so that it lasts until the function returns and spans all the steps, not
    // only the capture. Without a war it stays empty.
    std::optional<Deed> deed;
    if (owner->IsAtWarWith(hex.tile->ownerPlayer)) deed.emplace();  // the unit takes the town
    Deployment deployment{hex, unit, *owner, zone, options};
    for (const auto step : kStepsOfDeployment) step(deployment);
    return true;
}

namespace {

void BecomeTerrain(Tile& tile, const Tile& kind, Player& builder) {
    CopyRole(kind, tile, TileRole::Built);
    // Above the 3 turns up to which RestsAtSea in journey.cpp takes a town for lately captured, so
    // a new one isn't treated as such.
    tile.NumberOfTurnsSinceVPGotCaptured = 100;
    tile.NumberOfTurnsAtLowProd = 0;
    tile.terrainOwner = &builder;
    // These kinds become victory points and make the builder the tile's owner. With others only
    // the owner of the terrain is set here.
    if (kind.FilterType == "FilterVP" || kind.FilterType == "FilterHarbour") {
        tile.IsVictoryPoint = true;
        tile.OwnerName = builder.Name;
        tile.ownerPlayer = &builder;
        tile.OriginalCountryOwner = builder.Country;
    }
}

// The unit stood for a building that is on the map now: it leaves its owner's army, whoever owns the land.
void Dissolve(const Unit& unit) {
    if (Player* owner = GameData::Instance().TryFindPlayerByName(unit.OwnerName)) RemoveUnit(*owner, unit);
    const Player* const current = Turn::now().currPlayer;
    if (!current || !current->IsComputer) DestroyPotentialTilesAboveMap();
}

}  // namespace

bool BuildTile(TileGO& hex, const std::shared_ptr<Unit>& unit) {
    Selection& selection = Selection::now();
    Tile& tile = *hex.tile;
    // The land's owner gets the building even if another player's unit stands for it. The unit's
    // owner counts only where the land has none.
    Player* builder =
        tile.terrainOwner ? tile.terrainOwner : GameData::Instance().TryFindPlayerByName(unit->OwnerName);
    if (unit->Name == "Airfield") unit->Name = "Airport";

    const auto kinds = Utils::GetAllTiles();
    const auto kind =
        std::find_if(kinds.begin(), kinds.end(), [&](const auto& one) { return one->Name == unit->Name; });
    // The last way to fail: up to here the unit is still in the reserve and the hex unchanged.
    if (kind == kinds.end() || !builder) return false;
    LeaveReserve(*unit, GameData::Instance().TryFindPlayerByName(unit->OwnerName));
    if (selection.unitToDeploy.lock() == unit) selection.unitToDeploy.reset();
    Sounds::PlayUISound("Deploy building");
    BecomeTerrain(tile, **kind, *builder);
    UpdateVpsList();  // in the same order on every device
    hex.SetVPFlag();
    hex.SetSprite();
    Dissolve(*unit);
    Peers::Tell(Calls::SyncTile{tile.GetCoord(), Calls::Lend(tile)});
    // Whoever was on the hex stays there, but has to dig in anew.
    if (tile.GroundUnit) tile.GroundUnit->EntrenchmentLevel = 0;
    return true;
}
