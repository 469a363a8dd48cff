/*
 * Raises partisan units near towns of the player's own country that enemies hold. SpawnPartisans
 * picks a class, gathers the occupied towns into an Occupation, turns that into a score and lets a
 * random draw decide on it; then it puts units on hexes drawn from those around the towns. It goes
 * ahead only where the master's events run. Its helpers draw random numbers, so the scope and the
 * dice are set up before the first of them.
 */
#include "battle/turn/partisans.h"

#include "base/numbers.h"
#include "base/random.h"
#include "battle/moves/deployment.h"
#include "battle/nation/holdings.h"
#include "battle/purchase/purchase.h"
#include "board/tile_go.h"
#include "calls/masters_events.h"
#include "calls/scope.h"
#include "calls/shared_dice.h"
#include "core/core_helpers.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"
#include "ports/peers.h"

namespace {

using Type = Policies::Type;

struct Occupation {
    std::vector<Tile*> places;
    int garrisons = 0;
    int longest = 0;  // rounds
    float resistance = 0;
};

bool MayRise(const Player& player) {
    const Map& map = *GameData::Instance().map;
    return Rules::now().partisans && player.IsAtWar() &&
           !(player.Country == Countries::Italy && map.IsCampaign && map.IsOfficial) &&
           Peers::MastersEvents::now().areRunHere();
}

// Each class that fits replaces the one before and ends the search with a chance of 1 in 3, so of
// two classes the first comes up in a third of cases and the second in the rest. Null if none
// fits.
std::shared_ptr<Unit> ChoosePartisans(const Player& player) {
    const int year = GameData::Instance().map->Date.year();
    std::shared_ptr<Unit> chosen;
    for (const std::shared_ptr<Unit>& unit : Utils::GetUnitsOf(player.Country)) {
        // EndUseYear is exclusive: a class that ends in 1943 no longer fits in 1943. The purchase
        // limit is asked about only if MaxPurchaseTime is at least 1.
        if (!unit->IsPartisans || unit->ProductionYear > year || unit->EndUseYear <= year ||
            (unit->MaxPurchaseTime >= 1 && player.HasReachedMaxPurchaseLimit(*unit))) {
            continue;
        }
        chosen = unit;
        if (Random::rules().range(0, 3) == 0) break;
    }
    return chosen;
}

// The first match wins, so a small harbour weighs 0.5 even if its type is HARBOUR.
float WeightOf(const Tile& place) {
    if (place.Name.text().contains("SmallHarbour")) return 0.5f;
    if (place.enumType == TileTypes::HARBOUR) return 1.5f;
    if (TileWords::HasVillage(place.Name)) return 0.5f;
    if (TileWords::HasTown(place.Name)) return 1.5f;
    return TileWords::HasCity(place.Name) ? 5.0f : 0.0f;
}

float GripOf(const Player& occupier) {
    static constexpr std::pair<Type, float> kGrips[] = {{Type::Resistance_suppresion, 0.5f},
                                                        {Type::Balanced_Approach, 0.85f},
                                                        {Type::Aggressive_Approach, 0.7f},
                                                        {Type::Secret_Police, 0.5f},
                                                        {Type::Forced_labor, 1.3f}};
    // Factors aren't multiplied: an occupier with Resistance_suppresion and Forced_labor gets 0.5
    // from the first row, not 0.65.
    for (const auto& [policy, factor] : kGrips) {
        if (occupier.HasPolicy(policy)) return factor;
    }
    return 1;
}

Occupation FindOccupation(const Player& player) {
    Occupation occupation;
    for (Tile* const tile : Towns::now().victoryPoints) {
        const Player* holder = tile->ownerPlayer;
        if (!tile->IsVictoryPoint || tile->OriginalCountryOwner != player.Country ||
            !player.IsAtWarWith(holder) || holder->Faction == Player::DEFAULT_FACTION) {
            continue;
        }
        occupation.places.push_back(tile);
        occupation.garrisons += tile->GroundUnit != nullptr;
        occupation.resistance += WeightOf(*tile) * GripOf(*holder);
        occupation.longest = std::max<int>(occupation.longest, tile->NumberOfTurnsSinceVPGotCaptured);
    }
    return occupation;
}

// Take a city and a town whose holders have no grip policies, one of them garrisoned, the longer
// held for 12 rounds, and one unit lost: 5 + 1.5 + 12 - 5 = 13.5. Two draws of 0 or 1 then leave
// 11.5 to 13.5. Without places nothing lifts the score above 0.
float ScoreOf(const Occupation& occupation, const Player& player) {
    float score = occupation.resistance + float(std::min(occupation.longest, 30)) -
                  5.0f * float(player.NumberOfPartisansLost);
    const int watched = std::min(occupation.garrisons + 1, int(occupation.places.size()));
    for (int i = 0; i < watched; ++i) score -= float(Random::rules().range(0, 2));
    return score;
}

std::vector<TileGO*> FindHidingPlaces(const Occupation& occupation, const Player& player) {
    // A set, because a hex near two towns must not be drawn twice.
    OrderedSet<TileGO*> hexes;
    for (Tile* place : occupation.places) {
        // Freshly taken towns add to the score but offer no hiding places until their count
        // reaches 5.
        if (place->NumberOfTurnsSinceVPGotCaptured < 5) continue;
        for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*place, 3)) {
            const bool isOpen = tile->enumType != TileTypes::SEA && tile->enumType != TileTypes::RIVER &&
                                tile->enumType != TileTypes::MOUNTAIN;
            if (isOpen && !tile->tileGO->groundUnitGO && player.IsAtWarWith(tile->terrainOwner)) {
                hexes.insert(tile->tileGO);
            }
        }
    }
    return {hexes.begin(), hexes.end()};
}

