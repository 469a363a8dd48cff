#include "editor/map/players/scenario_page.h"

#include "core/persistence/game_data.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "editor/map/map_editor.h"
#include "editor/map/players/calendar.h"
#include "i18n/localization_manager.h"
#include "ports/sounds.h"

using L = LocalizationManager;

namespace {

Map* TheScenario() {
    return GameData::Instance().map.get();
}

template <typename V>
std::function<V*()> In(V Map::*member) {
    return [member] { return TheScenario() ? &(TheScenario()->*member) : nullptr; };
}

NumberSetting PartOfDate(const char* caption, DatePart part) {
    return {caption, "", RuleOf(part),
            [part]() -> std::optional<int64_t> { return GetPart(TheScenario()->Date, part); },
            [part](int64_t number) -> const char* {
                const std::optional<Date> date = WithPart(TheScenario()->Date, part, number);
                if (!date) return "error-wrong date";
                TheScenario()->Date = *date;
                return nullptr;
            }};
}

// In percent or turns. What can't be read becomes the most that there can be.
NumberRule UpTo(int64_t most, int64_t ifBlank = 0) {
    return {.least = 0,
            .most = 255,
            .to = most,
            .ifBlank = ifBlank,
            .ifUnreadable = most,
            .shows = NumberRule::WhatReplacedIt};
}

NumberSetting ChanceIn(int month) {
    static const QByteArray kCaptions[] = {"txt-month 1", "txt-month 2",  "txt-month 3",  "txt-month 4",
                                           "txt-month 5", "txt-month 6",  "txt-month 7",  "txt-month 8",
                                           "txt-month 9", "txt-month 10", "txt-month 11", "txt-month 12"};
    const auto chance = [month]() -> uint8_t& {
        auto& table = TheScenario()->WeatherChanceTable;
        table.resize(std::max<size_t>(table.size(), 12));
        return table[size_t(month)];
    };
    return {kCaptions[month].constData(), "tooltip-bad weather chance", UpTo(100),
            [chance]() -> std::optional<int64_t> { return chance(); },
            [chance](int64_t number) -> const char* {
                chance() = uint8_t(number);
                return nullptr;
            }};
}

const std::vector<Symbol> kSides{"Both", "Axis", "Allies"};

void OfferSides(Dropdown& list, Symbol Map::*member) {
    list.onValueChanged = [member](int place) {
        Sounds::PlayUISound("Click");
        TheScenario()->*member = kSides[size_t(place)];
    };
}

void ShowSide(Dropdown& list, Symbol stored) {
    QStringList names;
    for (const Symbol side : kSides) names << L::Translate(side);
    list.SetOptions(names);
    const auto place = std::find(kSides.begin(), kSides.end(), stored);
    if (place != kSides.end()) list.SetValueWithoutNotify(int(place - kSides.begin()));
}

void JoinEdges() {
    Utils::GetAllTilesNeighbours(*TheScenario());
    MapEditorGO::GenerateBorders();
}

}  // namespace

