// The people of a nation: how many can serve, how many do, and how many are left.
#include "core/persistence/game_data.h"
#include "core/players/held_tiles.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/town_yield.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"

namespace {

using Type = Policies::Type;

constexpr PolicyShare kManpowerOfOccupation[] = {{Type::Balanced_Approach, 0.15f},
                                                 {Type::Aggressive_Approach, 0.08f},
                                                 {Type::Secret_Police, 0.05f},
                                                 {Type::Forced_labor, 0.05f}};
constexpr PolicyShare kManpowerOfMobilization[] = {{Type::Early_mobilization, 0.05f},
                                                   {Type::Partial_mobilization, 0.15f},
                                                   {Type::War_economy, 0.3f},
                                                   {Type::Total_mobilization, 0.5f}};
// Factors for the whole number, not additions to it: Conscription2 turns 500 into 600.
constexpr PolicyShare kConscription[] = {
    {Type::Conscription1, 1.1f}, {Type::Conscription2, 1.2f}, {Type::Conscription3, 1.3f}};

int32_t ManpowerOf(const Player& player, const Tile& tile) {
    const int32_t full = tile.EditorOverwrite_manpower != 0 ? tile.EditorOverwrite_manpower : tile.Manpower;
    int32_t manpower = full;
    if (IsOccupiedBy(player, tile)) {
        // For an overwritten tile the occupier's part is a fifth of the overwrite, since
        // OccupiedManpower belongs to the tile's own number. From 100 he gets 20, and
        // Balanced_Approach adds 15, as its share is of the full number.
        manpower = tile.EditorOverwrite_manpower != 0 ? full / 5 : tile.OccupiedManpower;
        manpower += FirstHeldShare(player, kManpowerOfOccupation, full);
    }
    if (tile.enumType == TileTypes::CITY && tile.Name == "Village") {
        // Mobilization draws people out of villages, so here the share is taken off:
        // Total_mobilization leaves 50 of a village's 100.
        manpower -= FirstHeldShare(player, kManpowerOfMobilization, full);
    }
    return manpower;
}

// Months that a round takes.
float MonthsPerTurn() {
    const Map* map = GameData::Instance().map.get();
    // Without a map this is 0, and GrowthOf then comes to 0 as well.
    return float(map ? map->NumberOfDaysThatGoesByPerTurn : 0) / 30.0f;
}

int32_t MaxManpower(const Player& player) {
    int64_t fromTiles = 0;
    for (const Tile* tile : TilesHeldBy(player)) fromTiles += ManpowerOf(player, *tile);
    int32_t manpower = Saturate<int32_t>(fromTiles + player.BonusManpower);
    const Map* map = GameData::Instance().map.get();
    if (map && map->NumberOfDaysThatGoesByPerTurn >= 1) {
        const float rate = player.IsMinor() ? 0.01f : 0.02f;
        // Growth is linear, reckoned from the starting number and not compounded. With 10000
        // people, 15 days a turn and a rate of 0.02 it is 100 a turn, so turn 11 has added 1000
        // and turn 1 nothing.
        const int32_t growth = Truncate<int32_t>(MonthsPerTurn() * (float(manpower) * rate));
        AddTo(manpower, int64_t(growth) * (map->turnCount - 1));
    }
    // Peace halves the grown number first, and conscription then scales that half: 1000 becomes
    // 500, and 600 with Conscription2.
    if (!player.IsAtWar()) manpower /= 2;
    const int32_t conscripted = FirstHeldShare(player, kConscription, manpower);
    // A share of 0 means there is no conscripted number to use, so the plain one stands.
    return conscripted != 0 ? conscripted : manpower;
}

int32_t GrowthOf(const Player& player, int32_t maxManpower) {
    const int32_t difficulty = Rules::now().difficulty;
    // For computer players, from normal difficulty upward.
    constexpr float kOfComputers[] = {0.06f, 0.09f, 0.12f};
    // The range check also keeps the index below within the table: difficulty 2 reads its first
    // entry and 4 its last. Humans, and computers at other difficulties, grow at 0.03.
    const bool growsFaster = player.IsComputer && difficulty >= 2 && difficulty <= 4;
    const float rate = growsFaster ? kOfComputers[difficulty - 2] : 0.03f;
    // For a human with a maximum of 10000 and 15 days a turn this gives 150, or 195 with
    // Aggressive_propaganda.
    const float growth = MonthsPerTurn() * (rate * float(maxManpower));
    return RoundHalfEven<int32_t>(player.HasPolicy(Type::Aggressive_propaganda) ? 1.3f * growth : growth);
}

Manpower CountForces(const Player& player) {
    Manpower manpower;
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        // Boats are tested first, by filter and not by type, so each unit lands in exactly one of
        // the three sums. What is neither boat nor plane counts as ground.
        int32_t& forces = unit->FilterType == UnitFilters::Boat ? manpower.naval
                          : unit->Type == UnitTypes::Plane      ? manpower.air
                                                                : manpower.ground;
        AddTo(forces, unit->manpowerCost);
    }
    return manpower;
}

}  // namespace

int32_t Manpower::inUnits() const {
    return Saturate<int32_t>(int64_t(ground) + air + naval);
}

Manpower ReadManpower(const Player& player) {
    Manpower manpower = CountForces(player);
    manpower.most = MaxManpower(player);
    manpower.available = Rules::now().finiteManpower ? player.ManpowerAvailable
                                                     : std::max(0, manpower.most - manpower.inUnits());
    // Growth may only fill the gap up to the maximum. With most 1000, 600 in units and 300
    // available, a growth of 150 is cut to 100. When manpower isn't finite, the available number
    // already fills the gap, so growth is 0.
    const int64_t room = int64_t(manpower.most) - manpower.inUnits() - manpower.available;
    manpower.growth = int32_t(std::max<int64_t>(0, std::min<int64_t>(room, GrowthOf(player, manpower.most))));
    return manpower;
}

int32_t Player::CalculateMaxManpower() {
    return ManpowerMax = MaxManpower(*this);
}

int32_t Player::GetFieldedManpower() {
    const Manpower forces = CountForces(*this);
    GroundForces = forces.ground;
    AirForces = forces.air;
    NavalForces = forces.naval;
    return ManpowerUsed = forces.inUnits();
}

// When manpower isn't finite, this also refreshes ManpowerMax, ManpowerUsed and the three force
// fields. When it is, the stored pool is returned and those fields stay as they were.
int32_t Player::GetAvailableManpower() {
    if (Rules::now().finiteManpower) return ManpowerAvailable;
    return std::max(0, CalculateMaxManpower() - GetFieldedManpower());
}

// The growth before any cap; ReadManpower is what limits it to the room left. Refreshes
// ManpowerMax on the way.
int32_t Player::GetManpowerGrowth() {
    return GrowthOf(*this, CalculateMaxManpower());
}

// A negative amount empties the pool. ReadManpower and GetAvailableManpower look at this field
// only while manpower is finite.
void Player::SetAvailableManpower(int32_t amount) {
    ManpowerAvailable = std::max(0, amount);
}
