/*
 * Finds the troops of a player who are to sail from a port where an allied computer player's unit
 * rests, and turns them to the port from where they arrive soonest. For each of them, ports within
 * a march of the kept one are gathered, the likeliest few are compared by their voyages, and the
 * first waypoint is replaced by the best. A table of queues, shared by all units of one pass,
 * spreads them over the ports, so the order in which they choose matters.
 */
#include "battle/moves/kept_ports.h"

#include "battle/moves/closed_way.h"
#include "battle/moves/journey.h"
#include "battle/moves/kept_waypoints.h"
#include "battle/moves/march.h"
#include "battle/moves/mover.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"

#include <map>
#include <set>

namespace {

// Whether a unit of an allied computer player rests in the port. It may stay there for the whole war.
bool IsKeptByComputer(const Tile& port, const Unit& unit) {
    const Unit* const holder = FindHolder(unit, port);
    return holder && AreOwnersAllied(unit, *holder) && !IsPersons(*holder->OwnerPlayer) &&
           holder->NumberOfTimesTheUnitMoved == 0;
}

// The port in which the unit is to go aboard, if a computer player keeps it
Tile* FindKeptPort(const Unit& unit) {
    if (!unit.unitGO || !unit.unitGO->tileGO || unit.IsOnBoat || !GoesOn(unit)) return nullptr;
    Tile* const port = FindFirstWaypoint(unit);
    // SailsOnFrom comes last since it may search for ways. It also ensures that there is a second
    // waypoint, which FindOtherPort dereferences unchecked.
    return port && IsKeptByComputer(*port, unit) && SailsOnFrom(*port, unit) ? port : nullptr;
}

int32_t DistanceTo(const Tile& port, const Unit& unit) {
    return Utils::GetHeuristicDistance(*unit.unitGO->tileGO->tile, port);
}

bool CanBoardIn(const Tile& port, const Unit& unit) {
    const Unit* const holder = port.GroundUnit.get();
    // An own unit that is about to go on doesn't close the port: it only lengthens the queue.
    const bool isFree = !holder || (holder->OwnerPlayer == unit.OwnerPlayer && GoesOn(*holder));
    return port.enumType == TileTypes::HARBOUR && isFree && port.NumberOfTurnsAtLowProd == 0 &&
           unit.OwnerPlayer->IsAlliedWith(port.ownerPlayer);
}

// On which day each port is free for the next who is to sail from there: one goes aboard a day.
using Queues = std::map<const Tile*, int32_t>;

int32_t FindQueue(Queues& queues, const Tile& port, const Player& player) {
    const auto isBoundThere = [&port](const auto& unit) {
        return !unit->IsOnBoat && FindFirstWaypoint(*unit) == &port && FindWaypoint(*unit, 1);
    };
    const auto [queue, isNew] = queues.try_emplace(&port);
    // Counted only at the first question. Later the entry holds what FindOtherPort has booked, so
    // a unit sent on to this port isn't counted twice.
    if (isNew) queue->second = int32_t(std::ranges::count_if(player.ListOfUnits, isBoundThere));
    return queue->second;
}

// Enemy ships that the player sees near the way
size_t CountEnemies(const Unit& unit, const std::vector<TileGO*>& way) {
    constexpr int32_t kNear = 3;
    // A set, since the same ship is near several hexes of the way.
    std::set<const Unit*> enemies;
    for (const TileGO* hex : way) {
        for (const Tile* near : Utils::GetAllTilesInRadiusAround(*hex->tile, kNear)) {
            const Unit* const ship = near->isVisible() ? near->GroundUnit.get() : nullptr;
            if (ship && ship->FilterType == UnitFilters::Boat && AreOwnersAtWar(unit, *ship))
                enemies.insert(ship);
        }
    }
    return enemies.size();
}

// Ports to which the unit can march from the kept one, and board a ship
std::vector<const Tile*> FindPortsNear(const Tile& kept, const Unit& unit) {
    constexpr int32_t kFurthest = 3 * kCrowdAroundTown;
    const March march(unit);
    const HexLinks& links = GameData::Instance().map->links;
    std::vector<const Tile*> ports;
    int32_t steps = 0;
    const auto isOpen = [&march](const Tile& tile) { return march.IsOpen(tile); };
    SpreadFrom(kept, isOpen, [&](const std::vector<int32_t>& ring) {
        for (const int32_t hex : ring) {
            if (CanBoardIn(links.tile(hex), unit)) ports.push_back(&links.tile(hex));
        }
        // The ring is searched before the steps are compared, so this turns true with the 25th
        // ring, whose ports still count.
        return steps++ == kFurthest;
    });
    return ports;
}

// The port from which the unit arrives soonest. Its voyage takes at most a day longer than that from the kept
// one, and passes no more enemies.
const Tile* FindOtherPort(const Unit& unit, const Tile& kept, Queues& queues) {
    constexpr size_t kMostTried = 5;
    const Tile& place = *FindWaypoint(unit, 1);
    std::vector<const Tile*> ports = FindPortsNear(kept, unit);
    // The place to sail to may itself be a port within reach by land.
    std::erase(ports, &place);
    std::ranges::stable_sort(ports, {}, [&](const Tile* port) {
        return Utils::GetHeuristicDistance(*unit.unitGO->tileGO->tile, *port) +
               Utils::GetHeuristicDistance(*port, place);
    });
    ports.resize(std::min(ports.size(), kMostTried));
    if (ports.empty()) return nullptr;
    const Voyage wanted = FindVoyage(*unit.unitGO, kept, place);
    // This also keeps the sum atSea + 1 below from overflowing.
    if (wanted.atSea == Journey::kNever) return nullptr;
    const size_t enemies = CountEnemies(unit, wanted.path);
    int32_t soonest = Journey::kNever, aboard = 0;
    const Tile* best = nullptr;
    for (const Tile* port : ports) {
        const Voyage voyage = FindVoyage(*unit.unitGO, *port, place);
        // A port without a voyage drops out here, too, as its atSea is kNever.
        if (voyage.atSea > wanted.atSea + 1 || CountEnemies(unit, voyage.path) > enemies) continue;
        // With a march of 2 days and 3 units in the queue, the unit boards on day 3; after 4 days
        // at sea that makes 7. A port 5 days away without a queue and 3 days at sea makes 8, and
        // loses.
        const int32_t boards = std::max(voyage.toPort, FindQueue(queues, *port, *unit.OwnerPlayer));
        // Of equals, the port with the shorter way as the crow flies stays, since it was tried
        // first.
        if (boards + voyage.atSea >= soonest) continue;
        soonest = boards + voyage.atSea;
        aboard = boards;
        best = port;
    }
    // The next unit can board a day later at the earliest, even if this one comes long after the
    // queue is gone.
    if (best) queues[best] = aboard + 1;
    return best;
}

void SendOnTo(const Tile& port, Unit& unit) {
    // Only the port changes: the waypoints after it stay, so the unit still sails to the same
    // place.
    unit.Waypoints->front() = {port.PosX, port.PosY};
    unit.HasSetOut = unit.IsHeldUp = unit.HasNoWay = false;  // on its way to the kept port
    const QString& name = port.CityName;
    const KeptWord place =
        name.isEmpty() ? KeptWord(KeptWord::Key, port.GetNameKey()) : KeptWord(KeptWord::Text, name);
    TellOfHalt(unit, WriteWords({"halt.other port", " ", place}));
}

}  // namespace

