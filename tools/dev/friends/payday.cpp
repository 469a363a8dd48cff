/*
 * Adds its own events to a scenario and later tells from a game how often they ran. The
 * constructor notes each nation's income, adds the events and writes the result to path();
 * CountFaults compares a game played from that file with the noted incomes. It needs no log of the
 * events, because each run leaves a trace in the game itself: one more income, or an event with no
 * executions left.
 */
#include "payday.h"

#include "base/files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "open_scenario.h"

#include <algorithm>
#include <cstdio>

namespace {

constexpr int kFirstRound = 2, kFirstEvent = 1'000'000;
constexpr size_t kPeople = 4;  // so many people lead the first nations

Event& AddEvent(Map& map, CheckTypes type) {
    // The scenario's events count too, so after 12 of them the first added one gets 1000012. IDs
    // from kFirstEvent on mark the added events for CountFaults.
    Event& event = *map.Events.emplace_back(Event::New(kFirstEvent + int32_t(map.Events.size())));
    event.SetCheckType(type);
    event.ExecutionsLeft = 1;
    event.EventActions.clear();
    return event;
}

void Pay(Event& event, Symbol nation, ActionTypes how) {
    const auto action = event.EventActions.emplace_back(EventAction::New());
    action->Type = how;
    action->TargetPlayerName1 = nation;
    // With steps of one, the rise in income equals the number of runs.
    action->MoneyAmount = 1;
}

bool IsPaidByScenario(const Map& map, Symbol nation) {
    const auto pays = [nation](const std::shared_ptr<EventAction>& action) {
        // Relies on the income actions standing next to each other in ActionTypes.
        return action->TargetPlayerName1 == nation && action->Type >= ActionTypes::SET_FIXED_INCOME &&
               action->Type <= ActionTypes::ADD_FIXED_INCOME;
    };
    return std::ranges::any_of(
        map.Events, [&](const auto& event) { return std::ranges::any_of(event->EventActions, pays); });
}

}  // namespace

Payday::Payday(const QString& scenario) {
    const auto game = Utils::ReadGame(FindScenario(scenario));
    const auto& nations = game->listOfPlayers;
    for (const auto& nation : nations) {
        // A nation whose income the scenario itself changes can't be counted, so it is left out.
        // This must be asked before the payday is added, whose own actions would match as well.
        if (!IsPaidByScenario(*game->map, nation->Name)) incomes_[nation->Name] = nation->FixedIncome;
    }
    Event& payday = AddEvent(*game->map, CheckTypes::TURN_COUNT);
    payday.CheckTurnCount = kFirstRound;
    // Replaces the single execution that AddEvent allows, as the payday has to run in every round.
    payday.MaxExecutions = payday.ExecutionsLeft = 1000;
    for (const auto& [nation, income] : incomes_) Pay(payday, nation, ActionTypes::ADD_FIXED_INCOME);
    for (size_t i = 0; i < std::min(kPeople, nations.size()); ++i) {
        for (const auto& other : nations) {
            // One event for each ordered pair, to be used once: with 10 nations, four leaders make
            // 40.
            Event& answer = AddEvent(*game->map, CheckTypes::WAR_DECLARATION);
            answer.Player1Check = nations[i]->Name;
            answer.Player2Check = other->Name;
            Pay(answer, nations[i]->Name, ActionTypes::ADD_MONEY);
        }
    }
    Files::Write(path(), Utils::ConvertObjectToByteArray(game));
}

int Payday::CountFaults(const GameData& game, const std::set<QString>& wars) const {
    int faults = 0;
    for (const auto& nation : game.listOfPlayers) {
        const auto before = incomes_.find(nation->Name);
        if (before == incomes_.end()) continue;
        // In round 5, paydays of rounds 2 to 5 are due: 5 - 2 + 1 = 4.
        const int had = nation->FixedIncome - before->second, due = game.map->turnCount - kFirstRound + 1;
        if (had == due) continue;
        std::printf("EVENTS: %s had %d paydays in place of %d\n", qPrintable(nation->Name.text()), had, due);
        ++faults;
    }
    for (const auto& event : game.map->Events) {
        const QString war = event->Player1Check.text() + '|' + event->Player2Check.text();
        // The order of names matters: "A|B" is not answered by the event for "B|A". An event that
        // has run has no executions left.
        if (event->ID < kFirstEvent || event->ExecutionsLeft == 0 || !wars.contains(war)) continue;
        std::printf("EVENTS: none has answered the war %s\n", qPrintable(war));
        ++faults;
    }
    return faults;
}
