// What a nation knows and what it is working on. The turn cycle moves the work on.
#include "base/numbers.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/research_choice.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "ports/tutorial.h"
#include "units/unit.h"
#include "units/unit_catalogue.h"

#include <unordered_set>

namespace {

void TellOfResearch(Player& player) {
    Peers::Tell(Calls::ChangeResearch{player.Name, Calls::Lend(player)});
}

bool IsInProductionBy(const Unit& unit, Date today) {
    Date start(unit.ProductionYear, unit.ProductionMonth, 1);
    if (start == Date()) start = Date(today.year(), 1, 1);
    return start <= today;
}

}  // namespace

void Player::StartResearch(const Unit* unit) {
    if (!unit) return;
    AddTo(NumberOfAvailableResearchPoints, -1);
    if (!CurrentUnitsResearch) CurrentUnitsResearch.emplace();
    CurrentUnitsResearch->insert(unit->Name, 0);
    TellOfResearch(*this);
    if (!IsComputer) Tutorial::PerformAction(TutorialActions::START_RESEARCH);
}

void Player::CancelResearch(const Unit* unit) {
    if (!unit) return;
    AddTo(NumberOfAvailableResearchPoints, 1);
    if (CurrentUnitsResearch) CurrentUnitsResearch->remove(unit->Name);
    TellOfResearch(*this);
}

void LearnWhatIsInProduction(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits,
                             bool isOnlyCommanders) {
    const Map* map = GameData::Instance().map.get();
    const Date today = map ? map->Date : Date();
    std::vector<Symbol>& learnt = player.ListOfUnitsResearched;
    std::unordered_set<Symbol> known(learnt.begin(), learnt.end());
    for (const std::shared_ptr<Unit>& unit : gameUnits) {
        if (unit->Country != player.Country) continue;
        if (unit->ProductionMonth == 0) unit->ProductionMonth = 1;
        if (isOnlyCommanders && !unit->IsCommander) continue;
        if (!IsInProductionBy(*unit, today) || !known.insert(unit->Name).second) continue;
        learnt.push_back(unit->Name);
        if (!player.IsResearching(unit->Name)) continue;
        player.CurrentUnitsResearch->remove(unit->Name);  // whoever works on it is free for something else
        AddTo(player.NumberOfAvailableResearchPoints, 1);
    }
}

void Player::SetDefaultResearchPointsAmount(const std::vector<std::shared_ptr<Unit>>& gameUnits) {
    LearnWhatIsInProduction(*this, gameUnits);
    const auto ownUnits = std::count_if(gameUnits.begin(), gameUnits.end(),
                                        [this](const auto& unit) { return unit->Country == Country; });
    if (ownUnits != 0) NumberOfAvailableResearchPoints = Saturate<int16_t>(ownUnits / 35);
    if (NumberOfAvailableResearchPoints == 0) NumberOfAvailableResearchPoints = 1;
}

bool Player::IsResearching(Symbol unitName) const {
    return CurrentUnitsResearch && CurrentUnitsResearch->contains(unitName);
}
