#include "battle/turn/new_turn.h"

#include "base/numbers.h"
#include "battle/diplomacy/treaties.h"
#include "battle/victory.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/research_choice.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/tile_words.h"
#include "core/world/towns.h"

void RepairDestroyedTiles(const Player& player) {
    const uint8_t repaired = player.HasPolicy(Policies::Type::Efficient_workers) ? 2 : 1;
    for (Tile* town : Towns::now().victoryPoints) {
        if (!town->IsVictoryPoint || town->OwnerName != player.Name || town->NumberOfTurnsAtLowProd == 0)
            continue;
        town->NumberOfTurnsAtLowProd -= std::min(town->NumberOfTurnsAtLowProd, repaired);
        if (town->NumberOfTurnsAtLowProd != 0) continue;
        town->Name = TileWords::WithoutDestroyed(town->Name);
        town->tileGO->SetSprite();
    }
}

void ManageMoneyAndDestroyedTiles(Opening turn) {
    Towns& towns = Towns::now();
    Player& player = *Turn::now().currPlayer;
    if (turn == Opening::New) {
        if (GameData::Instance().map->turnCount > 1) player.ReceiveNewTurn();
        RepairDestroyedTiles(player);
    }
    towns.currentPlayerVPs.clear();
    for (Tile* town : towns.victoryPoints) {
        if (town->IsVictoryPoint && town->OwnerName == player.Name) towns.currentPlayerVPs.push_back(town);
    }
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
    // Nobody researches commanders. Without the rule all is learnt so, or the store would be empty once it is
    // switched on in the middle of a war.
    const bool isResearched = PlayerSettings::Instance().TechTree;
    LearnWhatIsInProduction(player, UnitClasses::now().listOfAllUnits, isResearched);
    if (!isResearched || !player.CurrentUnitsResearch) return;
    std::vector<const Unit*> finished;
    for (auto& [name, progress] : *player.CurrentUnitsResearch) {
        const auto& units = UnitClasses::now().listOfAllUnits;
        const auto found = std::find_if(units.begin(), units.end(), [&](const auto& unit) {
            return unit->Name == name && unit->Country == player.Country;
        });
        if (found == units.end()) continue;
        progress += GetResearchRate(&player, found->get());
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
    const auto players = GameData::Instance().listOfPlayers;
    for (const auto& player : players) CountDownTruces(*player);
}
