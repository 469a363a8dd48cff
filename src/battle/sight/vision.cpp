/*
 * Works out what a unit sees from its hex and records it. LookAround builds a Look, lets radar and
 * sonar note hidden units in Contacts, hands the hexes within SightRadius to See, and then ends
 * the contacts that plain sight has replaced. Two results are kept apart all the way: forRules
 * makes hexes visible to the side that has the turn, onScreen lifts the fog for the person who
 * watches. The unit must have an owner and stand on a hex; RemoveFogOfWarAroundUnit checks both
 * before it calls LookAround.
 */
#include "battle/sight/vision.h"

#include "base/numbers.h"
#include "battle/selection_overlays.h"
#include "board/board.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/scope.h"
#include "core/of_battle.h"
#include "core/persistence/game_data.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/hero.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"

static OfBattle<Contacts> theContacts;

Contacts& Contacts::now() {
    return *theContacts;
}

namespace {

// What one unit's look is about: for whom it sees, and what its side thinks of whom it meets.
struct Look {
    Look(UnitGO& looker, Sight::Viewers viewersOfIt)
        : unitGO(looker),
          unit(*looker.unit),
          own(*looker.unit->OwnerPlayer),
          from(*looker.tileGO),
          viewers(viewersOfIt) {
        const bool canAct = unit.MaxMP > 0 || unit.MaxAmmo > 0;  // a radar station only looks
        // Settled once for the whole look: it stays true after See has woken the unit, so the
        // remaining hexes are still visited.
        mayWake = Peers::Scope::wakesSleepers() && canAct && unit.AsleepState == AsleepStates::SLEEP;
    }
    bool IsFriend(const Unit& other) const { return own.IsAlliedWith(other.OwnerPlayer); }
    bool IsEnemy(const Unit* other) const { return other && own.IsAtWarWith(other->OwnerPlayer); }

    UnitGO& unitGO;
    Unit& unit;
    const Player& own;
    TileGO& from;
    Sight::Viewers viewers;
    bool mayWake = false;
};

// The policy adds half the radius, with halves rounded away from zero: 5 becomes 5 + 3 = 8.
int32_t WithImprovedRadars(const Look& look, int32_t radius) {
    if (!look.own.HasPolicy(Policies::Type::Improved_radars)) return radius;
    return radius + RoundHalfAway<int32_t>(float(radius) * 0.5f);
}

// A carrier has 5 whatever its Range is, and another boat at least 3.
int32_t RadarRadius(const Unit& unit) {
    if (unit.IsCarrier) return 5;
    return unit.FilterType == UnitFilters::Boat ? std::max<int32_t>(unit.Range, 3) : unit.Range;
}

// Notes each hex once, since insert fails for a hex that is already in the set. The contact is
// noted in any case, but the sign on the hex appears only if fog covers it and the screen shows
// the player who has the turn.
template <typename Find>
void Detect(const Look& look, int32_t radius, OrderedSet<TileGO*>& detections, Find find) {
    const bool marksContacts = Seats::now().shows(*Turn::now().currPlayer);
    for (const Tile* tile :
         Utils::GetAllTilesInRadiusAround(*look.from.tile, WithImprovedRadars(look, radius))) {
        TileGO& hex = *tile->tileGO;
        const Unit* contact = &hex == &look.from ? nullptr : find(*tile);
        if (!contact || look.IsFriend(*contact) || !detections.insert(&hex)) continue;
        if (hex.isInFogOfWar() && marksContacts) hex.SpotUnit(*contact);
    }
}

void UseRadarAndSonar(const Look& look) {
    static const Symbol kSea = "Sea";
    // Contacts belong to the side that has the turn, so units of other sides add none.
    if (!look.viewers.forRules) return;
    Contacts& contacts = Contacts::now();
    if (look.unit.IsRADAR) {
        Detect(look, RadarRadius(look.unit), contacts.radarDetections,
               [](const Tile& tile) { return tile.AirUnit.get(); });
    }
    if (look.unit.HasSonar) {
        Detect(look, 3, contacts.sonarDetections, [](const Tile& tile) {
            const Unit* ship = tile.Type == kSea ? tile.GroundUnit.get() : nullptr;
            // The unit on a sea hex may be a land unit, on a bridge or on ice.
            const bool isHeard = ship && ship->Type == UnitTypes::Boat && !ship->IsSubmerged && !ship->IsMine;
            return isHeard ? ship : nullptr;
        });
    }
}

bool SeesOnlyItsHex(const Unit& unit) {
    return Turn::now().isBadWeather && (unit.Type == UnitTypes::Plane || unit.IsDropable);
}

// The tests go from strongest to weakest. In bad weather a plane sees only its own hex. A
// submerged unit, or one on a boat, sees 1 hex far, whatever its hero adds. For others a base of 2
// and a hero's 1 make 3: bad weather leaves 2, a hill in good weather gives 4. Bad weather doesn't
// reduce a radius of 1, and height is no help in it.
int32_t SightRadius(const Unit& unit, const Tile& tile) {
    if (SeesOnlyItsHex(unit)) return 0;
    if (unit.IsSubmerged || unit.IsOnBoat) return 1;
    const int32_t radius = unit.BaseVisibility + (unit.Hero ? unit.Hero->VisibilityBonus : 0);
    if (Turn::now().isBadWeather) return radius > 1 ? radius - 1 : radius;
    const bool isHigh = tile.enumType == TileTypes::MOUNTAIN || tile.enumType == TileTypes::HILL;
    const bool gainsByHeight = !unit.IsRecon && unit.Type != UnitTypes::Plane && unit.BaseVisibility > 0;
    return isHigh && gainsByHeight ? radius + 1 : radius;
}

// The hexes that the unit sees, by their places in Map::links. The next call overwrites the list.
const std::vector<int32_t>& HexesInSight(const UnitGO& unitGO) {
    static std::vector<int32_t> hexes;
    const Tile& from = *unitGO.tileGO->tile;
    Utils::GetHexesAround(*GameData::Instance().map, from, SightRadius(*unitGO.unit, from), hexes);
    return hexes;
}

// Tells whether a find is worth ending the undo for. Anyone who isn't an ally counts, at war or
// not; a victory point without an owner doesn't.
bool HoldsAnythingForeign(const Look& look, const Tile& tile) {
    for (const Unit* unit : {tile.AirUnit.get(), tile.GroundUnit.get()}) {
        if (unit && !look.IsFriend(*unit)) return true;
    }
    return tile.IsVictoryPoint && tile.ownerPlayer && !look.own.IsAlliedWith(tile.ownerPlayer);
}

// A contact lasts until the hex is visible and any unit looks there.
void EndContactsInSight(const UnitGO& unitGO) {
    const Tile& from = *unitGO.tileGO->tile;
    for (auto* contacts : {&Contacts::now().radarDetections, &Contacts::now().sonarDetections}) {
        // The hexes are gathered first, because removing them inside the loop would change the set
        // that it walks.
        std::vector<TileGO*> seen;
        for (TileGO* hex : *contacts) {
            const bool isVisible = Sight::now().isVisible(hex->index);
            if (isVisible && Utils::GetHeuristicDistance(from, *hex->tile) <= SightRadius(*unitGO.unit, from))
                seen.push_back(hex);
        }
        for (TileGO* hex : seen) {
            contacts->remove(hex);
            hex->ClearUnitSpotted();
        }
    }
}

void See(const Look& look, Tile& tile) {
    TileGO& hex = *tile.tileGO;
    // Only a hex that is new to the rules is listed or can end the undo, so looking again at known
    // ground leaves canUndo alone.
    if (look.viewers.forRules && !tile.isVisible()) {
        tile.SetVisible(true);
        look.unitGO.listOfNewlyDiscoveredTiles.push_back(&hex);
        if (look.unitGO.canUndo && HoldsAnythingForeign(look, tile)) look.unitGO.canUndo = false;
    }
    if (look.viewers.onScreen) LiftFog(hex, &look.own, look.unitGO.isMoving);
    if (look.mayWake && (look.IsEnemy(tile.GroundUnit.get()) || look.IsEnemy(tile.AirUnit.get()))) {
        look.unit.AsleepState = AsleepStates::NONE;
        look.unit.ForgetWaypoints();  // else the unit would leave the town that it guards
    }
}

}  // namespace