ScenarioPage::ScenarioPage(QObject* parent) : QObject(parent) {
    const auto number = [](Rows<NumberRow>& rows, NumberSetting setting) {
        rows.Add([&](NumberRow& row) { row.Offer(std::move(setting)); });
    };
    const auto whole = [&](Rows<NumberRow>& rows, NumberSetting setting) {
        setting.isWrittenWhole = true;
        number(rows, std::move(setting));
    };
    const auto change = [](Rows<SwitchRow>& rows, const char* caption, const char* meaning, bool Map::*member,
                           std::function<void()> changed = {}) {
        rows.Add([&](SwitchRow& row) { row.Offer(caption, meaning, In(member), std::move(changed)); });
    };
    const auto text = [](Rows<TextRow>& rows, const char* caption, QString Map::*member) {
        rows.Add([&](TextRow& row) { row.Offer(caption, In(member)); });
    };
    const NumberRule amount{.ifBlank = 0};

    whole(calendar, PartOfDate("txt-year", DatePart::Year));
    whole(calendar, PartOfDate("txt-month", DatePart::Month));
    whole(calendar, PartOfDate("txt-day", DatePart::Day));
    whole(calendar, Numbered("txt-days per turn", "tooltip-days per turn",
                             {.from = 0, .ifBlank = 0, .shows = NumberRule::WhatIsStored}, TheScenario,
                             &Map::NumberOfDaysThatGoesByPerTurn));
    change(rules, "tggl-force disable manpower", "tooltip-disable manpower", &Map::DisableManpower);
    change(rules, "tggl-force disable research", "tooltip-disable research", &Map::DisableResearch);
    change(rules, "tggl-force disable upkeep", "tooltip-disable upkeep", &Map::DisableUpkeep);
    change(rules, "tggl-force disable purchases", "tooltip-force disable purchases", &Map::DisablePurchases);
    change(rules, "tggl-circular map", "tooltip-circular map", &Map::CircularMap, JoinEdges);
    change(rules, "tggl-is official scenario", "tooltip-is official scenario", &Map::IsOfficial);

    turnLimit.Offer(Numbered("txt-turn limit", "tooltip-turn limit option", amount, TheScenario,
                             &Map::NumberOfTurnsToWin));
    goals.Add([&](GoalRow& row) {
        row.amount.Offer(Numbered("txt-damage to deal", "tooltip-damage to deal option", amount, TheScenario,
                                  &Map::NumberOfDamageToWin));
        OfferSides(row.faction, &Map::DamageToWinFaction);
    });
    goals.Add([&](GoalRow& row) {
        row.amount.Offer(Numbered("txt-tiles to bomb", "tooltip-tiles to bomb option", amount, TheScenario,
                                  &Map::NumberOfTilesToBombToWin));
        OfferSides(row.faction, &Map::TilesToBombFaction);
    });

    change(weather, "tggl-snow in winter", "", &Map::AllowSnowInWinter);
    change(weather, "tggl-weather disabled", "", &Map::DisableWeather);
    whole(forecast, Numbered("txt-max weather prediction turns", "tooltip-max weather prediction turns",
                             UpTo(30, 1), TheScenario, &Map::MaxTurnsPrediction));
    whole(forecast, Numbered("txt-weather prediction base accuracy value",
                             "tooltip-weather prediction base accuracy value", UpTo(100), TheScenario,
                             &Map::BaseWeatherPredictionAccuracy));
    whole(forecast, Numbered("txt-weather daily prediction accuracy loss",
                             "tooltip-weather daily prediction accuracy loss", UpTo(200), TheScenario,
                             &Map::DailyWeatherPredictionAccuracyLoss));
    for (int month = 0; month < 12; ++month) whole(months, ChanceIn(month));

    scenarioName.Offer("txt-name", In(&Map::ScenarioName));
    text(texts, "txt-introduction", &Map::ScenarioDescription);
    text(texts, "txt-in case victory", &Map::ScenarioVictoryText);
    text(texts, "txt-in case defeat", &Map::ScenarioDefeatText);

    isCampaign.Offer("tggl-is campaign scenario", "tooltip-is campaign scenario", In(&Map::IsCampaign));
    const auto reward = [&](const char* caption, const char* meaning, int32_t Map::*member) {
        number(campaign, Numbered(caption, meaning, {}, TheScenario, member));
    };
    reward("txt-end scenario xp reward", "", &Map::XPPerScenario);
    reward("txt-secondary vps xp reward", "", &Map::XPperSecondaryVP);
    reward("txt-base core units number", "tooltip-base core units value", &Map::BaseCoreUnitValue);
    reward("txt-new rank core units bonus", "tooltip-new rank core unit bonus",
           &Map::NumberOfNewCoreUnitPerRank);
    text(nextMaps, "txt-after victory", &Map::NextMap);
    text(nextMaps, "txt-or after victory", &Map::NextMap2);
    text(nextMaps, "txt-after defeat", &Map::NextMapDefeat);
    text(nextMaps, "txt-or after defeat", &Map::NextMap2Defeat);
}

void ScenarioPage::Show() {
    QStringList pages;
    for (const char* page : {"txt-calendar and rules", "txt-weather", "txt-texts", "txt-campaign"}) {
        pages << L::Translate(page);
    }
    tabs.SetOptions(pages);
    for (auto* rows : {&calendar, &forecast, &months, &campaign}) {
        for (NumberRow& row : *rows) row.Show();
    }
    for (auto* rows : {&rules, &weather}) {
        for (SwitchRow& row : *rows) row.Show();
    }
    for (auto* rows : {&texts, &nextMaps}) {
        for (TextRow& row : *rows) row.Show();
    }
    turnLimit.Show();
    scenarioName.Show();
    isCampaign.Show();
    for (GoalRow& row : goals) row.amount.Show();
    ShowSide(goals[0].faction, TheScenario()->DamageToWinFaction);
    ShowSide(goals[1].faction, TheScenario()->TilesToBombFaction);
}
