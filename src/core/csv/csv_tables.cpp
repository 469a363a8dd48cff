#include "core/csv/csv_tables.h"

#include "base/files.h"
#include "base/ordered.h"
#include "core/csv/csv_reader.h"
#include "core/world/tile.h"
#include "heroes/hero.h"
#include "ports/dialogs.h"
#include "units/unit.h"

#include <QDir>

#include <map>

static QStringList ColumnsOf(const RecordType& type) {
    std::map<uint8_t, const char*> byPlace;
    for (const Member& member : type.members()) {
        if (member.roles.column) byPlace.emplace(member.roles.column, member.name);
    }
    QStringList names;
    for (const auto& [place, name] : byPlace) names << name;
    return names;
}

const CSVTable<Unit>& CSVTables::Units() {
    static const CSVTable<Unit> table(
        UNITS_FILENAME, {"Country", "Name"}, ColumnsOf(Unit::record()),
        [](Unit& unit) { unit.BaseType = unit.Type; },
        [](Unit& unit) {
            unit.CurrHP = unit.MaxHP;
            unit.CurrAmmo = unit.MaxAmmo;
            unit.CurrAutonomy = unit.MaxAutonomy;
            unit.CurrMP = unit.MaxMP;
        });
    return table;
}

const CSVTable<Tile>& CSVTables::Tiles() {
    static const CSVTable<Tile> table(TILES_FILENAME, {"Season", "Name"}, ColumnsOf(Tile::record()), {},
                                      [](Tile& tile) { tile.IsOfficial = false; });
    return table;
}

const CSVTable<Hero>& CSVTables::Heroes() {
    static const CSVTable<Hero> table(HEROES_FILENAME, {"Country", "Name"}, ColumnsOf(Hero::record()));
    return table;
}

namespace {

qsizetype CountryColumn(const QStringList& headers) {
    const auto found = std::find_if(headers.begin(), headers.end(), [](const QString& header) {
        return header.trimmed().compare(CSVTables::COUNTRY_COLUMN, Qt::CaseInsensitive) == 0;
    });
    return found == headers.end() ? -1 : found - headers.begin();
}

}  // namespace

std::optional<CSVTableKind> CSVTables::DetectKind(const QString& text, QString& error) {
    error.clear();
    const auto records = CSVReader::ReadRecords(text, CSVReader::DetectDelimiter(text));
    const QStringList headers = records.empty() ? QStringList() : records.front();
    const std::pair<const char*, int32_t> scores[] = {{"Countries", CountryColumn(headers) >= 0},
                                                      {"Tiles", Tiles().CountMatchingColumns(headers)},
                                                      {"Units", Units().CountMatchingColumns(headers)},
                                                      {"Heroes", Heroes().CountMatchingColumns(headers)}};
    int32_t best = 1;
    for (const auto& [name, score] : scores) best = std::max(best, score);
    QStringList names;
    int32_t kind = 0;
    for (int32_t i = 0; i < 4; ++i) {
        if (scores[i].second != best) continue;
        names << scores[i].first;
        kind = i;
    }
    if (names.size() == 1) return CSVTableKind(kind);
    error = names.isEmpty()
                ? QStringLiteral(
                      "can't tell what this file contains, its first row must hold the column names "
                      "(Country for countries, Season + Name for tiles, Country + Name for units and "
                      "heroes)")
                : "can't tell whether this file contains " + names.join(" or ") +
                      ", add at least one column specific to the kind of data (e.g. MaxHP for units)";
    return std::nullopt;
}

QString CSVTables::ExportCountries(std::vector<Symbol> countries) {
    std::stable_sort(countries.begin(), countries.end(),
                     [](Symbol a, Symbol b) { return a.text() < b.text(); });
    QString text = QString(COUNTRY_COLUMN) + '\n';
    for (const Symbol country : countries) {
        text += CSVReader::Escape(country, CSVReader::DEFAULT_DELIMITER) + '\n';
    }
    return text;
}

std::vector<Symbol> CSVTables::ParseCountries(const QString& text, const QString& sourceName,
                                              QStringList& errors) {
    errors.clear();
    const auto records = CSVReader::ReadRecords(text, CSVReader::DetectDelimiter(text));
    if (records.size() < 2) return {};
    const qsizetype column = CountryColumn(records.front());
    if (column < 0) {
        errors << sourceName + ": " + COUNTRY_COLUMN + " column is required";
        return {};
    }
    OrderedSet<Symbol> countries;
    for (size_t i = 1; i < records.size(); ++i) {
        const QString country = records[i].value(column).trimmed();
        if (!country.isEmpty()) countries.insert(country);
    }
    return {countries.begin(), countries.end()};
}

void CSVTables::ExportToModsFolder(const QString& fileName, const QString& content) {
    const QString place = "MODS/" + fileName;
    Files::Write(Files::DataFolder() + '/' + place, "\xEF\xBB\xBF" + content.toUtf8());
    Dialogs::ShowMessage(QDir::toNativeSeparators(place), 2);
}
