/*
 * Searches the map for the earliest day on which a unit put aboard can be on each hex. The
 * constructor takes the best open entry, earliest day first and then most points left, and offers
 * its neighbours to Reach, which keeps only improvements; To then just reads the result.
 */
#include "days_from_sea.h"

#include "battle/moves/mover.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"

bool IsSea(const Tile& tile) {
    return tile.enumType == TileTypes::SEA && !tile.isFrozen;
}

DaysFromSea::DaysFromSea(const Unit& unit, const Tile& from)
    : unit_(unit), days_(GameData::Instance().map->links.size()) {
    // A copy goes aboard, to learn its points at sea; the unit itself stays ashore.
    Unit aboard = unit;
    aboard.EmbarkDisembarkBoat();
    Reach(from.index, {1, aboard.MaxMP});
    while (!open_.empty()) {
        const auto [day, hex] = *open_.begin();
        open_.erase(open_.begin());
        const Tile& here = GameData::Instance().map->links.tile(hex);
        const int32_t moves = IsSea(here) ? aboard.MaxMP : unit.MaxMP;
        for (const Tile* next : here.neighbours) {
            const int32_t cost = GetCost(here, *next);
            if (cost == 0 || cost > moves) continue;
            // With 1 point left, a cost of 2 and 6 points a day, the step waits for the next day
            // and leaves 4.
            const Day then = day.left < cost ? Day{day.number + 1, moves} : day;
            // Landing uses up the day, whatever points were left.
            const bool isLanding = IsSea(here) && !IsSea(*next);
            Reach(next->index, {then.number, isLanding ? 0 : then.left - cost});
        }
    }
}

int32_t DaysFromSea::GetCost(const Tile& from, const Tile& to) const {
    if (IsSea(to)) return IsSea(from) ? to.MPCost : 0;
    const Player* const host = to.terrainOwner;
    const Player& owner = *unit_.OwnerPlayer;
    if (host && !host->IsAlliedWith(&owner) && !host->IsAtWarWith(&owner)) return 0;
    if (!Passage(unit_, Passage::For::Way).IsOpen(to)) return 0;
    if (IsSea(from)) return to.isFrozen ? 0 : to.MPCost;
    // A hex costs at most a day's points: a unit can always enter one hex a day.
    return GetTerrainCost(unit_, to) <= unit_.MaxMP ? std::min<int32_t>(to.MPCost, unit_.MaxMP) : 0;
}

void DaysFromSea::Reach(int32_t hex, Day day) {
    Day& known = days_[size_t(hex)];
    if (known.number != 0 && !(day < known)) return;
    known = day;
    open_.insert({day, hex});
}
