/*
 * Answers whether one hex can be reached from another by growing regions of connected land or sea,
 * a hex at a time, and merging those that meet. For picks or restarts the map of notes that fits
 * the unit's kind and the state of the world; IsJoined then tries to join both ends overland and,
 * if the unit can go by sea, follows the exits from region to region. What one search finds stays
 * in notes_ and regions_ for the next.
 */
#include "ai/orders/common_ground.h"

#include "ai/orders/traveller.h"
#include "ai/surroundings.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/land_fact.h"
#include "core/world/map.h"

#include <algorithm>

namespace {

const HexLinks& Links() {
    return GameData::Instance().map->links;
}

}  // namespace

// Units with equal kinds share one answer, so a trait that decides where a unit may go has to be
// copied here, or units that move differently would be mixed up.
CommonGround::Kind::Kind(const Traveller& traveller)
    : onFoot(traveller.onFoot),
      strength(traveller.unit.MaxMP),
      isPlane(traveller.isPlane),
      isFastOnRoads(traveller.isFastOnRoads),
      canMoveOnRivers(traveller.canMoveOnRivers),
      canGoBySea(traveller.canGoBySea) {}

CommonGround::World CommonGround::World::Now() {
    const GameData& game = GameData::Instance();
    World now{game.map->turnCount, LandChanges::count()};
    for (const auto& player : game.listOfPlayers) {
        now.relations.push_back(player->isAlliedWithCurrentPlayer);
        now.relations.push_back(player->noRelationWithCurrentPlayer);
    }
    return now;
}

CommonGround::Crossing::Crossing(const Tile& tile)
    : tile(&tile), isBroken(tile.IsBridgeDestroyed), hasPontoon(HasAlliedPontoon(tile)) {}

// An outdated ground is started again for the new kind, which keeps `all` from growing each round.
// The reference stays valid while `all` grows, since the grounds are held by pointer, but a later
// call may restart the same ground for other units.
CommonGround& CommonGround::For(const Traveller& traveller, All& all) {
    const World world = World::Now();
    CommonGround* old = nullptr;
    for (const auto& ground : all) {
        const bool isCurrent = ground->world_ == world;
        if (isCurrent && ground->kind_ == Kind(traveller)) {
            if (ground->HasOldCrossings()) ground->Begin(traveller, world);
            return *ground;
        }
        if (!isCurrent) old = ground.get();
    }
    if (!old) old = all.emplace_back(new CommonGround(traveller, world)).get();
    old->Begin(traveller, world);
    return *old;
}

CommonGround::CommonGround(const Traveller& traveller, World world)
    : kind_(traveller), world_(std::move(world)) {}

// The notes hold indices into regions_, so both have to be started afresh together. The
// constructor doesn't prepare the notes, so this must follow it.
void CommonGround::Begin(const Traveller& traveller, World world) {
    kind_ = Kind(traveller);
    world_ = std::move(world);
    notes_.begin(Links().size());
    regions_.clear();
    crossings_.clear();
}

bool CommonGround::HasOldCrossings() const {
    return std::ranges::any_of(crossings_, [](const Crossing& seen) { return seen != Crossing(*seen.tile); });
}

CommonGround::Element CommonGround::Look(const Traveller& traveller, int32_t hex) {
    Note& note = notes_[hex];
    if (note.element != Element::Unknown) return note.element;
    const Tile& tile = Links().tile(hex);
    // Noted before the hex is judged, so that a closed crossing is watched too: a new pontoon
    // there may open it.
    if (tile.enumType == TileTypes::RIVER || tile.Bridge || tile.IsBridgeDestroyed)
        crossings_.emplace_back(tile);
    if (traveller.CanWalkOnto(tile)) return note.element = Element::Land;
    const bool isSea = tile.enumType == TileTypes::SEA && traveller.canGoBySea && !IsNeutralLand(tile);
    return note.element = isSea ? Element::Sea : Element::Closed;
}

// For hexes that aren't closed.
int32_t CommonGround::RegionOf(int32_t hex) {
    // A hex without a region starts one of its own, with its neighbours still to be passed. Merged
    // regions stay in the list as links to the larger one, and the loop shortens the hex's own
    // link on the way.
    Note& note = notes_[hex];
    if (note.region < 0) {
        note.region = int32_t(regions_.size());
        regions_.push_back({.hexes = {hex}});
    }
    while (regions_[size_t(note.region)].partOf >= 0) note.region = regions_[size_t(note.region)].partOf;
    return note.region;
}

