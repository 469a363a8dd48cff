// Rules of journeys that held on each drawn map have failed on others: here the ground is a matter of chance.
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

}  // namespace

TEST(Journeys, WhoeverIsSentToAFullTownComesToRest) {
    for (uint32_t seed = 0; seed < 100; ++seed) {
        CrowdedField field(seed);
        for (int round = 0; round < 20; ++round) field.PlayRound();
        const auto places = field.Places();
        field.PlayRound();
        EXPECT_EQ(field.Places(), places) << "on the ground of seed " << seed;
    }
}
