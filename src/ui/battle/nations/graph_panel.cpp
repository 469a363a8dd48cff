/*
 * Turns the players' figures into series with a name, a color and values, for a view that redraws
 * on the signal drawn(). Two tables tie the name of a statistic to its caption and to the way it
 * is read, one for totals drawn as bars, the other for values by round drawn as lines.
 * GenerateBarChart() and GenerateGraphChart() both begin with ShowStatistics(), which rebuilds the
 * buttons and empties the old series. They then fill series_ and emit drawn() last, so that the
 * view never hears of a half-filled chart.
 */
#include "ui/battle/nations/graph_panel.h"

#include "board/country_colour.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/statistic.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ui/with_click.h"

static const InScene<GraphPanelGO> kGraphPanelGOInScene({Scene::Game},
                                                        {.creation = Creation::Overlays, .isHidden = true});

namespace {

// A statistic for bars: `name` is what callers ask for, `caption` the key of its translation,
// `value` the member of Player that holds the total.
struct TotalOfNation {
    const char *name, *caption;
    int32_t Player::*value;
};
constexpr TotalOfNation kTotals[] = {
    {"Units killed", "txt-total units destroyed", &Player::TotalUnitsDestroyed},
    {"Units lost", "txt-total units lost", &Player::TotalUnitsLost},
    {"Units fielded", "txt-total units fielded", &Player::TotalUnitsBought},
    {"Money spent", "txt-total money spent", &Player::TotalMoneySpent},
    {"Money earned", "txt-total money earned", &Player::TotalMoneyEarned},
};

// A statistic for lines. A function in place of a member pointer leaves room for the conversion to
// int32_t that several rows make.
struct Course {
    const char *name, *caption;
    int32_t (*value)(const Statistic& round);
};
// The buttons stand in the order of this table, and chosen_ is a place in it.
// SwitchGraphBarChart() asks for "Army size" by name, so a change of that name must be made there
// too.
constexpr Course kCourses[] = {
    {"Army size", "txt-total army size", [](const Statistic& s) { return int32_t(s.NumberOfUnits); }},
    {"Controlled Victory Points", "txt-total controlled vps",
     [](const Statistic& s) { return int32_t(s.VPsAmount); }},
    {"Infantry amount", "txt-total infantry amount",
     [](const Statistic& s) { return int32_t(s.InfantryNumber); }},
    {"Planes amount", "txt-total planes amount", [](const Statistic& s) { return int32_t(s.PlanesNumber); }},
    {"Tanks amount", "txt-total tanks amount", [](const Statistic& s) { return int32_t(s.TanksNumber); }},
    {"Artillery amount", "txt-total artillery amount",
     [](const Statistic& s) { return int32_t(s.ArtilleryNumber); }},
    {"Ships amount", "txt-total ships amount", [](const Statistic& s) { return int32_t(s.ShipsNumber); }},
    {"Income", "txt-total income", [](const Statistic& s) { return s.IncomeAmount; }},
    {"Fielded manpower", "txt-total fielded manpower", [](const Statistic& s) { return s.ManpowerAmount; }},
};

template <typename Row, size_t N>
const Row* FindNamed(const Row (&rows)[N], const QString& name) {
    const auto found = std::find_if(std::begin(rows), std::end(rows),
                                    [&](const Row& row) { return name == QLatin1String(row.name); });
    // Callers take null as a statistic without values and draw zeros.
    return found == std::end(rows) ? nullptr : found;
}

using Players = std::vector<std::shared_ptr<Player>>;

// Players who share a country are told apart by numbers.
QVariantMap SeriesOf(const Players& players, size_t index, int darker) {
    const Symbol country = players[index]->Country;
    // Counts the earlier players of the same country: the first gets no number, the second "2",
    // the third "3". The numbers thus follow the order of the list passed in.
    const auto before = std::count_if(players.begin(), players.begin() + ptrdiff_t(index),
                                      [&](const auto& other) { return other->Country == country; });
    QColor color = CountryColour(country);
    // Each channel stops at 0, below which QColor takes no value: with `darker` at 38 a red of 200
    // becomes 162 and a red of 20 becomes 0.
    color.setRgb(std::max(color.red() - darker, 0), std::max(color.green() - darker, 0),
                 std::max(color.blue() - darker, 0));
    return {{"name", LocalizedCountry(country.text()) + (before ? QString::number(before + 1) : QString())},
            {"color", color}};
}

QString NameOfRound(const Map& map, int32_t round) {
    const int32_t days = map.NumberOfDaysThatGoesByPerTurn;
    // Without a length of turn no date can be worked out, so the round keeps its bare number.
    if (days < 1) return QString::number(round);
    // Counts back from the map's present date: at turnCount 10 with 7 days a turn, round 8 lies 14
    // days earlier.
    return LocalizedDate(map.Date.addDays(-int64_t(map.turnCount - round) * days));
}

}  // namespace

