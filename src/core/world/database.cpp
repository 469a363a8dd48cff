// The lists of words that editors offer, and the nations of the world.
#include "core/world/database.h"

#include "core/content/mod_base.h"
#include "core/content/official_catalogues.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "core/world/tile_catalogue.h"

#include <set>

using Symbols = std::vector<Symbol>;

// SetAutoCoasts writes these same words into Tile::Season, so the spelling has to agree.
const Symbols Database::seasons{"Summer", "Winter", "Desert"};
const Symbols Database::factions{"Neutral", "Axis", "Allies", "Communists"};
const Symbols Database::ideologies{"None",     "Neutral", "Democracy", "Fascism", "National Socialism",
                                   "Communism"};
// After "None" come the same words as in UnitTypes. Rules compare by them, so a type spelled
// differently here would match no rule.
const Symbols Database::unitTypes{"None", "Infantry", "Tank", "Plane", "Artillery", "AA", "Boat"};
// These repeat the words of UnitFilters, with "None" in front; upkeep chooses its rates by several
// of them.
const Symbols Database::unitFilters{
    "None",          "FilterInfantry", "FilterTank",   "FilterAntitank", "FilterArtillery", "FilterAA",
    "FilterFighter", "FilterCAS",      "FilterBomber", "FilterBoat",     "FilterBuilding"};
// In alphabetical order and, unlike the two lists above, without "None".
const Symbols Database::NATOtypes{"AA",
                                  "Armoured AA",
                                  "Armoured AT",
                                  "Armoured artillery",
                                  "Artillery",
                                  "Battleship",
                                  "Bomber",
                                  "CAS",
                                  "Carrier",
                                  "Commander",
                                  "Destroyer",
                                  "Droppable",
                                  "Engineers",
                                  "Fighter",
                                  "Heavy cruiser",
                                  "Horse AA",
                                  "Horse AT",
                                  "Horse artillery",
                                  "Infantry",
                                  "Infantry recon",
                                  "Light cruiser",
                                  "Mechanized AA",
                                  "Mechanized AT",
                                  "Mechanized artillery",
                                  "Mechanized engineers",
                                  "Mechanized infantry",
                                  "Mine",
                                  "Motorized AA",
                                  "Motorized AT",
                                  "Motorized artillery",
                                  "Motorized engineers",
                                  "Motorized infantry",
                                  "Paratroopers",
                                  "Plane",
                                  "Plane recon",
                                  "Submarine",
                                  "Supply plane",
                                  "Supply ship",
                                  "Train"};

namespace {

// Serves both as the base of Countries and as the test in FamiliarName, so a name added here also
// becomes one that a neutral state can be known by.
const Symbols kCountries{
    "Australia",       "Belgium",      "British Raj",  "Bulgaria",         "Canada",    "China",
    "Communist China", "Croatia",      "Denmark",      "Estonia",          "Finland",   "France",
    "Great Britain",   "Greece",       "Hungary",      "Iceland",          "Iran",      "Iraq",
    "Ireland",         "Italy",        "Japan",        "Latvia",           "Lithuania", "Luxembourg",
    "Manchukuo",       "Mongolia",     "Nazi Germany", "Netherlands",      "Neutral",   "New Zealand",
    "Norway",          "Philippines",  "Poland",       "Portugal",         "Romania",   "Saudi Arabia",
    "Slovakia",        "Soviet Union", "Spain",        "Spanish Republic", "Sweden",    "Switzerland",
    "Thailand",        "Turkey",       "USA",          "Vichy France",     "Yugoslavia"};

using Nations = OrderedSet<Symbol>;

// Nations in play without mods. IsMajor reads this set directly, while Majors returns a copy that
// may be extended.
const Nations kMajors{"USA", "Nazi Germany", "Soviet Union", "Great Britain", "Italy", "France", "Japan"};
// Minor is not simply the opposite of major: Poland, Canada and Turkey are in neither set, so both
// questions get a no for them.
const Nations kMinors{"Afghanistan",      "Belgium",     "Brazil",          "British Raj", "Bulgaria",
                      "Croatia",          "China",       "Communist China", "Denmark",     "Estonia",
                      "Finland",          "Greece",      "Hungary",         "Iran",        "Iraq",
                      "Ireland",          "Latvia",      "Lithuania",       "Luxembourg",  "Manchukuo",
                      "Mongolia",         "Netherlands", "New Zealand",     "Norway",      "Philippines",
                      "Portugal",         "Romania",     "Saudi Arabia",    "Slovakia",    "Spain",
                      "Spanish Republic", "Sweden",      "Switzerland",     "Thailand",    "Yugoslavia"};

// Nations of other eras, which only mods bring.
const Nations kHistoricalMajors{".Austria", ".France", ".Russia", ".Prussia", ".United Kingdom"};
// The leading dot is part of the name and keeps the eras apart: "Italy" is a major above, while
// ".Italy" is a minor here.
const Nations kHistoricalMinors{".Baden",   ".Bavaria",     ".Berber States", ".Brunswick",   ".Denmark",
                                ".Etruria", ".Genoa",       ".Great Britain", ".Hannover",    ".Hesse",
                                ".Holland", ".Italy",       ".Mecklenburg",   ".Modena",      ".Naples",
                                ".Nassau",  ".Netherlands", ".Oldenburg",     ".Ottomans",    ".Papal States",
                                ".Parma",   ".Persia",      ".Portugal",      ".Sardinia",    ".Saxony",
                                ".Sicily",  ".Spain",       ".Sweden",        ".Switzerland", ".Tuscany",
                                ".Venice",  ".Warsaw",      ".Westphalia",    ".Wurttemberg", ".Wurzburg"};

// Names with and without a dot stand together here, so naval rank, unlike the sets above, doesn't
// depend on mods.
const Nations kNavalMajors{
    "USA",   ".USA",   "Great Britain", ".Great Britain", "United Kingdom", ".United Kingdom",
    "Japan", ".Japan", "Italy",         ".Italy"};
const Nations kNavalMinors{"New Zealand", "Netherlands", "Spain"};

}  // namespace

