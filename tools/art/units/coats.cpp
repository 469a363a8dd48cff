/*
 * Picks a unit's paint and blotches from a table of rules by country, type, year and name. The
 * whole table is gone through, and each row that fits overwrites the choice so far, so general
 * rows must stand before their exceptions. A last rule on the name can then change the blotches
 * alone.
 */
#include "coats.h"

#include "craft_looks.h"

#include <QLatin1String>

namespace art {
namespace {

constexpr char kSand[] = "#c0a468", kMetal[] = "#c3c8ca", kNavyBlue[] = "#3d587c", kOlive[] = "#6a6a3c";

// One rule. An empty `blotches` means a plain coat, not that an earlier row's blotches are kept.
struct Period {
    const char* country;
    const char* arm;  // the type of the unit
    // Both years are included. Ranges of neighbouring rows may therefore overlap: an American
    // plane of 1940 fits the yellow row and the olive one, and gets olive as the later.
    int from, until;
    // Alternatives are separated by a bar.
    const char* words;  // in the unit's name; without words for all units
    const char *paint, *blotches;
};
// All rows that fit a unit count, and later ones win.
const Period kPeriods[] = {
    {"Nazi Germany", "Tank", 1943, 1943, "", "#b59d62", ""},
    {"Nazi Germany", "Tank", 1944, 1960, "", "#b59d62", "#5d6b3a"},
    {"Nazi Germany", "Tank", 1941, 1941, "Ausf. J", kSand, ""},
    {"Nazi Germany", "Artillery", 1942, 1960, "", "#b59d62", ""},
    {"Nazi Germany", "AA", 1939, 1960, "", "#b59d62", ""},
    {"Great Britain", "Tank", 1930, 1960,
     "Matilda|Crusader|Valentine Mk. III|Grant|Stuart|A9|A13|Bishop|Humber|Rolls", kSand, ""},
    {"Great Britain", "Tank", 1939, 1939, "", kSand, "#6d7f86"},
    {"Italy", "Tank", 1939, 1942, "", "#b8a067", ""},
    {"Italy", "Tank", 1943, 1960, "", "#b8a067", "#5f6b3f"},
    {"Soviet Union", "Tank", 1930, 1960, "NKPS|NKL", "#d5d9d3", ""},
    {"France", "Tank", 1930, 1940, "", "#7d8558", "#5f4a35"},
    {"Poland", "Tank", 1930, 1940, "", "#8a8352", "#5a4c38"},
    {"Japan", "Tank", 1930, 1945, "", "#5f6238", "#96804a"},

    {"Nazi Germany", "Plane", 1930, 1938, "", "#a9b0ad", ""},
    {"Nazi Germany", "Plane", 1939, 1940, "", "#55665a", ""},
    {"Nazi Germany", "Plane", 1941, 1942, "", "#7c8a94", ""},
    {"Nazi Germany", "Plane", 1941, 1942, "Bf 109 F|Ju 87 D", kSand, "#5d6b3a"},
    {"Nazi Germany", "Plane", 1943, 1960, "", "#8b979e", "#4f5d52"},
    {"Nazi Germany", "Plane", 1930, 1960, "Bf 109 T|Condor|Ar 196|Ju 87 C", "#4f6f84", ""},
    {"USA", "Plane", 1930, 1940, "", "#c9ad3f", ""},
    {"USA", "Plane", 1940, 1943, "", kOlive, ""},
    {"USA", "Plane", 1944, 1960, "", kMetal, ""},
    {"USA", "Plane", 1936, 1960, "F2A|F4F|SBD|TBD|Catalina|Kingfisher", "#7f98a8", ""},
    {"USA", "Plane", 1943, 1960, "F6F|F4U|F8F|SB2C|TBF", kNavyBlue, ""},
    {"USA", "Plane", 1942, 1960, "TBF", kNavyBlue, ""},
    {"USA", "Plane", 1930, 1960, "P-61|P-12", "#33383f", ""},
    {"Great Britain", "Plane", 1930, 1936, "", kMetal, ""},
    {"Great Britain", "Plane", 1937, 1940, "", "#6b6a43", "#4a3f2e"},
    {"Great Britain", "Plane", 1941, 1960, "", "#7f8d8c", "#4d5a4a"},
    {"Great Britain", "Plane", 1930, 1960,
     "Seafire|Swordfish|Albacore|Barracuda|Fulmar|Skua|Sunderland|Walrus", "#5f7c88", ""},
    {"Great Britain", "Plane", 1938, 1960, "Wellington|Whitley|Stirling|Halifax|Lancaster|Hampden", "#3d4240",
     "#5d6040"},
    {"Soviet Union", "Plane", 1930, 1938, "", "#73835a", ""},
    {"Soviet Union", "Plane", 1939, 1941, "", "#5c7245", "#2f3a2b"},
    {"Soviet Union", "Plane", 1942, 1960, "", "#84939b", "#56646d"},
    {"Soviet Union", "Plane", 1945, 1960, "", kMetal, ""},
    {"Japan", "Plane", 1930, 1941, "", kMetal, ""},
    {"Japan", "Plane", 1942, 1960, "", "#4b6443", ""},
    {"Japan", "Plane", 1930, 1960, "Ki-43|Ki-61|Ki-45|Ki-21|Ki-30|Ki-51", "#a9aa90", "#4b6443"},
    {"Italy", "Plane", 1930, 1936, "", kMetal, ""},
    {"Italy", "Plane", 1937, 1942, "", kSand, "#5f6b3f"},
    {"Italy", "Plane", 1943, 1960, "", "#6f7c68", ""},

    {"USA", "Boat", 1942, 1960, "", "#9db0bb", "#3f5a72"},
    {"Great Britain", "Boat", 1940, 1960, "", "#a9b9bd", "#56788a"},
    {"Nazi Germany", "Boat", 1940, 1960, "Bismarck|Tirpitz|1936A|Zeppelin", "#a7b0b3", "#3b4347"},
    {"Japan", "Boat", 1930, 1960, "", "#74838c", ""},
    {"Japan", "Boat", 1944, 1960, "", "#7d9484", "#46604f"},
    {"Soviet Union", "Boat", 1930, 1960, "", "#7b8d9a", ""},
    {"Italy", "Boat", 1940, 1960, "", "#b3bdbf", "#5f727b"},
};

}  // namespace

Coat CoatOf(const Unit& unit, const QColor& paint) {
    // A unit that no row fits keeps the paint handed in and has no blotches.
    Coat coat{paint, {}};
    for (const Period& period : kPeriods) {
        // Country and type must be equal to the row's. The name is looked at only if the row has
        // words, so an empty text leaves the row open to all names.
        if (!(unit.Country == period.country) || !(unit.Type == period.arm) ||
            unit.ProductionYear < period.from || unit.ProductionYear > period.until ||
            (*period.words && !Named(unit, period.words))) {
            continue;
        }
        coat.paint = QColor(period.paint);
        // Assigned even when the row has none, which clears what an earlier row set: a Soviet
        // plane of 1945 gets blotches from the row that starts in 1942, then loses them to the
        // bare metal of the next. An invalid colour is what UnitBrush takes as no camouflage.
        coat.blotches = *period.blotches ? QColor(period.blotches) : QColor();
    }
    // The newer infantry wears smocks.
    if (Named(unit, "infantry 43|Shock")) coat.blotches = QColor("#c2ab72");
    // The smocks depend on the name alone, whatever the country, type or year, and leave the paint
    // untouched. They come after the table, so no row can override them.
    return coat;
}

}  // namespace art