void LeaveKeptPorts(const Player& player) {
    std::set<const Tile*> kept;
    std::vector<Unit*> troops;
    for (const auto& unit : player.ListOfUnits) {
        const Tile* const port = FindKeptPort(*unit);
        if (!port) continue;
        troops.push_back(unit.get());
        if (DistanceTo(*port, *unit) <= kCrowdAroundTown) kept.insert(port);
    }
    // One unit within 8 hexes is enough to send on all who are bound for the same port, however
    // far off they are.
    std::erase_if(troops, [&](const Unit* unit) { return !kept.contains(FindFirstWaypoint(*unit)); });
    // The nearest choose first, and those behind them find longer queues. This has to precede the
    // loop, which changes first waypoints.
    std::ranges::stable_sort(troops, {},
                             [](const Unit* unit) { return DistanceTo(*FindFirstWaypoint(*unit), *unit); });
    Queues queues;
    for (Unit* const unit : troops) {
        const Tile* const port = FindOtherPort(*unit, *FindFirstWaypoint(*unit), queues);
        if (port) SendOnTo(*port, *unit);
    }
}

bool WillLeaveKeptPort(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    Tile* const port = FindKeptPort(unit);
    // Empty queues will do: they decide which port is best, not whether there is one.
    Queues queues;
    return port && DistanceTo(*port, unit) <= kCrowdAroundTown && FindOtherPort(unit, *port, queues);
}