// In an enemy's turn, a nation shown on this screen still sees for the screen but not for the
// rules.
Sight::Viewers ViewersOf(const Player& nation) {
    return {nation.IsAlliedWith(Turn::now().currPlayer), Seats::now().shows(nation)};
}

void LiftFog(TileGO& hex, const Player* finder, bool smooth) {
    // A hex that is already clear leaves here, and so isn't added to ClearedFOW a second time.
    if (!hex.isInFogOfWar()) return;
    hex.RemoveFogOfWar(smooth);
    Player* const current = Turn::now().currPlayer;
    // Only finds of the nation that has the turn itself are kept, not those of its allies.
    if (current && finder == current) current->ClearedFOW.push_back(hex.tile->GetCoord());
}

void LookAround(UnitGO& unitGO, Sight::Viewers viewers) {
    const Look look(unitGO, viewers);
    UseRadarAndSonar(look);
    // A sleeper has to look even if its nation sees for nobody, or no enemy could wake it.
    if (viewers.isAny() || look.mayWake) {
        const Sight& sight = Sight::now();
        const HexLinks& links = GameData::Instance().map->links;
        // Nothing in this loop may call HexesInSight, which would overwrite the list that is being
        // walked.
        for (const int32_t index : HexesInSight(unitGO)) {
            // A known hex tells nothing new, but an enemy there may wake a sleeping unit.
            if (look.mayWake || !sight.isKnown(index, viewers)) See(look, links.tile(index));
        }
    }
    // Has to come last: a contact ends only on a visible hex, and the loop above may just have
    // made it visible.
    EndContactsInSight(unitGO);
}

void RemoveFogOfWarAroundUnit(UnitGO& unitGO) {
    const Player* owner = unitGO.unit->OwnerPlayer;
    if (owner && owner == Turn::now().currPlayer) DestroyPotentialTilesAboveMap();
    if (owner && unitGO.tileGO) {
        LookAround(unitGO, ViewersOf(*owner));
        // Units in sight may have come out of the fog just now, so their counters are redrawn
        // after the look.
        for (const int32_t index : HexesInSight(unitGO)) {
            const TileGO& hex = Board::instance->hexes()[size_t(index)];
            for (UnitGO* seen : {hex.airUnitGO, hex.groundUnitGO}) {
                if (seen) seen->UpdateCounter();
            }
        }
    }
    // A unit without an owner or a hex sees nothing, but its counter is still redrawn.
    unitGO.UpdateCounter();
}
