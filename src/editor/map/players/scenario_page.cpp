/*
 * Ties each field of the scenario form to one member of the map under edit. The constructor runs
 * the Offer methods once, and they give each row its caption and closures that look the map up
 * whenever they are used. Edits then go straight from a row into the map, while `Show` brings the
 * map's values back into the rows. Call `Show` again when another map is loaded, and only while
 * there is one, since it reads the two goal sides straight from the map.
 */
#include "editor/map/players/scenario_page.h"

#include "core/persistence/game_data.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "editor/map/players/calendar.h"
#include "editor/map/units/victory_points.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

namespace {

// Asked for anew at each use, so that no row holds on to a map that has since been replaced. Null
// while no map is loaded.
Map* TheScenario() {
    return GameData::Instance().map.get();
}

// Turns a member of the map into a function that finds it in the present map, or gives null when
// there is no map.
template <typename V>
std::function<V*()> In(V Map::*member) {
    return [member] { return TheScenario() ? &(TheScenario()->*member) : nullptr; };
}

// A part is never written alone: `WithPart` builds a whole date from the stored one, and the map
// takes it only if there is such a date. Otherwise the stored date stays and the key of the error
// text goes back to the row. Unlike `In`, both closures need a map to be loaded.
WrittenValue PartOfDate(DatePart part) {
    return NumberBy(
        RuleOf(part), [part]() -> std::optional<int64_t> { return GetPart(TheScenario()->Date, part); },
        [part](int64_t number) -> const char* {
            const std::optional<Date> date = WithPart(TheScenario()->Date, part, number);
            if (!date) return "error-wrong date";
            TheScenario()->Date = *date;
            return nullptr;
        });
}

// For percentages and numbers of turns. Whatever can't be read as a number becomes `most`.
NumberRule UpTo(int64_t most, int64_t ifBlank = 0) {
    // With `UpTo(30, 1)`, a blank field counts as 1 and unreadable text as 30; with `UpTo(100)`
    // they count as 0 and 100.
    return {.least = 0,
            .most = 255,
            .to = most,
            .ifBlank = ifBlank,
            .ifUnreadable = most,
            .shows = NumberRule::WhatReplacedIt};
}

// Indexed from 0, like the table of chances: entry 0 belongs to "txt-month 1". Both must keep the
// same order.
constexpr const char* kMonths[] = {"txt-month 1", "txt-month 2",  "txt-month 3",  "txt-month 4",
                                   "txt-month 5", "txt-month 6",  "txt-month 7",  "txt-month 8",
                                   "txt-month 9", "txt-month 10", "txt-month 11", "txt-month 12"};

// `month` runs from 0 to 11. Reading and writing go through the same reference, so both find the
// table long enough.
WrittenValue ChanceIn(int month) {
    const auto chance = [month]() -> uint8_t& {
        // A map may bring a shorter table, so it is grown to twelve entries before it is indexed.
        // One with 5 entries gets 7 more, all zero; one that is longer keeps its length. Even
        // showing the page can therefore lengthen the map's table.
        auto& table = TheScenario()->WeatherChanceTable;
        table.resize(std::max<size_t>(table.size(), 12));
        return table[size_t(month)];
    };
    return NumberBy(
        UpTo(100), [chance]() -> std::optional<int64_t> { return chance(); },
        [chance](int64_t number) -> const char* {
            chance() = uint8_t(number);
            return nullptr;
        });
}

// The place in this list is also the place in the dropdown. The map holds the symbol and not the
// place, so the order can change without touching stored maps, as long as `OfferSides` and
// `ShowSide` share the list.
const std::vector<Symbol> kSides{"Both", "Axis", "Allies"};

// Relies on `ShowSide` having filled the dropdown from `kSides`: place 1 then writes "Axis" into
// the member.
void OfferSides(Dropdown& list, Symbol Map::*member) {
    list.onValueChanged = WithClick([member](int place) { TheScenario()->*member = kSides[size_t(place)]; });
}

// Names are translated at each showing, and the value is set without notice so that showing a map
// doesn't write to it. For "Allies" the place is 2; a symbol that isn't in `kSides` sets no place.
void ShowSide(Dropdown& list, Symbol stored) {
    QStringList names;
    for (const Symbol side : kSides) names << Translate(side);
    list.SetOptions(names);
    const auto place = std::find(kSides.begin(), kSides.end(), stored);
    if (place != kSides.end()) list.SetValueWithoutNotify(int(place - kSides.begin()));
}

// Tiles keep lists of their neighbours, so joining or parting the map's edges means working these
// out again for the whole map. The borders are generated after that.
void JoinEdges() {
    Utils::GetAllTilesNeighbours(*TheScenario());
    GenerateBorders();
}

const NumberRule kAmount{.ifBlank = 0};

// `value` is captured by reference and moved out inside the callback, so this counts on `Add`
// running the callback once, before it returns.
void AddNumber(Rows<ValueRow>& rows, const char* caption, const char* meaning, WrittenValue value) {
    rows.Add([&](ValueRow& row) { row.Offer(caption, meaning, std::move(value)); });
}

// For numbers that pass through other valid numbers while they are typed: 1944 is first 1, then
// 19, then 194.
void AddWhole(Rows<ValueRow>& rows, const char* caption, const char* meaning, WrittenValue value) {
    value.isWhole = true;
    AddNumber(rows, caption, meaning, std::move(value));
}

// `changed` is for what must be brought up to date after the switch; left empty, the switch only
// alters its member.
void AddSwitch(Rows<ValueRow>& rows, const char* caption, const char* meaning, bool Map::*member,
               std::function<void()> changed = {}) {
    rows.Add([&](ValueRow& row) { row.Offer(caption, meaning, SwitchIn(In(member), std::move(changed))); });
}

void AddText(Rows<ValueRow>& rows, const char* caption, QString Map::*member, WrittenValue::Kind kind) {
    rows.Add([&](ValueRow& row) { row.Offer(caption, "", TextIn(In(member), kind)); });
}

}  // namespace