// A score of 37 over 10 places wants 4 and is capped at 10 / 5 = 2; below 5 places the cap is 1.
// Partisans already on the map cap it again, unless there are none: with 1 present, 1 rises.
int NumberToRaise(float score, const Occupation& occupation, const Player& player) {
    const int places = int(occupation.places.size());
    const int wanted = RoundHalfAway<int>(score / 10);
    const int number = wanted < 1 ? 1 : std::min(wanted, places >= 5 ? places / 5 : 1);
    const int present =
        int(std::count_if(player.ListOfUnits.begin(), player.ListOfUnits.end(), [](const auto& unit) {
            return unit->IsPartisans && !unit->IsReserve && unit->unitGO;
        }));
    return present == 0 || number < present ? number : present;
}

void Raise(Player& player, const Unit& kind, TileGO& hex) {
    const std::shared_ptr<Unit> unit = kind.Clone(true);
    unit->Lvl = 1;
    unit->XP = 0;
    unit->CalculateAndSetUnitPrice();
    unit->PricePaid = 0;
    unit->CalculateAndSetUpkeepValue();
    AddUnit(player, unit);
    CountPurchase(player, unit->Name);
    SpawnUnit(hex, unit, {.hexes = {&hex}});
}

}  // namespace

void SpawnPartisans(Player& player) {
    if (!MayRise(player)) return;
    const Peers::Scope scope(Peers::Doing::MasterDecides);
    const SharedDice dice{};
    const std::shared_ptr<Unit> kind = ChoosePartisans(player);
    if (!kind) return;
    const Occupation occupation = FindOccupation(player);
    const float score = ScoreOf(occupation, player);
    if (score <= 0 || score < float(Utils::GetRandomNumber(100))) return;
    std::vector<TileGO*> hexes = FindHidingPlaces(occupation, player);
    if (hexes.empty()) return;
    for (int left = NumberToRaise(score, occupation, player); left > 0 && !hexes.empty(); --left) {
        const auto drawn = hexes.begin() + Random::rules().range(0, int(hexes.size()));
        Raise(player, *kind, **drawn);
        // Each hex takes one unit: if 3 are to rise and only 2 hexes were found, 2 rise.
        hexes.erase(drawn);
    }
}
