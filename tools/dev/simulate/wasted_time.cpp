/*
 * Counts unit-rounds by kind, and how many of them were wasted, for computer nations at war. Each
 * Note compares a unit's hex, ammunition and health with what the previous Note left in units_,
 * then replaces that map as a whole, so that units which are gone drop out. NoteTowns does the
 * same with the open towns in openTowns_. Both add to counts_, which lasts for the whole war and
 * is what Print shows. Time is measured in calls, so Note has to run exactly once a round.
 */
#include "wasted_time.h"

#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

#include <cstdio>

namespace {

// The kind of a unit that has to keep a distance, and may therefore hesitate; empty for all others.
QString ShooterKind(const Unit& unit) {
    // Comes before the filters, so that guns aboard a boat aren't taken for guns that hesitate.
    if (unit.Type == UnitTypes::Plane || unit.IsOnBoat) return {};
    if (unit.FilterType == UnitFilters::Artillery) return "guns that step to and fro";
    if (unit.FilterType == UnitFilters::Boat && !unit.IsSubmarine) return "ships that step to and fro";
    return unit.IsRecon ? "scouts that step to and fro" : QString();
}

// Troops sail in circles when they have sailed for half of so many rounds, and lie no further than one turn's
// sail from where they were.
constexpr size_t kRoundsOfCircle = 6;

// Looks at the last six legs, which takes seven entries. With MaxMP 4, a unit that sails 3 hexes
// out and 3 back in turn has covered 18, more than 6 / 2 * 4 = 12, and ends 0 hexes from where it
// began: a circle. One that sails 3 hexes straight on each round ends 18 away and isn't counted.
bool SailsInCircles(const Unit& unit, const std::vector<int32_t>& voyage) {
    if (voyage.size() <= kRoundsOfCircle) return false;
    const HexLinks& links = GameData::Instance().map->links;
    const auto distance = [&links](int32_t from, int32_t to) {
        return Utils::GetHeuristicDistance(links.tile(from), links.tile(to));
    };
    int32_t sailed = 0;
    // With seven entries this is the first one; the check of the size above keeps it from pointing
    // before the beginning.
    const auto then = voyage.end() - 1 - ptrdiff_t(kRoundsOfCircle);
    for (auto hex = then; hex + 1 != voyage.end(); ++hex) sailed += distance(hex[0], hex[1]);
    return distance(*then, voyage.back()) <= unit.MaxMP && sailed > int32_t(kRoundsOfCircle) / 2 * unit.MaxMP;
}

// A town counts as open after kRoundsOpen rounds without a defender, while an enemy who could walk in stands
// at most kBeforeTown hexes away.
constexpr int kRoundsOpen = 3;
constexpr int32_t kBeforeTown = 2;

// The unit may be null, for a hex without a ground unit. MaxMP has to be at least 3, more than the
// distance at which an enemy still counts as near.
bool CanWalkInto(const Tile& town, const Unit* unit) {
    return unit && unit->MaxMP > kBeforeTown && unit->Type != UnitTypes::Boat && !unit->IsOnBoat &&
           unit->FilterType != UnitFilters::Artillery && !unit->IsCommander && !unit->IsSupplyDepot &&
           unit->OwnerPlayer && unit->OwnerPlayer->IsComputer &&
           unit->OwnerPlayer->IsAtWarWith(town.ownerPlayer);
}

}  // namespace

// A town open for five rounds running adds 5 to the rounds and 3 to the wasted ones, as the first
// two are still forgiven.
void WastedTime::NoteTowns() {
    OrderedMap<int32_t, int> open;
    for (Tile* town : Towns::now().victoryPoints) {
        if (town->GroundUnit || !town->Capturable || town->enumType == TileTypes::SEA) continue;
        const auto around = Utils::GetAllTilesInRadiusAround(*town, kBeforeTown);
        if (std::ranges::none_of(
                around, [&](const Tile* tile) { return CanWalkInto(*town, tile->GroundUnit.get()); }))
            continue;
        const int rounds = openTowns_.value(town->index) + 1;
        open.insert(town->index, rounds);
        Count& sum = counts_["open towns before enemies"];
        ++sum.rounds;
        sum.wasted += rounds >= kRoundsOpen;
    }
    // Towns that were defended or had no enemy near are missing from the new map, so their count
    // starts again at 1.
    openTowns_ = std::move(open);
}

void WastedTime::Note() {
    NoteTowns();
    OrderedMap<int32_t, State> now;
    const auto count = [this](const QString& kind, bool isWasted) {
        Count& sum = counts_[kind];
        ++sum.rounds;
        sum.wasted += isWasted;
    };
    for (const auto& player : GameData::Instance().listOfPlayers) {
        // Units of the skipped nations aren't remembered either; when their nation enters a war,
        // their first round has nothing to be compared with.
        if (!player->IsAtWar() || !player->IsComputer) continue;
        for (const auto& unit : player->ListOfUnits) {
            if (unit->IsDead) continue;
            if (unit->IsReserve) {
                if (unit->IsSupplyDepot) count("depots in the reserve", true);
                continue;
            }
            if (!unit->unitGO || !unit->unitGO->tileGO) continue;
            const Tile& tile = *unit->unitGO->tileGO->tile;
            if (unit->IsSupplyDepot) count("depots on the map", false);
            // Points into units_, which therefore mustn't change before the loops are over.
            const State* const last = units_.find(unit->ID);
            State state{tile.index, last ? last->hex : -1, unit->CurrHP, unit->CurrAmmo, {}};
            const bool isAtSea = unit->IsOnBoat && tile.enumType == TileTypes::SEA;
            if (isAtSea) {
                // The voyage is carried on only while the unit is at sea; a round ashore empties
                // it.
                if (last) state.voyage = last->voyage;
                state.voyage.push_back(tile.index);
            }
            if (last) {
                const bool hasMoved = state.hex != last->hex;
                const bool hasFought = state.ammo < last->ammo || state.health < last->health;
                if (isAtSea) {
                    count("troops that lie at sea", !hasMoved);
                    count("troops that sail in circles", hasMoved && SailsInCircles(*unit, state.voyage));
                }
                const QString kind = ShooterKind(*unit);
                // Hexes 12, 13, 12 in three rounds are a step to and fro: the new hex equals the
                // one before the last. It's wasted unless ammunition or health fell in this round.
                // A unit seen for the second time has -1 there, which matches no tile.
                if (hasMoved && !kind.isEmpty()) count(kind, !hasFought && state.hex == last->before);
            }
            now.insert(unit->ID, state);
        }
    }
    units_ = std::move(now);
}

void WastedTime::Print() const {
    std::puts("\nunit-rounds                        all  wasted");
    for (const auto& [kind, sum] : counts_)
        std::printf("%-30s %7d %7d\n", qPrintable(kind), sum.rounds, sum.wasted);
}
