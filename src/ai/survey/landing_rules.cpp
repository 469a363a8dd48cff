/*
 * Decides whether a nation may land now, from the scenario's name, the date and the player's
 * settings. ReadScenarioName must come first, since MayLandNow reads the flags it leaves in the
 * Situation. On historical maps from the list the calendar of the Second World War decides;
 * elsewhere a nation needs ships and must not be one that stayed ashore in its period.
 */
#include "ai/survey/landing_rules.h"

#include "ai/situation.h"
#include "ai/surroundings.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"

namespace {

// Names are sought as parts of the scenario's name with regard to case, hence the three spellings
// of one word.
constexpr const char* kScenariosWithLandingControl[] = {
    "Europe", "world",        "World",     "WORLD",    "Berlin",     "Poland",          "Eastern Front",
    "Monte",  "Montecassino", "Grapeshot", "Sea Lion", "Winter War", "Continuation War"};

// Of the wars of other times, whose nations are written with a point in front.
bool StaysAshoreInItsTime(Symbol country, int year) {
    // Both ends of each period belong to it: 1820 still asks the first list, 1821 asks none, and
    // 1910 asks the second.
    if (year >= 1700 && year <= 1820)
        return IsAnyOf(country, {".United Kingdom", ".France", ".Austria", ".Prussia", ".Russia"});
    if (year < 1910 || year > 1920) return false;
    return IsAnyOf(
        country, {".Austria-Hungary", ".Russian Empire", ".Albania", ".Belgium", ".Serbia", ".Poland",
                  ".Montenegro", ".Bulgaria", ".Romania", ".Persia", ".Nejd", ".RSFSR", ".Finland", ".Norway",
                  ".Sweden", ".Netherlands", ".Switzerland", ".Ottoman Empire", ".German Empire"});
}

// A span of dates that includes both its ends. An end that isn't given stays open, so a window
// with only `from` holds from that day on.
struct Window {
    Date from{1, 1, 1};
    Date to{9999, 12, 31};
    bool holds(Date date) const { return from <= date && date <= to; }
};
constexpr bool kNeverLands = false;

// The first nation that matches settles the answer, and `otherwise` only counts for nations that
// no line names.
bool MayLandByCalendar(const Situation& s, bool otherwise) {
    const Date date = GameData::Instance().map->Date;
    const Symbol country = s.player->Country;
    const bool isWholeTheatre = s.isEuropeScenario || s.isWorldScenario;
    if (country == Countries::GreatBritain) {
        if (isWholeTheatre) return Window{.from = {1943, 7, 1}}.holds(date);
        // In the desert war, as far as the map has been looked at.
        return s.numberOfDesertTiles > 0 && date.year() > 1939;
    }
    if (country == Countries::Canada || country == Countries::France)
        return Window{.from = {1944, 6, 1}}.holds(date);
    if (country == Countries::Germany) return Window{{1940, 4, 9}, {1940, 11, 1}}.holds(date);
    // On maps of Europe or the world the answer is no at any date.
    if (country == Countries::SovietUnion) return !isWholeTheatre && Window{.from = {1942, 1, 1}}.holds(date);
    if (country == Countries::Italy) {
        // The windows differ by map: on 15 November 1940 Italy may land on a map of Europe but not
        // yet on another, and on 1 January 1942 it is the other way round.
        return s.isEuropeScenario ? Window{{1940, 10, 28}, {1941, 6, 1}}.holds(date)
                                  : Window{{1941, 1, 1}, {1943, 7, 1}}.holds(date);
    }
    if (country == Countries::VichyFrance && isWholeTheatre) return kNeverLands;
    return country == "China" ? kNeverLands : otherwise;
}

}  // namespace

void ReadScenarioName(Situation& s) {
    const Map& map = *GameData::Instance().map;
    const auto isNamed = [&map](const char* word) {
        return map.ScenarioName.contains(word, Qt::CaseInsensitive);
    };
    s.isEuropeScenario = isNamed("europe");
    s.isWorldScenario = isNamed("world");
    s.isPacificScenario = isNamed("pacific");
    // Either the player has asked for history, or the map is an official campaign, which follows
    // it regardless of the setting.
    const bool isHistorical =
        PlayerSettings::Instance().ISHistoricalFocus || (map.IsCampaign && map.IsOfficial);
    s.isOfficialMapWithLandingControl =
        isHistorical &&
        std::any_of(std::begin(kScenariosWithLandingControl), std::end(kScenariosWithLandingControl),
                    [&map](const char* name) { return map.ScenarioName.contains(name); });
}

bool MayLandNow(const Situation& s) {
    // Only under historical focus does a minor nation need to be a naval one. Without that setting
    // each nation counts as having ships.
    const bool isSmall = PlayerSettings::Instance().ISHistoricalFocus && s.player->IsMinor();
    const bool hasShips = !isSmall || s.player->IsNavalMinor();
    // Having ships is only the fallback here: a nation that the calendar names goes by its dates
    // alone.
    if (s.isOfficialMapWithLandingControl) return MayLandByCalendar(s, hasShips);
    return hasShips && !StaysAshoreInItsTime(s.player->Country, GameData::Instance().map->Date.year());
}
