#include "editor/map/players/readiness.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "editor/map/players/nations.h"
#include "host/controls/markup.h"
#include "i18n/localization_manager.h"

#include <algorithm>

namespace {

bool IsMissing(Symbol word) {
    return word.text().trimmed().isEmpty() || word == "None";
}

struct NationTest {
    bool (*fails)(const Player& nation);
    const char* text;
};
// Each is asked of all nations before the next.
constexpr NationTest kNationTests[] = {
    {[](const Player& nation) { return IsMissing(nation.Country); }, "error-player without country"},
    {[](const Player& nation) { return IsMissing(nation.Faction); }, "error-player without faction"},
    {[](const Player& nation) { return !GameData::Instance().map->IsPlayerOnTheMap(&nation); },
     "error-player missing vp"},
};

}  // namespace

QString FindFlaw() {
    for (const NationTest& test : kNationTests) {
        for (const std::shared_ptr<Player>& nation : GameData::Instance().listOfPlayers) {
            if (test.fails(*nation))
                return Nations::TitleOf(*nation) + LocalizationManager::Translate(test.text);
        }
    }
    return NameUnfinishedEvents().join('\n');
}

QStringList NameUnfinishedEvents() {
    QStringList told;
    for (const std::shared_ptr<Event>& event : GameData::Instance().map->Events) {
        if (!event->IsEventReady(true))
            told << Markup::Escape(event->Name) +
                        LocalizationManager::Translate("error-event not properly set up");
    }
    return told;
}

QStringList FindOddities() {
    const GameData& game = GameData::Instance();
    QStringList told;
    if (std::ranges::none_of(game.listOfPlayers, [](const auto& nation) { return nation->IsPlayingFirst; }))
        told << LocalizationManager::Translate("error-no playing first");
    if (game.map->NumberOfDaysThatGoesByPerTurn == 0)
        told << LocalizationManager::Translate("info-date stands still");
    return told;
}
