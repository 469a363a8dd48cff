#include "battle/moves/passage.h"

#include "core/units/unit.h"

namespace {

// Which units may enter a kind of ground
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
