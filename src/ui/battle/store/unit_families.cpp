/*
 * Builds the row of unit families and keeps its pictures and its chosen mark up to date. Offer
 * creates the rows and ties each button to the caller's function; Show then fills in those rows,
 * so it has nothing to mark until Offer has run.
 */
#include "ui/battle/store/unit_families.h"

#include "board/sprites.h"
#include "core/persistence/game_data.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/database.h"
#include "core/world/map.h"
#include "i18n/translate.h"

// A picture of the dearest unit of the family that the country makes now. Guns on tracks are left out: they
// would look like one more family of tanks.
static QString PictureOfFamily(Symbol family, Symbol country) {
    const int year = GameData::Instance().map->Date.year();
    const auto& units = UnitClasses::now().listOfAllUnits;  // the cheapest first
    // Searching from the back makes the first match the dearest. Both years count as inside: in
    // 1941, a unit made from 1941 to 1943 fits, one from 1942 doesn't.
    const auto found = std::find_if(units.rbegin(), units.rend(), [&](const auto& unit) {
        return unit->FilterType == family && unit->Country == country && unit->ProductionYear <= year &&
               unit->EndUseYear >= year && !unit->IsCommander && !unit->IsPrototype &&
               !unit->IsArmouredTrain && (family == UnitFilters::Tank || unit->Type != UnitTypes::Tank);
    });
    // With no match, the family's general picture is used.
    return found == units.rend() ? "Filter types/" + family.text()
                                 : Assets::PathOf(Utils::GetUnitSprite(**found));
}

// Adds rows without removing earlier ones, so call it once.
void UnitFamilies::Offer(std::function<void(Symbol filter)> choose) {
    for (const Symbol filter : Database::unitFilters) {
        if (filter == "None") continue;
        rows.Add([&](UnitFamily& family) {
            family.filter = filter;
            family.button.onClick = [choose, filter] { choose(filter); };
        });
    }
}

void UnitFamilies::Show(Symbol chosen, Symbol country) {
    chosenName = Translate(chosen.text());
    for (UnitFamily& family : rows) {
        family.button.SetTooltip(Translate(family.filter.text()));
        family.image.SetPath(PictureOfFamily(family.filter, country));
        family.isChosen = family.filter == chosen;
        Q_EMIT family.changed();
    }
}
