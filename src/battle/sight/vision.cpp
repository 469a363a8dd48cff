#include "battle/sight/vision.h"

#include "base/numbers.h"
#include "battle/selection.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/session.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "heroes/hero.h"
#include "units/unit_owner.h"
#include "units/unit_words.h"

namespace {

// What one unit's look is about: for whom it sees, and what its side thinks of whom it meets.
struct Look {
    explicit Look(UnitGO& looker)
        : unitGO(looker), unit(*looker.unit), own(*looker.unit->OwnerPlayer), from(*looker.tileGO) {
        const Session& session = Session::now();
        isForCurrentPlayer = own.IsAlliedWith(session.currPlayer);
        isOnScreen = session.IsAIOnly ? isForCurrentPlayer : own.IsAlliedWith(session.humanPlayer);
        marksContacts = session.IsAIOnly ||
                        (session.humanPlayer && session.humanPlayer->IsAlliedWith(session.currPlayer));
        isOwnTurn = &own == session.currPlayer;
    }
    bool IsFriend(const Unit& other) const { return own.IsAlliedWith(other.OwnerPlayer); }
    bool IsEnemy(const Unit* other) const { return other && own.IsAtWarWith(other->OwnerPlayer); }

    UnitGO& unitGO;
    Unit& unit;
    const Player& own;
    TileGO& from;
    bool isForCurrentPlayer = false;
    bool isOnScreen = false;  // the person at the screen sees what it sees
    bool marksContacts = false;
    bool isOwnTurn = false;
    std::vector<Tile*> hexes;  // reused by each search
};

int32_t WithImprovedRadars(const Look& look, int32_t radius) {
    if (!look.own.HasPolicy(Policies::Type::Improved_radars)) return radius;
    return radius + RoundHalfAway<int32_t>(float(radius) * 0.5f);
}

int32_t RadarRadius(const Unit& unit) {
    if (unit.IsCarrier) return 5;
    return unit.FilterType == UnitFilters::Boat ? std::max<int32_t>(unit.Range, 3) : unit.Range;
}

template <typename Find>
void Detect(Look& look, int32_t radius, OrderedSet<TileGO*>& detections, Find find) {
    Utils::GetAllTilesInRadiusAround(*look.from.tile, WithImprovedRadars(look, radius), look.hexes);
    for (const Tile* tile : look.hexes) {
        TileGO& hex = *tile->tileGO;
        const Unit* contact = &hex == &look.from ? nullptr : find(*tile);
        if (!contact || look.IsFriend(*contact) || !detections.insert(&hex)) continue;
        if (hex.isInFogOfWar && look.marksContacts) hex.SpotUnit(*contact);
    }
}

void UseRadarAndSonar(Look& look) {
    static const Symbol kSea = "Sea";
    if (!look.isForCurrentPlayer) return;
    Session& session = Session::now();
    if (look.unit.IsRADAR) {
        Detect(look, RadarRadius(look.unit), session.radarDetections,
               [](const Tile& tile) { return tile.AirUnit.get(); });
    }
    if (look.unit.HasSonar) {
        Detect(look, 3, session.sonarDetections, [](const Tile& tile) {
            const Unit* ship = tile.Type == kSea ? tile.GroundUnit.get() : nullptr;
            // Others stand on bridges and ice.
            const bool isHeard = ship && ship->Type == UnitTypes::Boat && !ship->IsSubmerged && !ship->IsMine;
            return isHeard ? ship : nullptr;
        });
    }
}

bool SeesOnlyItsHex(const Unit& unit) {
    return Session::now().isBadWeather && (unit.Type == UnitTypes::Plane || unit.IsDropable);
}

int32_t SightRadius(const Unit& unit, const Tile& tile) {
    if (SeesOnlyItsHex(unit)) return 0;
    if (unit.IsSubmerged || unit.IsOnBoat) return 1;
    const int32_t radius = unit.BaseVisibility + (unit.Hero ? unit.Hero->VisibilityBonus : 0);
    if (Session::now().isBadWeather) return radius > 1 ? radius - 1 : radius;
    const bool isHigh = tile.enumType == TileTypes::MOUNTAIN || tile.enumType == TileTypes::HILL;
    const bool gainsByHeight = !unit.IsRecon && unit.Type != UnitTypes::Plane && unit.BaseVisibility > 0;
    return isHigh && gainsByHeight ? radius + 1 : radius;
}

bool HoldsAnythingForeign(const Look& look, const Tile& tile) {
    for (const Unit* unit : {tile.AirUnit.get(), tile.GroundUnit.get()}) {
        if (unit && !look.IsFriend(*unit)) return true;
    }
    return tile.IsVictoryPoint && tile.ownerPlayer && !look.own.IsAlliedWith(tile.ownerPlayer);
}

void See(Look& look, Tile& tile) {
    TileGO& hex = *tile.tileGO;
    if (look.isForCurrentPlayer && !tile.isVisible) {
        tile.isVisible = true;
        look.unitGO.listOfNewlyDiscoveredTiles.push_back(&hex);
        if (HoldsAnythingForeign(look, tile)) look.unitGO.canUndo = false;
    }
    Session& session = Session::now();
    if (look.isOnScreen && hex.isInFogOfWar) {
        hex.RemoveFogOfWar(look.unitGO.isMoving);
        if (look.isOwnTurn && !GameData::Instance().isLoadedGame)
            session.currPlayer->ClearedFOW.push_back(tile.GetCoord());
    }
    if (tile.isVisible) {
        session.radarDetections.remove(&hex);
        session.sonarDetections.remove(&hex);
    }
    const bool isAsleep = wakesSleepers && look.unit.AsleepState == AsleepStates::SLEEP;
    if (isAsleep && (look.IsEnemy(tile.GroundUnit.get()) || look.IsEnemy(tile.AirUnit.get()))) {
        look.unit.AsleepState = AsleepStates::NONE;
    }
}

}  // namespace

std::vector<Tile*> LookAround(UnitGO& unitGO) {
    if (!unitGO.tileGO || !unitGO.unit->OwnerPlayer) return {};
    Look look(unitGO);
    UseRadarAndSonar(look);
    Tile& from = *unitGO.tileGO->tile;
    Utils::GetAllTilesInRadiusAround(from, SightRadius(look.unit, from), look.hexes);
    for (Tile* tile : look.hexes) See(look, *tile);
    return std::move(look.hexes);
}

bool IsLookInVain(const UnitGO& unitGO) {
    const Session& session = Session::now();
    const Unit& unit = *unitGO.unit;
    const bool mayWake = wakesSleepers && unit.AsleepState == AsleepStates::SLEEP;
    const bool hasContacts = !session.radarDetections.empty() || !session.sonarDetections.empty();
    if (mayWake || hasContacts || !unit.OwnerPlayer) return false;
    return !unit.OwnerPlayer->IsAlliedWith(session.currPlayer) &&
           (session.IsAIOnly || !unit.OwnerPlayer->IsAlliedWith(session.humanPlayer));
}

void RemoveFogOfWarAroundUnit(UnitGO& unitGO) {
    const Player* owner = unitGO.unit->OwnerPlayer;
    if (owner && owner == Session::now().currPlayer) DestroyPotentialTilesAboveMap();
    for (const Tile* tile : LookAround(unitGO)) {
        for (UnitGO* seen : {tile->tileGO->airUnitGO, tile->tileGO->groundUnitGO}) {
            if (seen) seen->UpdateCounter();
        }
    }
    unitGO.UpdateCounter();
}
