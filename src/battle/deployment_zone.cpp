// Units enter the map from sources: towns, carriers, launchers, builders, coasts. Each kind of source is a
// function of its own that adds its hexes to the zone.
#include "battle/deployment_zone.h"

#include "battle/army.h"
#include "battle/landing_history.h"
#include "battle/moves/passage.h"
#include "battle/selection_overlays.h"
#include "battle/supply/supply_routes.h"
#include "board/board.h"
#include "board/selection.h"
#include "core/persistence/game_data.h"
#include "core/players/relations_of.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"

namespace {

const WordTest IsSmallHarbour("SmallHarbour", WordTest::AsWritten);
const WordTest IsBalloon("balloon", WordTest::AsWritten);
const WordTest IsGarrison("Garrison", WordTest::AsWritten);

// Carries one search's inputs and its growing result. The unit and player are held by reference,
// so both must outlive the search. Relations and isPact are initialised from player, which
// therefore has to stay declared above them.
struct ZoneSearch {
    const Unit& unit;
    const Player& player;
    const bool isLater = false;  // for a later turn, in which builders that have acted can work again
    // Compared with a town's countdown in AddTowns. Any value above 0 also ends the first-day
    // exemption in Equips.
    const int turnsAhead = 0;    // until the unit enters
    // Lets the search stop once it has a hex, which leaves the zone incomplete: good for a yes or
    // no, not for display. If no hex turns up, every source has still been asked, so closed and
    // countdowns are full enough to explain why.
    const bool isAnyEnough = false;
    DeploymentZone zone = {};
    const RelationsOf relations{player};
    const Map& map = *GameData::Instance().map;
    const bool isPact = player.HasPolicy(Policies::Type::Mutual_Support_Pact);

