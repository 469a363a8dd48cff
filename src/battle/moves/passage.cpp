#include "battle/moves/passage.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile_marks.h"

namespace {

// Who gets in
enum Who : uint8_t {
    None = 0,
    All = 1,
    Climb = 2,   // over mountains
    Wade = 4,    // through marshes
    Swim = 8,    // across rivers
    Amphi = 16,  // as tanks that swim
    Build = 32,  // engineers
    Float = 64   // pontoon bridges
};

constexpr uint8_t operator|(Who a, Who b) {
    return uint8_t(uint8_t(a) | uint8_t(b));
}

// Where the columns differ, they do so on purpose: a way may cross broken bridges that the reach of patrol
// boats and pontoons doesn't offer; plans go around them but for those who mend or replace them; a walk
// trusts its way but for what may have changed since; whoever looks for quarters beside a town doesn't trust
// the ice of rivers; reserves enter neither rivers nor mountains, but land on beaches; nobody is overrun on
// ice.
// clang-format off
constexpr uint8_t kWhoEnters[][8] = {
    //                        Reach          Way           Walk           Plan           Stand  Quarters  Reserve  Overrun
    /* Land               */ {All,           All,          All,           All,           All,   All,      All,     All},
    /* Mountain           */ {Climb,         Climb,        All,           Climb,         Climb, Climb,    None,    Climb},
    /* Marsh              */ {Wade,          Wade,         All,           Wade,          Wade,  Wade,     Wade,    Wade},
    /* River              */ {Swim,          Swim,         Swim,          Swim,          Swim,  Swim,     None,    Swim},
    /* Sea                */ {None,          None,         None,          None,          None,  All,      All,     None},
    /* BridgeAtSea        */ {All,           All,          All,           All,           None,  All,      All,     None},
    /* BrokenBridge       */ {Build | Amphi, Build | Swim, Build | Amphi, Build | Float, All,   All,      None,    None},
    /* FrozenRiver        */ {All,           All,          All,           All,           All,   Swim,     None,    Swim},
    /* FrozenSea          */ {All,           All,          All,           All,           All,   All,      All,     None},
    /* FrozenBrokenBridge */ {All,           All,          All,           All,           All,   All,      None,    None},
};
// clang-format on

}  // namespace

Passage::Passage(const Unit& unit, For purpose) {
    const int who = All | (unit.CanMoveOverMountains() ? Climb : 0) | (unit.CanMoveOnMarshes() ? Wade : 0) |
                    (unit.CanMoveOnRivers() ? Swim : 0) | (unit.IsAmphibious ? Amphi : 0) |
                    (unit.IsEngineers ? Build : 0) | (unit.IsPontoonBridge ? Float : 0);
    unsigned ground = 0;
    for (const auto& row : kWhoEnters) {
        open_ = uint16_t(open_ | ((row[size_t(purpose)] & who) != 0 ? 1u << ground : 0u));
        ++ground;
    }
}

bool CanSail(const Unit& ship, const Tile& tile) {
    if (tile.isFrozen) return false;
    if (tile.enumType == TileTypes::SEA || tile.enumType == TileTypes::HARBOUR) return true;
    return ship.IsPatrolBoat &&
           (tile.enumType == TileTypes::RIVER || tile.enumType == TileTypes::CITY || tile.Bridge);
}

bool HasTracks(const Tile& tile) {
    return tile.Railroad || (tile.enumType >= TileTypes::CITY && tile.enumType <= TileTypes::TRENCH);
}

// Four times the distance, or 20 hexes round a bay, is still a way.
template <typename IsOpen>
static bool HasWayBetween(const Tile& one, const Tile& other, const IsOpen& isOpen) {
    constexpr int32_t kDetour = 4, kBay = 20;
    const int32_t furthest = std::max(kDetour * Utils::GetHeuristicDistance(one, other), kBay);
    const HexLinks& links = GameData::Instance().map->links;
    static TileMarks marks;
    marks.begin(links.size());
    std::vector<int32_t> ring{other.index}, next;
    for (int32_t steps = 0; !ring.empty() && steps <= furthest; ++steps, ring.swap(next)) {
        next.clear();
        for (const int32_t hex : ring) {
            if (hex == one.index) return true;
            for (const int32_t to : links.of(hex)) {
                if (isOpen(links.tile(to)) && marks.mark(to)) next.push_back(to);
            }
        }
    }
    return false;
}

bool LieSeasBetween(const Tile& one, const Tile& other) {
    const auto isLand = [](const Tile& tile) { return Passage::GroundOf(tile) != Passage::Ground::Sea; };
    return !isLand(other) || !HasWayBetween(one, other, isLand);
}

bool IsJoinedByOwnLand(const Tile& one, const Tile& other, const Unit& unit) {
    const Passage passage(unit, Passage::For::Way);
    return HasWayBetween(one, other, [&](const Tile& tile) {
        const Player* const host = tile.terrainOwner;
        return passage.IsOpen(tile) && (!host || host->IsAlliedWith(unit.OwnerPlayer));
    });
}
