// Rules of journeys that held on each drawn map have failed on others: here the ground is a matter of chance.
#include "battle/moves/path_search.h"
#include "battle/moves/waypoints.h"
#include "battle/turn/turn_manager.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>
#include <random>

namespace {

// Mountains with ways between them, two towns with garrisons, and troops who are sent to either of them.
class CrowdedField : public Battlefield {
  public:
    explicit CrowdedField(uint32_t seed) : Battlefield(12, 6), dice_(seed) {
        PlayerSettings::Instance().IsQuickMovement = true;
        map().DisableWeather = true;
        nation("Finland").nation("Sweden");
        player("Finland").IsPlaying = player("Finland").IsPlayingFirst = true;
        TakeTurn(player("Finland"));
        std::vector<Tile*> open;
        for (const auto& tile : map().TilesTable) {
            tile->SetVisible(true);
            roll(5) < 2 ? void(terrain("Mountain", tile->PosX, tile->PosY)) : open.push_back(tile.get());
        }
        for (size_t left = open.size(); left > 1; --left) std::swap(open[left - 1], open[roll(left)]);
        for (const size_t town : {0, 1}) put("Finland", Asleep(), open[town]->PosX, open[town]->PosY);
        for (size_t i = 2; i < 14; ++i) {
            Unit& unit = put("Finland", Kinds::Infantry(), open[i]->PosX, open[i]->PosY);
            unit.MaxMP = unit.CurrMP = uint8_t(1 + roll(3));
            const Tile& town = *open[i % 2];
            unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
                1, std::vector<int32_t>{town.PosX, town.PosY});
        }
    }
    void PlayRound() {
        TurnManager::instance->NextTurnConfirmation();
        Host::RunUntil([this] { return Turn::now().currPlayer == &player("Sweden"); }, 1000);
        TurnManager::instance->NextTurn();
    }
    std::vector<const Tile*> Places() {
        std::vector<const Tile*> places;
        for (const auto& unit : player("Finland").ListOfUnits) places.push_back(unit->unitGO->tileGO->tile);
        return places;
    }

  private:
    static Unit Asleep() {
        Unit garrison = Kinds::Infantry();
        garrison.AsleepState = AsleepStates::SLEEP;
        return garrison;
    }
    size_t roll(size_t sides) { return dice_() % sides; }

    std::mt19937 dice_;
};

// Infantry at sea, before a rugged coast with all kinds of land
class Coast : public Battlefield {
  public:
    explicit Coast(uint32_t seed) : Battlefield(16, 8) {
        PlayerSettings::Instance().IsQuickMovement = true;
        std::mt19937 dice(seed);
        for (int column = 0; column < map().SizeX; ++column) {
            const int shore = 1 + int(dice() % 5);
            for (int row = 0; row < map().SizeY; ++row) {
                at(column, row).SetVisible(true);
                if (row > shore) terrain("Sea", column, row);
                if (row <= shore) at(column, row).MPCost = uint8_t(1 + dice() % 4);
            }
            ports.push_back(&at(column, shore));
        }
        put("Finland", Kinds::Infantry(), 0, map().SizeY - 1);
        TakeTurn(player("Finland"));
    }
    Unit& unit() { return *player("Finland").ListOfUnits.front(); }

    std::vector<Tile*> ports;
};

int CountDays(const Unit& unit, const std::vector<TileGO*>& way) {
    int days = 1, left = unit.MaxMP;
    for (const TileGO* hex : way) {
        const int cost = hex->tile->MPCost;
        if (cost > left) ++days;
        left = (cost > left ? unit.MaxMP : left) - cost;
    }
    return days;
}

}  // namespace

TEST(Journeys, TroopsAtSeaArriveNoLaterThanByTheDirectWay) {
    for (uint32_t seed = 0; seed < 100; ++seed) {
        Coast field(seed);
        Unit& unit = field.unit();
        Tile& port = *field.ports[seed % field.ports.size()];
        GetPathToTile(*unit.unitGO, port, true);
        const int days = CountDays(unit, unit.unitGO->currentPath);
        unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
            1, std::vector<int32_t>{port.PosX, port.PosY});
        for (int day = 0; day < days; ++day) {
            MoveToWayPoint(*unit.unitGO);
            unit.NextTurn();
        }
        EXPECT_EQ(unit.unitGO->tileGO->tile, &port) << "on the ground of seed " << seed;
    }
}

TEST(Journeys, WhoeverIsSentToAFullTownComesToRest) {
    for (uint32_t seed = 0; seed < 100; ++seed) {
        CrowdedField field(seed);
        for (int round = 0; round < 20; ++round) field.PlayRound();
        const auto places = field.Places();
        field.PlayRound();
        EXPECT_EQ(field.Places(), places) << "on the ground of seed " << seed;
    }
}