    // The player's units on the map, as they were deployed.
    template <typename Visit>
    void ForEachFielded(Visit visit) const {
        for (const std::shared_ptr<Unit>& own : player.ListOfUnits) {
            // Reserve units stay in the same list, and a unit may lack a map object or a hex, so
            // all three are tested before the hex is dereferenced.
            if (!own->IsReserve && own->unitGO && own->unitGO->tileGO) visit(*own, *own->unitGO->tileGO);
        }
    }
    bool hasEnough() const { return isAnyEnough && !zone.hexes.empty(); }
    void AddIfAirIsFree(TileGO& hex) {
        if (!hex.airUnitGO) zone.hexes.insert(&hex);
    }
    // Planes need the air of the hex and all others its ground, so a plane can enter above a
    // ground unit. Ice shuts a hex to boats even when nobody is there.
    bool IsFree(const TileGO& hex) const {
        return !(unit.Type == UnitTypes::Plane ? hex.airUnitGO : hex.groundUnitGO) &&
               !(unit.Type == UnitTypes::Boat && hex.tile->isFrozen);
    }
};

bool IsOneOf(const Tile& tile, std::initializer_list<TileTypes> types) {
    return std::find(types.begin(), types.end(), tile.enumType) != types.end();
}

// Land without an owner counts as neither foreign nor at peace, so a null owner gives false.
bool IsForeignAndAtPeace(const RelationsOf& nation, const Player* owner) {
    return owner && !nation.IsAllied(owner) && !nation.IsAtWar(owner);
}

// Whether the unit's kind may enter on that hex. Units that stand there now don't matter.
bool CanDeployUnitToTile(const ZoneSearch& search, const Tile& tile, bool sourceIsReinforcementTile) {
    const Unit& unit = search.unit;
    if (unit.Type == UnitTypes::Boat)
        return tile.enumType == TileTypes::SEA || (tile.enumType == TileTypes::RIVER && unit.IsPatrolBoat);
    // A plane may appear over unowned or allied ground, but not over that of an enemy or a
    // neutral.
    if (unit.Type == UnitTypes::Plane)
        return !tile.terrainOwner || search.relations.IsAllied(tile.terrainOwner);
    // For an armoured train the rails decide alone; who owns the ground is not asked.
    if (unit.IsArmouredTrain) return tile.Railroad;
    // Enemy ground passes this first test, since it turns away just the nations that are neither
    // allied nor at war. Sea is open to land units solely beside a reinforcement tile.
    return !IsForeignAndAtPeace(search.relations, tile.terrainOwner) &&
           Passage(unit, Passage::For::Reserve).IsOpen(tile) &&
           (tile.enumType != TileTypes::SEA || sourceIsReinforcementTile);
}

// Compares hostile neighbours with the neighbours where the unit could stand: a quarter is enough
// for a siege. With 6 passable hexes, one enemy gives 4 >= 6, so the town is open; two give 8 >=
// 6, so it is besieged. With 4 passable hexes a single enemy closes it.
bool IsTileBesieged(const ZoneSearch& search, const Tile& tile) {
    const Unit& unit = search.unit;
    const bool comesByLand =
        unit.Type != UnitTypes::Boat && unit.Type != UnitTypes::Plane && !unit.IsArmouredTrain;
    // Boats, planes and armoured trains ignore sieges, and a reinforcement tile can't be besieged
    // for anyone.
    if (!comesByLand || tile.IsReinforcementTile) return false;
    const Passage passage(search.unit, Passage::For::Stand);
    int enemies = 0, passable = 0;
    for (const Tile* neighbour : tile.neighbours) {
        const Unit* other = neighbour->GroundUnit.get();
        // Commanders, trains and units with no movement points of their own don't help to besiege.
        // An empty neighbour adds nothing.
        enemies += other && search.relations.IsAtWar(other->OwnerPlayer) && !other->IsCommander &&
                   !other->IsTrain && other->MaxMP != 0;
        passable += passage.IsOpen(*neighbour);
    }
    // Without the first test a town with no passable neighbour would count as besieged by nobody,
    // since 0 >= 0.
    return enemies > 0 && enemies * 4 >= passable;
}

// Towns

bool IsSource(const ZoneSearch& search, const Tile& town) {
    const Player* owner = town.ownerPlayer;
    if (!owner || town.CityName.contains('*')) return false;
    // Under the pact the towns of all allies serve as sources. Otherwise the countries are
    // compared rather than the player objects.
    const bool isOurs =
        search.isPact ? search.relations.IsAllied(owner) : owner->Country == search.player.Country;
    return isOurs && LandingHistory::MayEnter(search.player, search.unit, town);
}

// Turns until a captured or damaged place lets units through again.
int32_t TurnsBlocked(const Tile& town) {
    // Other kinds of hex, such as reinforcement tiles at sea, are not held up by capture or
    // damage.
    if (!IsOneOf(town, {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::AIRPORT, TileTypes::FACTORY}))
        return 0;
    // The longer of two waits counts. With 2 turns of low production left, and 5 turns of
    // occupation needed of which 1 has passed, the result is max(2, 4) = 4. Once the occupation
    // has lasted long enough its term drops to 0 or below, and low production alone decides.
    return std::max<int32_t>(town.NumberOfTurnsAtLowProd,
                             town.GetMinimumOccupancyForWork() - town.NumberOfTurnsSinceVPGotCaptured);
}

using Candidates = std::vector<TileGO*>;

void AddNeighbours(const ZoneSearch& search, const Tile& town, bool isReinforcement, Candidates& candidates) {
    for (const Tile* tile : town.neighbours) {
        // Tests the kind of hex but not whether it is occupied. AddTowns filters occupied hexes
        // later, so that it can tell a full town from an unsuitable one.
        if (CanDeployUnitToTile(search, *tile, isReinforcement)) candidates.push_back(tile->tileGO);
    }
}

bool HandlesHeavyUnits(const Tile& town, const Unit& unit) {
    const bool isSmallHarbour = IsSmallHarbour(town.Name);
    // The order of these tests matters: a name that has the word for a town is handled here, even
    // if it is also a small harbour or village.
    if (TileWords::HasTown(town.Name) || (town.enumType == TileTypes::HARBOUR && !isSmallHarbour)) {
        return !unit.IsConsideredHeavyEquipment();
    }
    // What is left, such as cities and places with no such word in their names, equips everything.
    if (!TileWords::HasVillage(town.Name) && !isSmallHarbour) return true;
    // Villages and small harbours raise just these three units, matched by their whole name, and
    // garrisons.
    static const Symbol kMilitia = "Militia", kConscript = "Conscript", kVolkssturm = "Volkssturm";
    return unit.Name == kMilitia || unit.Name == kConscript || unit.Name == kVolkssturm ||
           IsGarrison(unit.Name);
}

bool Equips(const ZoneSearch& search, const Tile& town) {
    const Unit& unit = search.unit;
    // On the first turn of a campaign core units skip the limits on size and factories, but only
    // when entering now: a forecast for a later turn has turnsAhead above 0 and gets the normal
    // rules.
    const bool isFirstDay = search.map.IsCampaign && search.map.turnCount == 1 && search.turnsAhead == 0;
    if (isFirstDay && unit.IsCoreUnit) return true;
    const bool isInfantryAtFactory =
        town.enumType == TileTypes::FACTORY && unit.FilterType == UnitFilters::Infantry;
    return HandlesHeavyUnits(town, unit) && !isInfantryAtFactory;
}

bool IsYard(const Tile& town) {
    return town.IsReinforcementTile || IsOneOf(town, {TileTypes::HARBOUR, TileTypes::FACTORY});
}

// Whether units of this kind enter at such a town at all.
bool Takes(const ZoneSearch& search, const Tile& town) {
    const Unit& unit = search.unit;
    if (unit.Type == UnitTypes::Boat) {
        // The computer passes over harbours and sea entries that are not marked as valid for it. A
        // person may still use them.
        const bool isUseless = search.player.IsComputer &&
                               IsOneOf(town, {TileTypes::SEA, TileTypes::HARBOUR}) &&
                               !town.isValidHarbourForAI;
        const bool isPort = town.enumType == TileTypes::HARBOUR && !IsSmallHarbour(town.Name);
        return !isUseless && (town.IsReinforcementTile || isPort);
    }
    // A balloon needs no airport and can enter at whatever town passes IsSource.
    if (unit.Type == UnitTypes::Plane)
        return town.IsReinforcementTile || town.enumType == TileTypes::AIRPORT || IsBalloon(unit.Name);
    if (unit.IsArmouredTrain) return IsOneOf(town, {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::FACTORY});
    return (IsYard(town) || town.enumType == TileTypes::CITY) && Equips(search, town);
}

// These three kinds have sources of their own: AddBuilders, AddLaunchers and AddCoasts. A unit
// with one of these flags gets nothing from AddTowns.
bool EntersAtTowns(const Unit& unit) {
    return !unit.BuiltByEngineers && !unit.IsMissile && !unit.CoastalBattery;
}

// Whether the unit can't enter at the town since that is a village or a small harbour
bool IsTooSmall(const ZoneSearch& search, const Tile& town) {
    const Unit& unit = search.unit;
    // A village is no obstacle to mention for a boat, so for boats the small harbour alone counts.
    const bool isSmall =
        IsSmallHarbour(town.Name) || (unit.Type != UnitTypes::Boat && TileWords::HasVillage(town.Name));
    // The town must be one that the player could otherwise use, and must really refuse the unit: a
    // militia that a village does take is not told that the place is too small.
    return isSmall && unit.Type != UnitTypes::Plane && EntersAtTowns(unit) && IsSource(search, town) &&
           !Takes(search, town);
}

void AddForLandUnit(const ZoneSearch& search, const Tile& town, Candidates& candidates) {
    const bool isTown = TileWords::HasCity(town.Name) || TileWords::HasTown(town.Name);
    // A person's marines may start on the sea beside a yard, city or town. These hexes skip
    // CanDeployUnitToTile, which would refuse sea next to anything but a reinforcement tile.
    if (!search.player.IsComputer && UnitWords::HasMarines(search.unit.Name) && (IsYard(town) || isTown)) {
        for (const Tile* tile : town.neighbours) {
            if (tile->enumType == TileTypes::SEA) candidates.push_back(tile->tileGO);
        }
    }
    // This may list a sea hex that was added above a second time. That does no harm, since the
    // zone keeps its hexes in a set.
    AddNeighbours(search, town, town.IsReinforcementTile, candidates);
    // The town's own hex is added without a test of its terrain, so a land unit has at least one
    // candidate here.
    candidates.push_back(town.tileGO);
}

// The hexes where the unit could enter from the town, also those where another unit stands now.
Candidates AroundTown(const ZoneSearch& search, const Tile& town) {
    const Unit& unit = search.unit;
    Candidates candidates;
    // Boats and armoured trains get the neighbours but not the town itself, so their list can come
    // out empty. The false has no effect on these kinds, as CanDeployUnitToTile reads it for land
    // units alone.
    if (unit.Type == UnitTypes::Boat || unit.Type == UnitTypes::Plane || unit.IsArmouredTrain) {
        AddNeighbours(search, town, false, candidates);
        if (unit.Type == UnitTypes::Plane) candidates.push_back(town.tileGO);
    } else {
        AddForLandUnit(search, town, candidates);
    }
    return candidates;
}

// Has a name because PrepareSpawningZone compares reasons with it to hide a misleading note.
constexpr Refusal kFull{"txt-town full"};

void AddTowns(ZoneSearch& search) {
    if (!EntersAtTowns(search.unit)) return;
    for (const Tile* town : Towns::now().victoryPoints) {
        if (search.hasEnough()) return;
        if (!IsSource(search, *town) || !Takes(search, *town)) continue;
        Candidates candidates = AroundTown(search, *town);
        // Must come before the occupied hexes are erased. After that step an empty list means that
        // the town is full, which is worth telling the player.
        if (candidates.empty()) continue;  // no tracks for a train, or no water for a ship
        std::erase_if(candidates, [&](const TileGO* hex) { return !search.IsFree(*hex); });
        // A town gets one verdict, in this order: besieged, recovering, full, open. A recovering
        // town is open if it is ready by the time the unit is: 3 blocked turns with turnsAhead 3
        // let it in, while with turnsAhead 2 the town is listed with its 3 turns.
        if (IsTileBesieged(search, *town)) {
            search.zone.closed.insert(town->tileGO, {"txt-town besieged"});
        } else if (const int32_t turns = TurnsBlocked(*town); turns > search.turnsAhead) {
            // Said before a lack of room: until the town recovers, making room would be in vain.
            search.zone.countdowns.insert(town->tileGO, turns);
        } else if (candidates.empty()) {
            search.zone.closed.insert(town->tileGO, kFull);
        } else {
            for (TileGO* candidate : candidates) search.zone.hexes.insert(candidate);
        }
    }
}

// Ships and launchers

void AddCatapults(ZoneSearch& search) {
    // A catapult plane starts above the ship itself; unlike with carriers, the neighbouring hexes
    // are not offered.
    if (!search.unit.IsCatapultPlane) return;
    search.ForEachFielded([&](const Unit& ship, TileGO& hex) {
        if (ship.CanCatapultPlanes) search.AddIfAirIsFree(hex);
    });
}

void AddCarriers(ZoneSearch& search) {
    if (!search.unit.CanBeRefueledOnCarrier) return;
    search.ForEachFielded([&](const Unit& ship, TileGO& hex) {
        if (!ship.IsCarrier) return;
        search.AddIfAirIsFree(hex);
        // Carriers close together share neighbours; the set holds such a hex once.
        for (const Tile* tile : hex.tile->neighbours) search.AddIfAirIsFree(*tile->tileGO);
    });
}

void AddLaunchers(ZoneSearch& search) {
    if (!search.unit.IsMissile) return;
    search.ForEachFielded([&](const Unit& launcher, TileGO& hex) {
        // A launch site that is being carried, by boat or by train, can't fire its missiles.
        if (!launcher.IsLaunchSite || launcher.IsOnBoat || launcher.IsTrain) return;
        search.AddIfAirIsFree(hex);
        // Launchers on the ground offer just their own hex, those that fly also the hexes around
        // them.
        if (launcher.Type != UnitTypes::Plane) return;
        for (const Tile* tile : hex.tile->neighbours) search.AddIfAirIsFree(*tile->tileGO);
    });
}

// Builders

bool CanBuild(const ZoneSearch& search, const Unit& builder) {
    // A forecast ignores what the builder has done this turn. For entry now it must not have built
    // or attacked, and needs an action point left.
    return search.isLater || (!builder.HasBuilt && !builder.HasAttacked && builder.ActionPoints > 0);
}

// Keeps hexes and builders in step: each hex offered here has its builder on record. If two
// builders reach the same hex, the one visited last is recorded.
void Offer(ZoneSearch& search, const Unit& builder, const Tile& tile) {
    search.zone.hexes.insert(tile.tileGO);
    search.zone.builders[tile.tileGO] = builder.unitGO;
}

void AddWhatShipsBuild(ZoneSearch& search) {
    search.ForEachFielded([&](const Unit& ship, const TileGO& hex) {
        // Mines are laid by destroyers alone.
        if (!CanBuild(search, ship) || (search.unit.IsMine && !ship.IsDestroyer)) return;
        for (const Tile* tile : hex.tile->neighbours) {
            // Sea hexes where reinforcements arrive are kept free of what ships build.
            const bool isEntry = tile->IsVictoryPoint && tile->IsReinforcementTile;
            if (tile->enumType == TileTypes::SEA && !tile->tileGO->groundUnitGO && !isEntry) {
                Offer(search, ship, *tile);
            }
        }
    });
}

bool HasLaunchSiteNear(Tile& tile) {
    const std::vector<Tile*> around = Utils::GetAllTilesInRadiusAround(tile, 3);
    // Launch sites of all owners count, not just the player's own.
    return std::any_of(around.begin(), around.end(),
                       [](const Tile* near) { return near->GroundUnit && near->GroundUnit->IsLaunchSite; });
}

// Computer players build depots only where supplies are short, and launch sites apart.
bool IsWorthBuildingFor(const ZoneSearch& search, const Unit& engineers, const TileGO& hex) {
    if (!search.player.IsComputer) return true;
    // The computer builds a depot only where the engineers' own supply route is costly.
    if (search.unit.IsSupplyDepot && !FindSupplyRoute(*engineers.unitGO).isCostly) return false;
    return !search.unit.IsLaunchSite || !HasLaunchSiteNear(*hex.tile);
}

bool CanBecomeStructure(const ZoneSearch& search, const Tile& tile) {
    static const Symbol kTrenches = "Trenches";
    // Unowned ground is not foreign. Trenches are the one structure that may be dug on ground held
    // by someone who is no ally.
    const bool isForeign = tile.terrainOwner && !search.relations.IsAllied(tile.terrainOwner);
    return !tile.IsVictoryPoint && (!isForeign || search.unit.Name == kTrenches) &&
           tile.enumType != TileTypes::RIVER && !tile.Bridge;
}

bool CanBuildOn(const ZoneSearch& search, const Tile& tile) {
    const Unit& unit = search.unit;
    const bool isComputer = search.player.IsComputer;
    // The computer keeps its towns clear of everything but supply depots. A person is not bound by
    // this.
    if (isComputer && !unit.IsSupplyDepot && tile.IsVictoryPoint &&
        IsOneOf(tile, {TileTypes::CITY, TileTypes::HARBOUR, TileTypes::AIRPORT, TileTypes::FACTORY})) {
        return false;
    }
    if (UnitWords::HasBunker(unit.Name) && tile.terrainOwner &&
        !search.relations.IsAllied(tile.terrainOwner)) {
        return false;
    }
    if (IsOneOf(tile, {TileTypes::SEA, TileTypes::MOUNTAIN})) return false;
    // An occupied hex is ruled out, except for a tile building under a unit of an ally, which can
    // be put up around its holder.
    if (const UnitGO* holder = tile.tileGO->groundUnitGO) {
        if (!unit.TileBuilding || !search.player.IsAlliedWith(holder->unit->OwnerPlayer)) return false;
    }
    // Tile buildings follow their own rules from here on; the tests below are for units that stand
    // on the hex.
    if (unit.TileBuilding) return CanBecomeStructure(search, tile);
    const bool isEnemyTown = tile.IsVictoryPoint && search.relations.IsAtWar(tile.ownerPlayer);
    if (isEnemyTown || IsForeignAndAtPeace(search.relations, tile.terrainOwner)) return false;
    if (!unit.IsPontoonBridge) return tile.enumType != TileTypes::RIVER;
    // A pontoon bridge needs a gap: a river, or a bridge that has been destroyed. The computer
    // also leaves out frozen hexes.
    const bool isGap = tile.enumType == TileTypes::RIVER || (tile.Bridge && tile.IsBridgeDestroyed);
    return isGap && !(isComputer && tile.isFrozen);
}

constexpr Refusal kNearEnemy{"txt-builders near enemy"};

// Stricter than IsTileBesieged: one hostile ground unit is enough, and commanders, trains and
// immobile units count too.
bool HasEnemyBeside(const RelationsOf& nation, const Tile& place) {
    return std::any_of(place.neighbours.begin(), place.neighbours.end(), [&](const Tile* tile) {
        return tile->GroundUnit && nation.IsAtWar(tile->GroundUnit->OwnerPlayer);
    });
}

void AddWhatEngineersBuild(ZoneSearch& search) {
    search.ForEachFielded([&](const Unit& engineers, const TileGO& hex) {
        if (!engineers.IsEngineers || engineers.IsOnBoat || engineers.IsTrain ||
            !CanBuild(search, engineers)) {
            return;
        }
        // Comes after the test of whether the engineers can work at all, so idle or spent ones
        // don't blame the enemy. The refusal is stored under the engineers' own hex, not under the
        // hexes where they would build.
        if (HasEnemyBeside(search.relations, *hex.tile)) {
            search.zone.closed.insert(hex.tile->tileGO, kNearEnemy);
            return;
        }
        if (!IsWorthBuildingFor(search, engineers, hex)) return;
        // Engineers build beside themselves, not on the hex where they stand.
        for (const Tile* tile : hex.tile->neighbours) {
            if (CanBuildOn(search, *tile)) Offer(search, engineers, *tile);
        }
    });
}

void AddBuilders(ZoneSearch& search) {
    if (!search.unit.BuiltByEngineers) return;
    search.unit.Type == UnitTypes::Boat ? AddWhatShipsBuild(search) : AddWhatEngineersBuild(search);
}

void AddCoasts(ZoneSearch& search) {
    if (!search.unit.CoastalBattery) return;
    // Worked out once before the loop, as the sizes are the same for every hex.
    const OrderedMap<int16_t, int32_t> waters = search.map.GetWaterBodiesSize();
    // A battery needs a body of water of more than 10: one of size 10 is too small, one of 11 will
    // do.
    const auto isOpenSea = [&](const Tile* tile) {
        return tile->enumType == TileTypes::SEA && tile->seaAreaIndex &&
               waters.value(*tile->seaAreaIndex) > 10;
    };
    for (const std::shared_ptr<Tile>& tile : search.map.TilesTable) {
        // The ground must belong to the battery's own player; that of an ally is not enough.
        if (tile->enumType == TileTypes::SEA || !tile->terrainOwner ||
            tile->terrainOwner != search.unit.OwnerPlayer || tile->tileGO->groundUnitGO) {
            continue;
        }
        if (std::any_of(tile->neighbours.begin(), tile->neighbours.end(), isOpenSea)) {
            search.zone.hexes.insert(tile->tileGO);
        }
    }
}

// Each function first checks whether the unit is of its kind and returns if not, so all can be
// tried in turn. A new kind of source has to be listed here to take effect.
constexpr void (*kSources[])(ZoneSearch&) = {AddTowns,     AddCatapults, AddCarriers,
                                             AddLaunchers, AddBuilders,  AddCoasts};

// Takes the search by value, so the caller's copy keeps its empty zone and can be used again, as
// AskForPlace does for IsTooSmall.
DeploymentZone FindZone(ZoneSearch search) {
    for (const auto add : kSources) {
        if (!search.hasEnough()) add(search);
    }
    // The move is spelled out because a member of a parameter would otherwise be copied on return.
    return std::move(search.zone);
}

constexpr Refusal kTooSmall{"txt-town too small"};

Refusal AskForPlace(const ZoneSearch& search) {
    const DeploymentZone zone = FindZone(search);
    if (!zone.hexes.empty()) return {};
    // Refusals are compared by their reason to pick the most useful answer: enemies near the
    // builders first, then towns that will recover, then towns that are too small.
    const auto isNearEnemy = [](const auto& source) { return source.second.reason == kNearEnemy.reason; };
    if (std::ranges::any_of(zone.closed, isNearEnemy)) return kNearEnemy;
    if (!zone.countdowns.empty()) return {"txt-places to deploy blocked"};
    // If a town is closed for being full or besieged, size is not the obstacle everywhere, so the
    // general answer is given instead.
    const bool areSmall = zone.closed.empty() &&
                          std::ranges::any_of(Towns::now().victoryPoints,
                                              [&](const Tile* town) { return IsTooSmall(search, *town); });
    return areSmall ? kTooSmall : Refusal{"txt-nowhere to deploy"};
}

int TurnsUntilReady(const Unit& unit) {
    if (!Rules::now().productionTakesTime) return 0;
    // A unit that already has a map object is coming back and waits for its redeployment; a new
    // one waits for its production.
    return unit.unitGO ? unit.GetRedeploymentTime() : unit.TurnToProduce;
}

}  // namespace