// Rows are added here and nowhere else, so showing the page again refills them without adding any
// twice.
ScenarioPage::ScenarioPage(QObject* parent) : QObject(parent) {
    OfferCalendarAndRules();
    OfferGoals();
    OfferWeather();
    OfferTexts();
    OfferCampaign();
}

void ScenarioPage::OfferCalendarAndRules() {
    // Year, month and day share one stored date; each row replaces its own part and leaves the
    // other two to `WithPart`.
    AddWhole(calendar, "txt-year", "", PartOfDate(DatePart::Year));
    AddWhole(calendar, "txt-month", "", PartOfDate(DatePart::Month));
    AddWhole(calendar, "txt-day", "", PartOfDate(DatePart::Day));
    AddWhole(calendar, "txt-days per turn", "tooltip-days per turn",
             NumberIn(TheScenario, &Map::NumberOfDaysThatGoesByPerTurn,
                      {.from = 0, .ifBlank = 0, .shows = NumberRule::WhatIsStored}));
    AddSwitch(rules, "tggl-force disable manpower", "tooltip-disable manpower", &Map::DisableManpower);
    AddSwitch(rules, "tggl-force disable research", "tooltip-disable research", &Map::DisableResearch);
    AddSwitch(rules, "tggl-force disable upkeep", "tooltip-disable upkeep", &Map::DisableUpkeep);
    AddSwitch(rules, "tggl-force disable purchases", "tooltip-force disable purchases",
              &Map::DisablePurchases);
    // The one switch here with an after-effect, because neighbours depend on it.
    AddSwitch(rules, "tggl-circular map", "tooltip-circular map", &Map::CircularMap, JoinEdges);
    AddSwitch(rules, "tggl-is official scenario", "tooltip-is official scenario", &Map::IsOfficial);
}

void ScenarioPage::OfferGoals() {
    turnLimit.Offer("txt-turn limit", "tooltip-turn limit option",
                    NumberIn(TheScenario, &Map::NumberOfTurnsToWin, kAmount));
    // The order of the goals matters: `Show` takes the first for damage and the second for bombed
    // tiles when it sets their sides.
    goals.Add([&](GoalRow& row) {
        row.amount.Offer("txt-damage to deal", "tooltip-damage to deal option",
                         NumberIn(TheScenario, &Map::NumberOfDamageToWin, kAmount));
        OfferSides(row.faction, &Map::DamageToWinFaction);
    });
    goals.Add([&](GoalRow& row) {
        row.amount.Offer("txt-tiles to bomb", "tooltip-tiles to bomb option",
                         NumberIn(TheScenario, &Map::NumberOfTilesToBombToWin, kAmount));
        OfferSides(row.faction, &Map::TilesToBombFaction);
    });
}

