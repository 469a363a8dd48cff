// The ideology that a country starts with.
#include "core/players/player.h"

namespace {

// Names must equal the country's symbol exactly, or the country ends up with "None".
const std::pair<const char*, std::vector<Symbol>> kIdeologies[] = {
    {"Democracy", {"Luxembourg",  "Ethiopia",  "Great Britain", "Ireland", "Spanish Republic",
                   "New Zealand", "Lithuania", "Mexico",        "Estonia", "British Raj",
                   "Poland",      "Denmark",   "Canada",        "Latvia",  "Netherlands",
                   "Australia",   "France",    "Philippines",   "China",   "USA",
                   "Sweden",      "Belgium",   "Greece",        "Norway",  "Yugoslavia"}},
    {"Fascism",
     {"Vichy France", "Italy", "Finland", "Manchukuo", "Romania", "Japan", "Thailand", "Bulgaria", "Croatia",
      "Slovakia", "Hungary", "Spain"}},
    {"National Socialism", {"Nazi Germany"}},
    {"Communism", {"Communist China", "Soviet Union", "Cuba"}},
    {"Neutral", {"Turkey", "Portugal", "Saudi Arabia", "Switzerland", "Iraq", "Iceland", "Iran"}},
};

}  // namespace

void Player::SetupIdeology() {
    // An ideology already set is kept. As "None" isn't empty either, a second call changes
    // nothing, even if the country has changed since.
    if (!Ideology.isEmpty()) return;
    Ideology = "None";
    for (const auto& [ideology, countries] : kIdeologies) {
        // The search goes on after a match, so a country listed in two rows would get the later
        // one. "Cuba" matches only the fourth row and becomes "Communism".
        if (std::find(countries.begin(), countries.end(), Country) != countries.end()) Ideology = ideology;
    }
}