DeploymentZone FindDeploymentZone(const Unit& unit) {
    const bool isInProduction = Rules::now().productionTakesTime && unit.TurnToProduce != 0;
    const Player* const player = Turn::now().currPlayer;
    // Gives an empty zone for a unit still being made, and also when nobody's turn is running.
    return isInProduction || !player ? DeploymentZone() : FindZone({.unit = unit, .player = *player});
}

Refusal AskDeploy(const Unit& unit) {
    if (IsInProduction(unit)) return {"tooltip-reserve unit waits"};
    // Dereferences the current player without a test, so this may be called only while someone has
    // the turn.
    return AskForPlace({.unit = unit, .player = *Turn::now().currPlayer, .isAnyEnough = true});
}

// Asks about the turn when the unit will be ready: builders count as rested, and towns that
// recover by then count as open.
Refusal AskPlaceToDeploy(const Unit& unit) {
    return AskForPlace({.unit = unit,
                        .player = *Turn::now().currPlayer,
                        .isLater = true,
                        .turnsAhead = TurnsUntilReady(unit),
                        .isAnyEnough = true});
}

bool CanDeployAnyone(const Player& player) {
    return std::ranges::any_of(
        player.ListOfUnits, [](const auto& unit) { return unit->IsReserve && !AskDeploy(*unit).isGiven(); });
}