void CommonGround::Unite(int32_t hex, int32_t other) {
    // Both lookups come before the references below, because RegionOf may add a region and move
    // the others. The shorter list goes into the longer one to save copying, and only its hexes
    // not yet passed go along: of 5 with 3 passed, 2 are added at the end, where they still count
    // as waiting.
    int32_t whole = RegionOf(hex), part = RegionOf(other);
    if (whole == part) return;
    const auto size = [this](int32_t region) { return regions_[size_t(region)].hexes.size(); };
    if (size(whole) < size(part)) std::swap(whole, part);
    Region &into = regions_[size_t(whole)], &from = regions_[size_t(part)];
    into.hexes.insert(into.hexes.end(), from.hexes.begin() + ptrdiff_t(from.passed), from.hexes.end());
    into.exits.insert(into.exits.end(), from.exits.begin(), from.exits.end());
    from = {.partOf = whole};
}

// Adds the neighbours of one more hex to the region of `hex`.
void CommonGround::Spread(const Traveller& traveller, int32_t hex) {
    // Good only until the loop. There RegionOf may add regions and Unite may empty this one, so
    // the region is looked up anew through At(from) each time.
    Region& region = At(hex);
    if (region.isDone()) return;
    const int32_t from = region.hexes[region.passed++];
    const Element element = notes_[from].element;
    for (const int32_t to : Links().of(from)) {
        const Element next = Look(traveller, to);
        if (next == Element::Closed) continue;
        if (next != element) {
            // From sea to land there is no further test, but from land to sea the unit must be
            // able to embark on this very hex. Exits are kept as hexes because the far side may
            // have no region yet.
            const bool canLeave = element == Element::Sea || traveller.CanPutToSea(Links().tile(from));
            if (canLeave) At(from).exits.push_back(to);
        } else if (Note& note = notes_[to]; note.region < 0) {
            note.region = RegionOf(from);
            At(from).hexes.push_back(to);
        } else {
            Unite(from, to);
        }
    }
}

int32_t CommonGround::Finish(const Traveller& traveller, int32_t hex) {
    while (!At(hex).isDone()) Spread(traveller, hex);
    return RegionOf(hex);
}

// Spreads from both ends: most goals that can't be reached lie in a small piece of land.
bool CommonGround::IsOverland(const Traveller& traveller, int32_t from, int32_t goal) {
    while (RegionOf(from) != RegionOf(goal)) {
        // A finished region has no neighbours left to take in, so if the two haven't met by now
        // they never will. For a goal in a piece of 4 hexes, that takes at most 4 rounds.
        if (At(from).isDone() || At(goal).isDone()) return false;
        Spread(traveller, from);
        Spread(traveller, goal);
    }
    return true;
}

bool CommonGround::IsOverseas(const Traveller& traveller, int32_t from, int32_t goal) {
    const int32_t home = Finish(traveller, from), aim = Finish(traveller, goal);
    // The set holds at least the home region once it has been filled, so an empty one means that
    // nobody has asked yet.
    if (regions_[size_t(home)].overseas.empty()) {
        std::unordered_set<int32_t> found{home};
        std::vector<int32_t> coming{home};
        while (!coming.empty()) {
            // Copied, because Finish may add regions and move the list that holds the original.
            const std::vector<int32_t> exits = regions_[size_t(coming.back())].exits;
            coming.pop_back();
            for (const int32_t hex : exits) {
                const int32_t region = Finish(traveller, hex);
                if (found.insert(region).second) coming.push_back(region);
            }
        }
        regions_[size_t(home)].overseas = std::move(found);
    }
    return regions_[size_t(home)].overseas.contains(aim);
}

// The hex itself, or the hexes around it if the unit stands where it couldn't enter.
std::vector<int32_t> CommonGround::FindFirstSteps(const Traveller& traveller, const Tile& start) {
    if (Look(traveller, start.index) != Element::Closed) return {start.index};
    std::vector<int32_t> steps;
    for (const int32_t to : Links().of(start.index)) {
        if (traveller.CanEverEnter(start, Links().tile(to))) steps.push_back(to);
    }
    return steps;
}

bool CommonGround::IsJoined(const Traveller& traveller, const Tile& start, const Tile& goal) {
    if (&start == &goal) return true;
    if (Look(traveller, goal.index) == Element::Closed) return false;
    const std::vector<int32_t> steps = FindFirstSteps(traveller, start);
    // Spread reads the element of the hex it starts from, so it must be known by then.
    for (const int32_t step : steps) Look(traveller, step);
    // Overland comes first because it stops as soon as both ends meet, while IsOverseas has to
    // finish whole regions.
    return std::ranges::any_of(steps,
                               [&](int32_t step) { return IsOverland(traveller, step, goal.index); }) ||
           (traveller.canGoBySea && std::ranges::any_of(steps, [&](int32_t step) {
                return IsOverseas(traveller, step, goal.index);
            }));
}
