// Rules of journeys that held on each drawn map have failed on others: here the ground is a matter of chance.
#include "battle/moves/waypoints.h"
#include "battle/turn/turn_manager.h"
#include "support/drawn_field.h"

#include <gtest/gtest.h>
#include <random>

namespace {

// Mountains with ways between them, two towns with garrisons, and troops who are sent to either of them.
class CrowdedField : public Battlefield {
  public:
    // Each hex has a chance of two in five to become a mountain. The first two open hexes after
    // the shuffle are the towns, and the twelve that follow hold the marching troops, so the
    // ground needs at least 14 open hexes; about 43 of the 72 are to be expected.
    explicit CrowdedField(uint32_t seed) : Battlefield(12, 6), dice_(seed) {
        PlayerSettings::Instance().IsQuickMovement = true;
        map().DisableWeather = true;
        nation("Finland").nation("Sweden");
        player("Finland").IsPlaying = player("Finland").IsPlayingFirst = true;
        TakeTurn(player("Finland"));
        std::vector<Tile*> open;
        for (const auto& tile : map().TilesTable) {
            tile->SetVisible(true);
            // Both branches of the conditional must have the same type, and push_back returns
            // nothing, hence the cast to void.
            roll(5) < 2 ? void(terrain("Mountain", tile->PosX, tile->PosY)) : open.push_back(tile.get());
        }
        // Shuffles with the generator's own numbers. The result of std::shuffle may differ between
        // standard libraries, while this gives the same ground for a seed everywhere.
        for (size_t left = open.size(); left > 1; --left) std::swap(open[left - 1], open[roll(left)]);
        for (const size_t town : {0, 1}) put("Finland", Asleep(), open[town]->PosX, open[town]->PosY);
        for (size_t i = 2; i < 14; ++i) {
            Unit& unit = put("Finland", Kinds::Infantry(), open[i]->PosX, open[i]->PosY);
            unit.MaxMP = unit.CurrMP = uint8_t(1 + roll(3));
            // Even troops go to the first town and odd ones to the second, six to each, though a
            // sleeping garrison already fills it.
            const Tile& town = *open[i % 2];
            unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
                1, std::vector<int32_t>{town.PosX, town.PosY});
        }
    }
    void PlayRound() {
        TurnManager::instance->NextTurnConfirmation();
        // Finland's turn ends over several steps of the host, so the round waits until Sweden has
        // the turn before ending that one too.
        Host::RunUntil([this] { return Turn::now().currPlayer == &player("Sweden"); }, 1000);
        TurnManager::instance->NextTurn();
    }
    // Lists the hexes in the order of the player's units, so two results can be compared as long
    // as that order stays the same.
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

// Infantry at sea, before a rugged coast with all kinds of land. Some march so slowly that woods stop them.
class Coast : public Battlefield {
  public:
    explicit Coast(uint32_t seed) : Battlefield(16, 10) {
        PlayerSettings::Instance().IsQuickMovement = true;
        std::mt19937 dice(seed);
        for (int column = 0; column < map().SizeX; ++column) {
            // The shore lies between rows 1 and 7. Row 0 is therefore land in every column, and
            // rows 8 and 9 are open sea along the whole map, which lets the ship reach every
            // column.
            const int shore = 1 + int(dice() % 7);
            for (int row = 0; row < map().SizeY; ++row) {
                at(column, row).SetVisible(true);
                if (row > shore) terrain("Sea", column, row);
                if (row <= shore) at(column, row).MPCost = uint8_t(1 + dice() % 4);
            }
        }
        Unit kind = Kinds::Infantry();
        // Moves run from 2 to 5 with the seed and land costs from 1 to 4. A unit with 2 moves can
        // never enter a hex that costs 3, so some targets cannot be reached.
        kind.BaseMaxMP = kind.MaxMP = uint8_t(2 + seed % 4);
        put("Finland", kind, 0, map().SizeY - 1);
        TakeTurn(player("Finland"));
    }
    Unit& unit() { return *player("Finland").ListOfUnits.front(); }

    // The days that the unit needs at best, 0 where no way leads: by ship, which takes the day on which the
    // unit lands, and on by land.
    int CountDaysTo(const Tile& target) {
        // The best known arrival at a hex: the day, and the moves left on it. The number 1000
        // stands for not reached yet.
        struct Day {
            int number = 1000, left = 0;
        };
        std::vector<Day> days(map().TilesTable.size());
        days[size_t(unit().unitGO->tileGO->tile->index)] = {1, unit().MaxMP};
        const auto isSea = [](const Tile& tile) { return tile.enumType == TileTypes::SEA; };
        // Goes over the whole map until a pass improves nothing. The exchange clears the flag at
        // the start of each pass, and any better arrival sets it again.
        for (bool hasChanged = true; std::exchange(hasChanged, false);) {
            for (const auto& from : map().TilesTable) {
                const Day day = days[size_t(from->index)];
                const int moves = isSea(*from) ? unit().MaxMP : unit().TampMaxMP;
                for (const Tile* to : from->neighbours) {
                    // Skips hexes not reached yet, steps too dear even for a full day, and the way
                    // from land back to sea.
                    if (day.number == 1000 || to->MPCost > moves || (isSea(*to) && !isSea(*from))) continue;
                    // Too few moves left means waiting for the next day. With 1 of 4 left and a
                    // cost of 3, the step is made a day later and leaves 1.
                    Day then = day.left < to->MPCost ? Day{day.number + 1, moves} : day;
                    // Landing uses up the day whatever was left, so the march inland begins on the
                    // next one.
                    then.left = isSea(*from) && !isSea(*to) ? 0 : then.left - to->MPCost;
                    Day& best = days[size_t(to->index)];
                    // An earlier day wins, and on the same day more moves left. The moves are
                    // negated so that the smaller pair is the better one.
                    if (std::pair(then.number, -then.left) >= std::pair(best.number, -best.left)) continue;
                    best = then;
                    hasChanged = true;
                }
            }
        }
        const int number = days[size_t(target.index)].number;
        return number == 1000 ? 0 : number;
    }
};

}  // namespace

TEST(Journeys, TroopsAtSeaArriveAsSoonAsTheyCan) {
    int late = 0;
    for (uint32_t seed = 0; seed < 200; ++seed) {
        Coast field(seed);
        Unit& unit = field.unit();
        const Tile& target = field.at(int(seed % 16), 0);
        const int days = field.CountDaysTo(target);
        unit.Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
            1, std::vector<int32_t>{target.PosX, target.PosY});
        int day = 0;
        // Five days of grace let a late unit arrive and be counted. Where no way leads, days is 0
        // and the unit gets five tries, after which it must still have its waypoint.
        for (; day < days + 5 && unit.HasWaypoints(); ++day) {
            MoveToWayPoint(*unit.unitGO);
            unit.NextTurn();
        }
        EXPECT_EQ(unit.HasWaypoints(), days == 0) << "on the ground of seed " << seed;
        if (days > 0) late += day - days;
    }
    // The sum runs over all 200 coasts, so at most one unit may come a single day late.
    EXPECT_LE(late, 1) << "marches are planned without nights";
}

TEST(Journeys, WhoeverIsSentToAFullTownComesToRest) {
    for (uint32_t seed = 0; seed < 100; ++seed) {
        CrowdedField field(seed);
        for (int round = 0; round < 20; ++round) field.PlayRound();
        const auto places = field.Places();
        field.PlayRound();
        // After twenty rounds everyone must have settled, in town or near it. One more round shows
        // whether troops still shuffle about before a full town.
        EXPECT_EQ(field.Places(), places) << "on the ground of seed " << seed;
    }
}