// Whether the unit can enter near this town, such as at its harbour
static bool HasRoomNear(const DeploymentZone& zone, const TileGO& town) {
    // A distance of 2 reaches past the town and its neighbours to the next ring of hexes.
    return std::any_of(zone.hexes.begin(), zone.hexes.end(), [&town](const TileGO* hex) {
        return Utils::GetHeuristicDistance(*hex->tile, *town.tile) <= 2;
    });
}

void PrepareSpawningZone(const Unit& unit) {
    // Runs before the early return, so the previous zone is cleared even when a computer player
    // has the turn.
    DestroyPotentialTilesAboveMap();
    const Player* player = Turn::now().currPlayer;
    if (!player || player->IsComputer) return;
    const DeploymentZone zone = FindDeploymentZone(unit);
    Selection::now().listOfPotentialTilesAboveTheMap.assign(zone.hexes.begin(), zone.hexes.end());
    ShowPotentialtileColor(true);
    auto& notes = Board::instance->overlays.townNotes;
    for (const auto& [town, turns] : zone.countdowns) notes.emplace_back(town, QString::number(turns));
    for (const auto& [town, refusal] : zone.closed) {
        // A full town is not marked if the unit can enter within 2 hexes of it, where the note
        // would suggest that there is no room at all.
        const bool isMisleading = refusal.reason == kFull.reason && HasRoomNear(zone, *town);
        if (!isMisleading) notes.emplace_back(town, refusal.text());
    }
}

