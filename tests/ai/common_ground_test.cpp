#include "ai/orders/common_ground.h"

#include "ai/opponent.h"
#include "ai/orders/traveller.h"
#include "core/players/seats.h"

#include <random>

namespace {

bool IsJoined(Opponent& field, const Unit& unit, const Tile& start, const Tile& goal) {
    const Traveller traveller(field.situation(), *unit.unitGO);
    return CommonGround::For(traveller, field.situation().memory->grounds).IsJoined(traveller, start, goal);
}

// The hexes that a traveller reaches, found step by step without a memory.
std::vector<bool> Flood(const Traveller& traveller, const Map& map, const Tile& start) {
    std::vector<bool> isReached(map.links.size());
    std::vector<int32_t> reached{start.index};
    isReached[size_t(start.index)] = true;
    for (size_t next = 0; next < reached.size(); ++next) {
        for (const int32_t to : map.links.of(reached[next])) {
            if (isReached[size_t(to)]) continue;
            if (!traveller.CanEverEnter(map.links.tile(reached[next]), map.links.tile(to))) continue;
            isReached[size_t(to)] = true;
            reached.push_back(to);
        }
    }
    return isReached;
}

}  // namespace

TEST(CommonGround, AgreesWithASearchOfItsOwnForEachUnit) {
    std::mt19937 dice(7);
    const auto oneIn = [&dice](uint32_t sides) { return dice() % sides == 0; };
    const Unit kinds[] = {
        Kinds::Infantry(), Kinds::Tank(), Kinds::Plane(),
        With(Kinds::Infantry(), [](Unit& unit) { unit.IsMountaineer = unit.IsEngineers = true; })};
    for (int game = 0; game < 6; ++game) {
        Drawing ground(11, std::string(13, '.'));
        for (std::string& row : ground) {
            for (char& hex : row) hex = "..~~~=^%#"[dice() % 9];
        }
        ground[5].replace(4, 4, "ABCD");
        Opponent field(ground);
        field.situation().canPerformLandings = !oneIn(3);
        field.nation("Sweden");
        RefreshAlliancesAndWarsForCurrentPlayers();
        for (const auto& tile : field.map().TilesTable) {
            if (tile->enumType == TileTypes::CITY && oneIn(2)) tile->enumType = TileTypes::HARBOUR;
            if (tile->enumType == TileTypes::RIVER && oneIn(2)) tile->Bridge = true;
            tile->IsBridgeDestroyed = tile->Bridge && oneIn(2);
            if (oneIn(12)) tile->terrainOwner = &field.player("Sweden");
        }
        for (char place = 'A'; const Unit& kind : kinds) {
            const Unit& unit = field.ours(kind, place++);
            const Traveller traveller(field.situation(), *unit.unitGO);
            for (const auto& start : field.map().TilesTable) {
                const std::vector<bool> reached = Flood(traveller, field.map(), *start);
                for (const auto& goal : field.map().TilesTable) {
                    ASSERT_EQ(IsJoined(field, unit, *start, *goal), reached[size_t(goal->index)])
                        << "game " << game << ", " << kind.Name.text().toStdString() << " from "
                        << start->index << " to " << goal->index;
                }
            }
        }
    }
}

TEST(CommonGround, NoticesWhatOpensOrClosesAWay) {
    Opponent field({"AC=B"});
    const Unit& unit = field.ours(Kinds::Infantry(), 'A');
    Tile &bridge = field.hex('C'), &river = field.hex('=');
    bridge.Bridge = true;
    const auto isJoined = [&] { return IsJoined(field, unit, field.hex('A'), field.hex('B')); };
    EXPECT_FALSE(isJoined());
    field.theirs(With(Kinds::Infantry(), [](Unit& unit) { unit.IsPontoonBridge = true; }), '=');
    EXPECT_FALSE(isJoined()) << "the enemy's pontoon";
    river.GroundUnit->OwnerPlayer = &field.us();
    EXPECT_TRUE(isJoined()) << "an own one";
    bridge.IsBridgeDestroyed = true;
    EXPECT_FALSE(isJoined()) << "a bridge blown up";
    bridge.IsBridgeDestroyed = false;
    EXPECT_TRUE(isJoined()) << "and mended";
    field.nation("Sweden");
    RefreshAlliancesAndWarsForCurrentPlayers();
    bridge.terrainOwner = &field.player("Sweden");
    EXPECT_FALSE(isJoined()) << "a neutral owner";
}
