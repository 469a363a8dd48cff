/*
 * Tells capitals from other towns by looking a town hex's name up in a fixed list. The match is
 * exact and case-sensitive, so a spelling that differs from the list counts as no capital.
 */
#include "view/capitals.h"

#include "core/world/tile.h"

#include <QSet>

bool IsCapital(const Tile& tile) {
    // Built at the first call and kept, so later calls cost one lookup.
    static const QSet<QString> capitals = {
        "Amsterdam",  "Ankara",     "Athens",    "Baghdad",    "Bangkok",    "Belgrade", "Berlin",
        "Bern",       "Bratislava", "Brussels",  "Bucharest",  "Budapest",   "Cairo",    "Canberra",
        "Chungking",  "Copenhagen", "Dublin",    "Helsinki",   "Hsinking",   "Kaunas",   "Lisbon",
        "London",     "Luxembourg", "Madrid",    "Manila",     "Moscow",     "Nanking",  "New Delhi",
        "Oslo",       "Ottawa",     "Paris",     "Prague",     "Reykjavik",  "Riga",     "Riyadh",
        "Rome",       "Sofia",      "Stockholm", "Tallinn",    "Tehran",     "Tirana",   "Tokyo",
        "Ulan Bator", "Vienna",     "Warsaw",    "Washington", "Wellington", "Zagreb"};
    // The town's harbour and works bear its name too.
    return tile.Type == "City" && capitals.contains(tile.CityName);
}
