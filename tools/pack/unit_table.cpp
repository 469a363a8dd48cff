/*
 * Builds the list of units from comma-separated tables, with one object for each unit and country.
 * Classes are read first, because a unit starts as a copy of its class and then lays its own
 * dates, statistics and properties over it. Units gather in one list per country, and these are
 * joined at the end in the order of the countries given. A row that a check refuses throws at
 * once, so a caller gets the whole table or none.
 */
#include "unit_table.h"

#include "base/files.h"
#include "base/numbers.h"
#include "core/persistence/record.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"

#include <QDir>
#include <QHash>
#include <QRegularExpression>

#include <algorithm>
#include <stdexcept>

namespace {

struct Row {
    QString place;  // file and line, for complaints
    QStringList cells;
};

[[noreturn]] void Fail(const QString& place, const QString& reason) {
    throw std::runtime_error((place + ": " + reason).toStdString());
}

// Cells are split at every comma without any quoting, so no cell can hold one. The first line that
// is neither blank nor a comment counts as the heading: it must have the right number of cells
// too, but is dropped.
QList<Row> Rows(const QDir& folder, const QString& name, int cells) {
    QList<Row> rows;
    int number = 0;
    bool head = true;
    for (const QString& line : QString::fromUtf8(Files::Read(folder.filePath(name))).split('\n')) {
        const QString place = name + ':' + QString::number(++number);
        if (line.trimmed().isEmpty() || line.startsWith('#')) continue;
        const QStringList parts = line.split(',');
        if (parts.size() != cells)
            Fail(place, QString("expected %1 cells, found %2").arg(cells).arg(parts.size()));
        if (!std::exchange(head, false)) rows << Row{place, parts};
    }
    return rows;
}

// "HP100 A45 S20": each letter has its member.
void SetStats(Unit& unit, const QString& stats, const QString& place) {
    // Letters and digits must fill the whole word: HP100 gives HP and 100, while HP-5 or a bare HP
    // is refused.
    static const QRegularExpression entry("^([A-Z]+)(\\d+)$");
    for (const QString& word : stats.split(' ', Qt::SkipEmptyParts)) {
        const auto match = entry.match(word);
        if (!match.hasMatch()) Fail(place, "no statistic: " + word);
        const QString what = match.captured(1);
        const int value = match.captured(2).toInt();
        if (what == "HP")
            unit.MaxHP = value;
        else if (what == "A")
            unit.Armour = Saturate<int16_t>(value);
        else if (what == "S")
            unit.SoftDamage = Saturate<int16_t>(value);
        else if (what == "H")
            unit.HardDamage = Saturate<int16_t>(value);
        else if (what == "F")
            unit.AirDamage = Saturate<int16_t>(value);
        else if (what == "M")
            unit.MaxMP = Saturate<uint8_t>(value);
        else if (what == "E")
            unit.MaxAutonomy = Saturate<int16_t>(value);
        else if (what == "B")
            unit.MaxAmmo = Saturate<int16_t>(value);
        else if (what == "V")
            unit.Visibility = Saturate<uint8_t>(value);
        else if (what == "R")
            unit.Range = Saturate<uint8_t>(value);
        else
            Fail(place, "no statistic: " + word);
    }
}

// "IsRecon HasSonar CustomCost=500": members of the record by name.
void SetFlags(Unit& unit, const QString& flags, const QString& place) {
    for (const QString& word : flags.split(' ', Qt::SkipEmptyParts)) {
        const Member* member = Unit::record().find(word.section('=', 0, 0));
        const bool flag = member && member->type->kind == ValueType::Kind::Bool;
        // A Bool stands by its name alone and any other member needs a value, so a flag with
        // "=True" fails just as a number without "=" does. A unit can therefore add a flag to
        // those of its class but not take one away.
        if (!member || flag == word.contains('=') ||
            !member->setText(&unit, flag ? "True" : word.section('=', 1))) {
            Fail(place, "no such property: " + word);
        }
    }
}

// Takes a start such as 1941-6 and a bare last year. Text that is no number turns into 0, as does
// a missing month, and so falls to the checks below.
void SetDates(Unit& unit, const QString& from, const QString& until, const QString& place) {
    unit.ProductionYear = from.section('-', 0, 0).toShort();
    unit.ProductionMonth = uint8_t(from.section('-', 1).toUInt());
    unit.EndUseYear = until.toShort();
    if (unit.ProductionYear < 1900 || unit.ProductionMonth < 1 || unit.ProductionMonth > 12 ||
        unit.EndUseYear < unit.ProductionYear) {
        Fail(place, "no sound dates of service: " + from + " to " + until);
    }
}

}  // namespace

std::vector<std::shared_ptr<Unit>> ReadUnitTable(const QString& folder, const QStringList& countries) {
    const QDir place(folder);
    QHash<QString, Unit> kinds;
    for (const Row& row : Rows(place, "classes.csv", 7)) {
        Unit kind;
        kind.Type = row.cells[1];
        kind.FilterType = row.cells[2];
        SetStats(kind, row.cells[3], row.place);
        SetFlags(kind, row.cells[4], row.place);
        kind.MovementSound = row.cells[5];
        kind.AttackSound = row.cells[6].trimmed();
        kinds.insert(row.cells[0], kind);
    }
    QHash<QString, std::vector<std::shared_ptr<Unit>>> armies;
    const auto add = [&](const Row& row, const QStringList& cells, const QStringList& nations) {
        const auto kind = kinds.constFind(cells[1]);
        if (kind == kinds.constEnd()) Fail(row.place, "no class " + cells[1]);
        for (const QString& nation : nations) {
            if (!countries.contains(nation)) Fail(row.place, "no country " + nation);
            // A copy for each nation, so that one country's unit can change without touching
            // another's or the class.
            auto unit = std::make_shared<Unit>(*kind);
            unit->Name = cells[0];
            unit->Country = nation;
            SetDates(*unit, cells[2], cells[3], row.place);
            SetStats(*unit, cells[4], row.place);
            SetFlags(*unit, cells[5].trimmed(), row.place);
            unit->SetDefaultAuthorizedRotation();
            Utils::PatchUnit(*unit);
            auto& army = armies[nation];
            // Armies hold the units of all files read so far, so a country's own file cannot
            // define a common unit again. A nation written twice in one row fails here too.
            const bool twice = std::any_of(army.begin(), army.end(),
                                           [&](const auto& other) { return other->Name == unit->Name; });
            if (twice) Fail(row.place, nation + " has " + cells[0] + " already");
            army.push_back(unit);
        }
    };
    for (const Row& row : Rows(place, "common.csv", 6)) add(row, row.cells, countries);
    for (const Row& row : Rows(place, "nations.csv", 7)) {
        QStringList cells = row.cells;
        // Taking the nations out leaves the same six cells as in the other files, so A|B in the
        // second cell makes two units from one row.
        const QStringList nations = cells.takeAt(1).split('|');
        add(row, cells, nations);
    }
    for (const QString& country : countries) {
        // A country without a file of its own has just the units from the two shared files.
        if (!place.exists(country + ".csv")) continue;
        for (const Row& row : Rows(place, country + ".csv", 6)) add(row, row.cells, {country});
    }
    std::vector<std::shared_ptr<Unit>> table;
    for (const QString& country : countries)
        table.insert(table.end(), armies[country].begin(), armies[country].end());
    return table;
}