namespace {

// One modded country of any kind is enough to bring in all the historical nations; it isn't asked
// which ones the mods really have.
bool DoModsBringNations() {
    return ModBase::ModdedCountriesCount() > 0;
}

// The set is taken by value, so the insertions go into a copy and the constants stay as they are.
Nations OfAllEras(Nations nations, const Nations& historical) {
    if (!DoModsBringNations()) return nations;
    for (const Symbol nation : historical) nations.insert(nation);
    return nations;
}

}  // namespace

Symbols Database::Countries() {
    const auto byText = [](Symbol a, Symbol b) { return a.text() < b.text(); };
    // Sorts by text and drops duplicates, so a modded country that is also in the fixed list is
    // offered once. The comparison needn't be passed in, since a lambda without captures can be
    // default constructed from C++20 on.
    std::set<Symbol, decltype(byText)> names(kCountries.begin(), kCountries.end());
    for (const Symbol name : ModBase::GetModdedCountries()) names.insert(name);
    // "None" is put in front by hand; inside the set it would be sorted in among the countries.
    Symbols countries{"None"};
    countries.insert(countries.end(), names.begin(), names.end());
    return countries;
}

Nations Database::Majors() {
    return OfAllEras(kMajors, kHistoricalMajors);
}
Nations Database::Minors() {
    return OfAllEras(kMinors, kHistoricalMinors);
}
Nations Database::NavalMajors() {
    // Needs no OfAllEras, as the set already holds the names of both eras.
    return kNavalMajors;
}
Nations Database::NavalMinors() {
    return kNavalMinors;
}

Symbol Player::FamiliarName() const {
    // The country of a state that was made in this war.
    const Symbol home = Name.text().section(" (New) ", 0, 0);
    const bool isCountry = std::find(kCountries.begin(), kCountries.end(), home) != kCountries.end();
    // The name counts only for a player whose country is "Neutral", and only if the list knows it;
    // otherwise the country itself is returned.
    return Country == "Neutral" && isCountry ? home : Country;
}

bool Player::IsMajor() const {
    // A historical major counts only while mods bring nations, which agrees with what Majors
    // lists. The set is searched first, so the mods are asked only about nations found there.
    return kMajors.contains(Country) || (kHistoricalMajors.contains(Country) && DoModsBringNations());
}
bool Player::IsMinor() const {
    return kMinors.contains(Country) || (kHistoricalMinors.contains(Country) && DoModsBringNations());
}
bool Player::IsNavalMajor() const {
    // Has no condition on mods, just as NavalMajors returns its set unchanged.
    return kNavalMajors.contains(Country);
}
bool Player::IsNavalMinor() const {
    return kNavalMinors.contains(Country);
}

std::shared_ptr<Unit> Database::TryGetUnit(Symbol name, Symbol country) {
    const auto& units = OfficialUnits::GetInstance().Units;
    // Without a list of official units there is nothing to search, and the caller gets the same
    // null as for an unknown unit. Callers must be ready for it.
    if (!units) return nullptr;
    const auto found = std::find_if(units->begin(), units->end(), [&](const auto& unit) {
        // Name and country are compared together, so a unit of the same name from another country
        // is not taken instead.
        return unit->Name == name && unit->Country == country;
    });
    // The caller gets a clone and not the catalogue's own unit, so that changes to it don't reach
    // the catalogue.
    return found == units->end() ? nullptr : (*found)->Clone(true);
}

std::shared_ptr<Tile> Database::TryGetTile(Symbol name, Symbol season) {
    // Kept in a variable because begin and end must come from the same list for the search to
    // work.
    const auto tiles = Utils::GetAllTiles();
    const auto found = std::find_if(tiles.begin(), tiles.end(), [&](const auto& tile) {
        return tile->Name == name && tile->Season == season;
    });
    // Unlike TryGetUnit, this hands out the found pointer without cloning, so the tile is shared
    // with whoever else holds it. Clone it before making changes meant for one place only.
    return found == tiles.end() ? nullptr : *found;
}