void GraphPanelGO::OnCreate() {
    instance = this;
    Localize(swap, "btn-swap graph view");
    swap.onClick = WithClick([this] { SwitchGraphBarChart(); });
    close.onClick = WithClick([this] { ManageGraphPanel(); });
}

void GraphPanelGO::ManageGraphPanel() {
    SetShown(!shown());
    // Each opening starts again with the bars, whatever was shown before; closing draws nothing.
    if (shown()) GenerateBarChart("Units killed");
}

void GraphPanelGO::SwitchGraphBarChart() {
    if (isBarChart_) {
        GenerateGraphChart("Army size");
    } else {
        GenerateBarChart("Units killed");
    }
}

void GraphPanelGO::ShowStatistics(bool asBars, const QString& chosen) {
    statistics.Clear();
    // Stays -1 for a name that isn't in the table, and the title then keeps its earlier text.
    chosen_ = -1;
    const auto add = [&](const char* name, const char* caption) {
        if (chosen == QLatin1String(name)) {
            // Read before the button is added, so the size is the place, from 0, that this button
            // is about to take.
            chosen_ = statistics.size();
            graphTitle_text = Translate(caption);
        }
        statistics.Add([&](Button& button) {
            Localize(button, caption);
            button.onClick = WithClick([this, asBars, name = QString(name)] {
                asBars ? GenerateBarChart(name) : GenerateGraphChart(name);
            });
        });
    };
    if (asBars) {
        for (const TotalOfNation& total : kTotals) add(total.name, total.caption);
    } else {
        for (const Course& course : kCourses) add(course.name, course.caption);
    }
    isBarChart_ = asBars;
    // Read once for each drawing: a pause that begins later shows only in the next chart.
    isMoving_ = Clock::TimeScale() != 0;
    series_.clear();
    dates_.clear();
}

void GraphPanelGO::GenerateBarChart(const QString& statName) {
    ShowStatistics(true, statName);
    const TotalOfNation* total = FindNamed(kTotals, statName);
    const auto valueOf = [&](const Player& player) { return total ? player.*total->value : 0; };
    // A copy, so that sorting leaves the game's own order of players alone.
    Players players = GameData::Instance().listOfPlayers;
    // Highest first; players with equal totals keep the order of the list.
    std::stable_sort(players.begin(), players.end(),
                     [&](const auto& a, const auto& b) { return valueOf(*a) > valueOf(*b); });
    for (size_t i = 0; i < players.size(); ++i) {
        QVariantMap bar = SeriesOf(players, i, 0);
        bar["value"] = valueOf(*players[i]);
        series_ << bar;
    }
    Q_EMIT drawn();
}

void GraphPanelGO::GenerateGraphChart(const QString& statName) {
    ShowStatistics(false, statName);
    const Map& map = *GameData::Instance().map;
    const Players& players = GameData::Instance().listOfPlayers;
    const Course* course = FindNamed(kCourses, statName);
    for (size_t i = 0; i < players.size(); ++i) {
        // Darker than the bars: pale lines would be lost on paper.
        QVariantMap line = SeriesOf(players, i, 38);
        QVariantList points;
        for (const auto& [round, statistic] : players[i]->Stats) {
            points << QPointF(round, course ? course->value(*statistic) : 0);
            // Players may have figures for different rounds, so each adds his own; a round met
            // twice just gets the same text again.
            dates_[QString::number(round)] = NameOfRound(map, round);
        }
        line["points"] = points;
        series_ << line;
    }
    Q_EMIT drawn();
}
