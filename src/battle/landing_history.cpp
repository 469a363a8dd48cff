/*
 * Answers from the date, the map and the rules whether a nation may cross the sea. MayLand settles
 * whether it lands at all: by a calendar when IsFollowedOn recognises the scenario, otherwise by
 * its ships and the age it lives in. IsNextStep judges a single crossing from the date and the two
 * hexes it is given, MayEnter a single sea hex for a unit from the reserve. Nothing is stored
 * between calls, so the answers change as the map's date moves on.
 */
#include "battle/landing_history.h"

#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "core/world/tile.h"

namespace {

const Date kSicily{1943, 7, 1};
const Date kBeforeNormandy{1944, 5, 1};  // the troops gather
const Date kNormandy{1944, 6, 1};

// Rows of the map of Europe, counted from the south
constexpr int kRowOfRome = 68;
constexpr int kRowOfChannel = 112;

struct Period {
    Date from{1, 1, 1};
    Date to{9999, 12, 31};
    // Both ends count: the period from Norway still holds on 1 November 1940, but no longer on the
    // 2nd.
    bool holds(Date date) const { return from <= date && date <= to; }
};
const Period kFromNorwayToSeaLion{{1940, 4, 9}, {1940, 11, 1}};
const Period kFromGreeceToCrete{{1940, 10, 28}, {1941, 6, 1}};
const Period kItalianFleetAtSea{{1941, 1, 1}, {1943, 7, 1}};
const Period kSovietCounterattacks{.from = {1942, 1, 1}};

// IsFollowedOn looks for these as parts of the scenario's name and minds capitals, hence three
// spellings of one word. IsEurope ignores capitals.
constexpr const char* kScenarios[] = {
    "Europe",       "world",     "World",    "WORLD",         "Berlin",     "Poland",          "Monte",
    "Montecassino", "Grapeshot", "Sea Lion", "Eastern Front", "Winter War", "Continuation War"};

const Map& MapOfHistory() {
    return *GameData::Instance().map;
}

bool IsAmong(Symbol country, std::initializer_list<const char*> names) {
    return std::ranges::any_of(names, [country](const char* name) { return country == name; });
}

bool IsEurope(const Map& map) {
    return map.ScenarioName.contains("europe", Qt::CaseInsensitive);
}

// For the wars of other times, whose nations are written with a point in front.
bool StaysAshoreInItsTime(Symbol country, int year) {
    if (year >= 1700 && year <= 1820)
        return IsAmong(country, {".United Kingdom", ".France", ".Austria", ".Prussia", ".Russia"});
    if (year < 1910 || year > 1920) return false;
    return IsAmong(
        country, {".Austria-Hungary", ".Russian Empire", ".Albania", ".Belgium", ".Serbia", ".Poland",
                  ".Montenegro", ".Bulgaria", ".Romania", ".Persia", ".Nejd", ".RSFSR", ".Finland", ".Norway",
                  ".Sweden", ".Netherlands", ".Switzerland", ".Ottoman Empire", ".German Empire"});
}

// The first line that matches the nation decides, and ships count only when none has. Britain, for
// example, waits for July 1943 on a map of Europe or the world, but elsewhere may land in a desert
// war from 1940 on.
bool MayLandByCalendar(Symbol country, const Map& map, bool isDesertWar, bool hasShips) {
    const bool isWholeTheatre = IsEurope(map) || map.ScenarioName.contains("world", Qt::CaseInsensitive);
    if (country == Countries::GreatBritain)
        return isWholeTheatre ? map.Date >= kSicily : isDesertWar && map.Date.year() > 1939;
    if (country == Countries::Canada || country == Countries::France) return map.Date >= kNormandy;
    if (country == Countries::Germany) return kFromNorwayToSeaLion.holds(map.Date);
    if (country == Countries::SovietUnion) return !isWholeTheatre && kSovietCounterattacks.holds(map.Date);
    if (country == Countries::Italy)
        return (IsEurope(map) ? kFromGreeceToCrete : kItalianFleetAtSea).holds(map.Date);
    const bool neverLands = (country == Countries::VichyFrance && isWholeTheatre) || country == "China";
    return !neverLands && hasShips;
}

}  // namespace

bool LandingHistory::IsFollowedOn(const Map& map) {
    const bool isHistorical = Rules::now().historicalFocus || (map.IsCampaign && map.IsOfficial);
    return isHistorical && std::ranges::any_of(kScenarios, [&map](const char* name) {
               return map.ScenarioName.contains(name);
           });
}

bool LandingHistory::MayLand(const Player& nation, bool isDesertWar) {
    // Without the historical focus no nation counts as small, so hasShips is then true for whoever
    // asks.
    const bool isSmall = Rules::now().historicalFocus && nation.IsMinor();
    const bool hasShips = !isSmall || nation.IsNavalMinor();
    if (IsFollowedOn(MapOfHistory()))
        return MayLandByCalendar(nation.Country, MapOfHistory(), isDesertWar, hasShips);
    return hasShips && !StaysAshoreInItsTime(nation.Country, MapOfHistory().Date.year());
}

bool LandingHistory::IsNextStep(Symbol country, Date date, const Tile& from, const Tile& town) {
    if (date >= kNormandy || town.OriginalCountryOwner == country) return true;
    // Both comparisons include the row itself: before June 1944 a crossing from row 115 to row 100
    // is refused, and so is one from 112 to 112.
    if (from.PosY >= kRowOfChannel && town.PosY <= kRowOfChannel) return false;
    const Symbol holder = town.ownerPlayer ? town.ownerPlayer->Country : Symbol();
    if (holder == "Iceland") return true;
    // Of the towns still undecided, only those in the desert are open before July 1943. From then
    // until Normandy it is those that were Italy's at first or that Vichy France holds.
    if (date < kSicily) return town.enumSeason == TileSeason::DESERT;
    return town.OriginalCountryOwner == Countries::Italy || holder == Countries::VichyFrance;
}

bool LandingHistory::MayEnter(const Player& nation, const Unit& unit, const Tile& coast) {
    if (!nation.IsComputer || !Rules::now().historicalFocus || coast.enumType != TileTypes::SEA) {
        return true;
    }
    const bool isOverseasPower = IsAmong(nation.Country, {"USA", "Great Britain", "Canada", "Japan"});
    if (MapOfHistory().IsOfficial && coast.IsReinforcementTile && unit.FilterType != UnitFilters::Boat &&
        !isOverseasPower) {
        return false;
    }
    const bool comesByLand =
        unit.Type != UnitTypes::Boat && (unit.Type != UnitTypes::Plane || unit.IsParatrooper);
    // On a map of Europe before May 1944 this shuts the sea to land units and paratroopers from
    // row 68 northwards; row 67 is still open. Ships and other planes pass.
    return !IsEurope(MapOfHistory()) || coast.PosY < kRowOfRome || MapOfHistory().Date >= kBeforeNormandy ||
           !comesByLand;
}
