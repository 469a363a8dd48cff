/*
 * Turns the figures of a unit into table rows, alone or beside a second unit. One constant table
 * says for each figure how it is read, whether less is better and which rule must be on;
 * ShowFigures picks the entries that apply now and writes them into the rows in table order.
 * FigureColumns names the two units above them.
 */
#include "ui/battle/units/unit_figures.h"

#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_expenses.h"
#include "i18n/translate.h"

namespace {

struct Figure {
    const char *icon, *name;
    int (*of)(const Unit& unit);
    bool isExpense = false;       // a lower figure is better
    bool Rules::*rule = nullptr;  // the figure is only shown while this rule is on
};

// The table holds plain functions of one unit, so this wrapper supplies the second argument of
// ReadUpkeep.
int UpkeepOf(const Unit& unit) {
    return ReadUpkeep(unit, false);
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
     &Rules::productionTakesTime},
    {"coin", "tggl-upkeep", UpkeepOf, true, &Rules::upkeep},
};

// By the rules in force.
std::vector<const Figure*> GetShownFigures() {
    std::vector<const Figure*> shown;
    for (const Figure& figure : kFigures) {
        // The rule is a pointer to a member, read from the rules in force at each call; an entry
        // without one is shown under all rules.
        if (!figure.rule || Rules::now().*figure.rule) shown.push_back(&figure);
    }
    return shown;
}

}  // namespace

void ShowFigures(Rows<UnitFigure>& rows, const Unit& unit, const Unit* into) {
    const std::vector<const Figure*> shown = GetShownFigures();
    // Rows are rebuilt only when their number changes. With the same number they can be reused
    // even for other figures, because the loop below overwrites each field.
    if (rows.size() != int(shown.size())) {
        rows.Clear();
        for (size_t place = 0; place < shown.size(); ++place) rows.Add();
    }
    for (int place = 0; place < rows.size(); ++place) {
        const Figure& figure = *shown[size_t(place)];
        UnitFigure& row = rows[place];
        const int now = figure.of(unit);
        const int then = into ? figure.of(*into) : now;
        row.icon = figure.icon;
        row.name = Translate(figure.name);
        row.value = QString::number(now);
        row.into = QString::number(then);
        row.into.SetVisible(into);
        // The sign follows what is better, not what is larger: armour from 4 to 6 gives 2, while
        // upkeep from 10 to 14 gives -4. Without a second unit both figures are equal and the
        // change is 0.
        row.change = (figure.isExpense ? now - then : then - now);
        Q_EMIT row.changed();
    }
}

void FigureColumns::Show(const Unit& one, const Unit* other) {
    const auto nameOf = [](const Unit& named) {
        return Markup::Escape(Unit::TryTranslateUnitName(named.Name));
    };
    unit = nameOf(one);
    into = other ? nameOf(*other) : QString();
    // Without a second unit both headings disappear, the first one too.
    for (Label* name : {&unit, &into}) name->SetVisible(other);
}