void ScenarioPage::OfferWeather() {
    AddSwitch(weather, "tggl-snow in winter", "", &Map::AllowSnowInWinter);
    AddSwitch(weather, "tggl-weather disabled", "", &Map::DisableWeather);
    AddWhole(forecast, "txt-max weather prediction turns", "tooltip-max weather prediction turns",
             NumberIn(TheScenario, &Map::MaxTurnsPrediction, UpTo(30, 1)));
    AddWhole(forecast, "txt-weather prediction base accuracy value",
             "tooltip-weather prediction base accuracy value",
             NumberIn(TheScenario, &Map::BaseWeatherPredictionAccuracy, UpTo(100)));
    AddWhole(forecast, "txt-weather daily prediction accuracy loss",
             "tooltip-weather daily prediction accuracy loss",
             NumberIn(TheScenario, &Map::DailyWeatherPredictionAccuracyLoss, UpTo(200)));
    // Month 0 takes the first caption and the first entry of the table, month 11 the last of the
    // twelve.
    for (int month = 0; month < 12; ++month)
        AddWhole(months, kMonths[month], "tooltip-bad weather chance", ChanceIn(month));
}

void ScenarioPage::OfferTexts() {
    scenarioName.Offer("txt-name", "", TextIn(In(&Map::ScenarioName)));
    AddText(texts, "txt-introduction", &Map::ScenarioDescription, WrittenValue::Page);
    AddText(texts, "txt-in case victory", &Map::ScenarioVictoryText, WrittenValue::Page);
    AddText(texts, "txt-in case defeat", &Map::ScenarioDefeatText, WrittenValue::Page);
}

void ScenarioPage::OfferCampaign() {
    isCampaign.Offer("tggl-is campaign scenario", "tooltip-is campaign scenario",
                     SwitchIn(In(&Map::IsCampaign)));
    // Takes members of type `int32_t` only, and leaves the number rule at its defaults. It also
    // serves the two numbers of core units.
    const auto reward = [&](const char* caption, const char* meaning, int32_t Map::*member) {
        AddNumber(campaign, caption, meaning, NumberIn(TheScenario, member, {}));
    };
    reward("txt-end scenario xp reward", "", &Map::XPPerScenario);
    reward("txt-secondary vps xp reward", "", &Map::XPperSecondaryVP);
    reward("txt-base core units number", "tooltip-base core units value", &Map::BaseCoreUnitValue);
    reward("txt-new rank core units bonus", "tooltip-new rank core unit bonus",
           &Map::NumberOfNewCoreUnitPerRank);
    AddText(nextMaps, "txt-after victory", &Map::NextMap, WrittenValue::Line);
    AddText(nextMaps, "txt-or after victory", &Map::NextMap2, WrittenValue::Line);
    AddText(nextMaps, "txt-after defeat", &Map::NextMapDefeat, WrittenValue::Line);
    AddText(nextMaps, "txt-or after defeat", &Map::NextMap2Defeat, WrittenValue::Line);
}

void ScenarioPage::Show() {
    QStringList pages;
    for (const char* page : {"txt-calendar and rules", "txt-weather", "txt-texts", "txt-campaign"}) {
        pages << Translate(page);
    }
    tabs.SetOptions(pages);
    // The list holds pointers, since the groups of rows are members of the page and must be
    // refilled in place.
    for (auto* rows : {&calendar, &forecast, &months, &campaign, &rules, &weather, &texts, &nextMaps}) {
        for (ValueRow& row : *rows) row.Show();
    }
    turnLimit.Show();
    scenarioName.Show();
    isCampaign.Show();
    // Only the amount is a row that can show itself. The side is a bare dropdown, so it is filled
    // separately below.
    for (GoalRow& row : goals) row.amount.Show();
    ShowSide(goals[0].faction, TheScenario()->DamageToWinFaction);
    ShowSide(goals[1].faction, TheScenario()->TilesToBombFaction);
}