QString WhyNotHere(const Unit& unit, TileGO& hex) {
    const DeploymentZone zone = FindDeploymentZone(unit);
    // The hex itself comes first, so its own reason wins over that of a neighbour.
    std::vector<TileGO*> sources{&hex};  // the hex and its neighbours: a town beside it may be what is closed
    for (const Tile* tile : hex.tile->neighbours) sources.push_back(tile->tileGO);
    for (TileGO* source : sources) {
        if (const Refusal* refusal = zone.closed.find(source)) return refusal->text();
        // Listed countdowns are above 0 here, as the search looks 0 turns ahead, so a value of 0
        // means that the hex has none.
        if (const int32_t turns = zone.countdowns.value(source); turns > 0)
            return Translate("txt-town recovers").replace("{0}", QString::number(turns));
    }
    // This search is never run; it just supplies the unit, player and relations that IsTooSmall
    // reads.
    const ZoneSearch search{.unit = unit, .player = *Turn::now().currPlayer};
    const bool isBesideSmall =
        std::ranges::any_of(sources, [&](const TileGO* source) { return IsTooSmall(search, *source->tile); });
    if (isBesideSmall) return kTooSmall.text();
    // No nearby source explains the refusal, so the unit's general rule is quoted, with its line
    // breaks turned into gaps between words.
    return unit.GetDeploymentRule().replace('\n', WordGap());
}
