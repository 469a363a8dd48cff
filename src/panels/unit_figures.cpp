/*
 * Fills a panel's rows with a unit's figures, optionally beside those of a second unit, and picks
 * a picture for a family of units. One table drives the rows: each entry says how to read its
 * figure, whether less is better and which rule it depends on. Rows are made once and then
 * refilled in the table's order, so both passes have to skip the same entries.
 */
#include "panels/unit_figures.h"

#include "battle/sprites.h"
#include "core/persistence/game_data.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "i18n/localization_manager.h"
#include "units/unit.h"

namespace {

struct Figure {
    const char *icon, *name;
    int (*of)(const Unit& unit);
    bool isExpense = false;                      // the less the better
    // A pointer to a member of the settings, read anew at each check; null means that the figure
    // is always shown.
    Rule<bool> PlayerSettings::*rule = nullptr;  // without which it doesn't matter
};

// Working it out changes the price that the unit is offered at.
int UpkeepOf(const Unit& unit) {
    // The clone takes that change, so the unit passed in keeps its price.
    return unit.Clone(false)->GetUpkeepCost(false);
}

constexpr Figure kFigures[] = {
    {"heal", "txt-health points", [](const Unit& unit) { return int(unit.MaxHP); }},
    {"shield", "txt-armour", [](const Unit& unit) { return int(unit.Armour); }},
    {"soft", "txt-soft attack", [](const Unit& unit) { return int(unit.SoftDamage); }},
    {"tank", "txt-hard attack", [](const Unit& unit) { return int(unit.HardDamage); }},
    {"plane", "txt-air attack", [](const Unit& unit) { return int(unit.AirDamage); }},
    {"range", "txt-attack range", [](const Unit& unit) { return int(unit.Range); }},
    {"eye", "txt-visibility", [](const Unit& unit) { return int(unit.Visibility); }},
    {"move", "txt-movement points", [](const Unit& unit) { return int(unit.MaxMP); }},
    {"fuel", "txt-fuel", [](const Unit& unit) { return int(unit.MaxAutonomy); }},
    {"ammo", "txt-ammunitions", [](const Unit& unit) { return int(unit.MaxAmmo); }},
    {"hourglass", "txt-production time", [](const Unit& unit) { return int(unit.GetProductionTime()); }, true,
     &PlayerSettings::ProductionTakesTime},
    {"coin", "tggl-upkeep", UpkeepOf, true, &PlayerSettings::Upkeep},
};

bool IsShown(const Figure& figure) {
    return !figure.rule || PlayerSettings::Instance().*figure.rule;
}

}  // namespace

void ShowFigures(Rows<UnitFigure>& rows, const Unit& unit, const Unit* into) {
    // Later calls reuse the rows, so the rules that hide figures must be the same as when the rows
    // were made.
    if (rows.IsEmpty()) {
        for (const Figure& figure : kFigures) {
            if (!IsShown(figure)) continue;
            rows.Add([&](UnitFigure& row) {
                row.icon = figure.icon;
                row.name = LocalizationManager::Translate(figure.name);
            });
        }
    }
    // Walks the table in step with the rows, passing over hidden figures; with one row for each
    // shown figure it can't run past the end.
    const Figure* next = std::begin(kFigures);
    for (UnitFigure& row : rows) {
        while (!IsShown(*next)) ++next;
        const Figure& figure = *next++;
        const int now = figure.of(unit);
        // Without a second unit both values are equal, so the change is 0 and the second value is
        // hidden.
        const int then = into ? figure.of(*into) : now;
        row.value = QString::number(now);
        row.into = QString::number(then);
        row.into.SetVisible(into);
        // Positive means better: production time from 4 to 3 gives 1, armour from 5 to 3 gives -2.
        row.change = (figure.isExpense ? now - then : then - now);
        Q_EMIT row.changed();
    }
}

QString GetFamilyPicture(Symbol family, Symbol country) {
    const int year = GameData::Instance().map->Date.year();
    const auto& units = Session::now().listOfAllUnits;  // the cheapest first
    // Searching from the back finds the dearest unit that fits. Both years are inclusive, so a
    // unit still counts in its last year of use; if none fits, the family's own icon is used.
    const auto found = std::find_if(units.rbegin(), units.rend(), [&](const auto& unit) {
        return unit->FilterType == family && unit->Country == country && unit->ProductionYear <= year &&
               unit->EndUseYear >= year && !unit->IsCommander && !unit->IsPrototype && !unit->IsArmouredTrain;
    });
    return found == units.rend() ? "Filter types/" + family.text()
                                 : Assets::PathOf(Utils::GetUnitSprite(**found));
}
