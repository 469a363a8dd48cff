/*
 * Gives a nation what a turn brings and takes what it costs. ManageMoneyAndDestroyedTiles works on
 * the current player: a new turn first pays for policies, then adds points, manpower and money,
 * and then repairs ruined towns. The towns held and the captured goals are counted afterwards,
 * also for a resumed turn. Research and truces are separate steps for callers to start: research
 * adds progress to one nation's classes, while truces are counted down for the whole list of
 * players.
 */
#include "battle/turn/new_turn.h"

#include "base/numbers.h"
#include "battle/diplomacy/treaties.h"
#include "battle/nation/headquarters.h"
#include "battle/nation/holdings.h"
#include "battle/nation/technology.h"
#include "battle/victory.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/held_tiles.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/rules.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"

namespace {

using Type = Policies::Type;

struct PolicyUpkeep {
    Policies::Type policy;
    int points;
};
// The order is a ranking: PayPolicies charges from the top, so the policies further down are the
// first to go unpaid.
constexpr PolicyUpkeep kUpkeep[] = {
    {Type::Military_scientists_1, 1}, {Type::Military_scientists_2, 2}, {Type::Aggressive_propaganda, 1},
    {Type::Resistance_suppresion, 2}, {Type::Army_training, 2},         {Type::Bigger_command_centers, 1},
    {Type::Mutual_Support_Pact, 3},   {Type::Strategic_Flexibility, 1}, {Type::War_economy, 1},
    {Type::Total_mobilization, 2},
};

void TellOfLostPolicy(const Player& player, Policies::Type type) {
    const auto policies = Policies::GetAllPolicies();
    const auto found = std::find_if(policies.begin(), policies.end(),
                                    [=](const auto& policy) { return policy->Type == type; });
    if (player.IsComputer || found == policies.end()) return;
    Notification::Add(
        {.OwnerName = player.Name,
         .Description = WriteWords({"notif-policy lost", {KeptWord::Key, "policy.name." + (*found)->Name}}),
         .IsImportant = true});
}

// Policies that the turn's points don't pay for are dropped.
int PayPolicies(Player& player) {
    int points = player.IsAtWar() ? 5 : 3;
    if (player.HasPolicy(Type::Commanders_development_program)) points += 3;
    for (const auto& [policy, cost] : kUpkeep) {
        if (!player.HasPolicy(policy)) continue;
        // The cost of a dropped policy stays subtracted. With 5 points, Military_scientists_2 and
        // Army_training leave 1, Mutual_Support_Pact takes it to -2 and is dropped, and so is a
        // War_economy after it, at -3.
        points -= cost;
        if (points >= 0) continue;
        RemovePolicy(player, policy);
        TellOfLostPolicy(player, policy);
    }
    return std::max(points, 0);
}

}  // namespace

void ReceiveNewTurn(Player& player) {
    // Unpaid policies are gone before growth and income are worked out below.
    AddHQPoints(player, PayPolicies(player));
    GrowManpower(player, player.GetManpowerGrowth());
    // Added in 64 bits, so that a sum beyond int32_t is clamped rather than overflowing.
    AddMoney(player, Saturate<int32_t>(int64_t(player.CalculateTurnIncome()) + player.EventMoneyToProcess));
    player.EventMoneyToProcess = 0;
}

void RepairDestroyedTiles(const Player& player) {
    const uint8_t repaired = player.HasPolicy(Policies::Type::Efficient_workers) ? 2 : 1;
    for (Tile* town : Towns::now().victoryPoints) {
        if (!town->IsVictoryPoint || town->OwnerName != player.Name || town->NumberOfTurnsAtLowProd == 0)
            continue;
        // The count is unsigned: with 1 turn left and 2 repaired, the minimum takes 1 and stops at
        // 0 instead of wrapping to 255.
        town->NumberOfTurnsAtLowProd -= std::min(town->NumberOfTurnsAtLowProd, repaired);
        if (town->NumberOfTurnsAtLowProd != 0) continue;
        town->Name = TileWords::WithoutDestroyed(town->Name);
        town->tileGO->SetSprite();
    }
}

void ManageMoneyAndDestroyedTiles(Opening turn) {
    Player& player = *Turn::now().currPlayer;
    // A resumed turn has had its income and repairs, which must not come twice.
    if (turn == Opening::New) {
        if (GameData::Instance().map->turnCount > 1) ReceiveNewTurn(player);
        RepairDestroyedTiles(player);
    }
    Turn::now().townsAtStart = TilesHeldBy(player);
    RecountCapturedMajorVPs();
}

namespace {

void FinishResearch(Player& player, const Unit& unit) {
    player.ListOfUnitsResearched.push_back(unit.Name);
    AddTo(player.NumberOfAvailableResearchPoints, 1);
    Notification::Add({.Type = NotificationTypes::RESEARCH_COMPLETE,
                       .OwnerName = player.Name,
                       .Description = unit.Name,
                       .UnitResearchedFilterType = unit.FilterType,
                       .IsImportant = true});
}

}  // namespace

void ProcessPlayerResearch(Player& player) {
    // Nobody researches commanders. Without the rule all classes are learnt so, or the store would be empty
    // once it is switched on in the middle of a war.
    const bool isResearched = Rules::now().research;
    LearnWhatIsInProduction(player, UnitClasses::now().listOfAllUnits, isResearched);
    if (!isResearched || !player.CurrentUnitsResearch) return;
    // Gathered first, because removing an entry from CurrentUnitsResearch would disturb the loop
    // that walks over it.
    std::vector<const Unit*> finished;
    for (auto& [name, progress] : *player.CurrentUnitsResearch) {
        const auto& units = UnitClasses::now().listOfAllUnits;
        const auto found = std::find_if(units.begin(), units.end(), [&](const auto& unit) {
            return unit->Name == name && unit->Country == player.Country;
        });
        // A class counts only under the nation's present country; other entries stay without
        // progress.
        if (found == units.end()) continue;
        progress += GetResearchRate(player, **found);
        if (progress >= 1) finished.push_back(found->get());
    }
    const auto& known = player.ListOfUnitsResearched;
    for (const Unit* unit : finished) {
        if (std::find(known.begin(), known.end(), unit->Name) != known.end()) continue;
        FinishResearch(player, *unit);
        player.CurrentUnitsResearch->remove(unit->Name);
    }
}

void ProcessTruces() {
    // A copy of the list, so that the loop holds even if the list changes while truces are counted
    // down.
    const auto players = GameData::Instance().listOfPlayers;
    for (const auto& player : players) CountDownTruces(*player);
}
