/*
 * Defines the tables for units, tiles and heroes, handles the plain list of countries, and writes
 * exports into the mods folder. The columns of a table come from the roles of its record's
 * members, so a member joins a table through its record description. DetectKind scores a header
 * against the four kinds before a caller picks a parser. An export first moves an edited table out
 * of the way, then writes the new one, and last a digest by which the next export can tell whether
 * the table was edited.
 */
#include "core/csv/csv_tables.h"

#include "base/files.h"
#include "base/hash.h"
#include "base/ordered.h"
#include "core/csv/csv_reader.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/tile.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

#include <QDir>
#include <QFileInfo>

#include <map>

static QStringList ColumnsOf(const RecordType& type) {
    std::map<uint8_t, const char*> byPlace;
    for (const Member& member : type.members()) {
        // A column number of 0 means that the member isn't in the table. The map sorts by number,
        // and of two members with the same number the first stays.
        if (member.roles.column) byPlace.emplace(member.roles.column, member.name);
    }
    QStringList names;
    for (const auto& [place, name] : byPlace) names << name;
    return names;
}

const CSVTable<Unit>& CSVTables::Units() {
    // Built on first use and kept until the program ends, as patches hold a pointer to their
    // table.
    static const CSVTable<Unit> table(
        UNITS_FILENAME, {"Country", "Name"}, ColumnsOf(Unit::record()),
        [](Unit& unit) { unit.BaseType = unit.Type; },
        [](Unit& unit) {
            // CreateItem runs this after the row's values are written, so the maxima are already
            // those of the row. Rows applied to existing units don't refill them.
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
    // The order must match CSVTableKind, since the index of the winner is cast to it. Countries
    // scores at most 1, so a table whose keys are all present can outdo it.
    const std::pair<const char*, int32_t> scores[] = {{"Countries", CountryColumn(headers) >= 0},
                                                      {"Tiles", Tiles().CountMatchingColumns(headers)},
                                                      {"Units", Units().CountMatchingColumns(headers)},
                                                      {"Heroes", Heroes().CountMatchingColumns(headers)}};
    // Starting at 1 keeps kinds with a score of 0 from winning. Country alone gives Countries;
    // Country and Name give Units and Heroes 2 each, a tie that is reported as an error.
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
    // An open quote can garble the header, so it is named as the cause before the more general
    // messages. It is looked for only when detection has failed, so one further down doesn't
    // hinder a clear result.
    if (CSVReader::UntilOpenQuote(text, error); !error.isEmpty()) return std::nullopt;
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
    QString openQuote;
    const QString readable = CSVReader::UntilOpenQuote(text, openQuote);
    if (!openQuote.isEmpty()) errors << sourceName + ": " + openQuote;
    const auto records = CSVReader::ReadRecords(readable, CSVReader::DetectDelimiter(readable));
    if (records.size() < 2) return {};
    const qsizetype column = CountryColumn(records.front());
    if (column < 0) {
        errors << sourceName + ": " + COUNTRY_COLUMN + " column is required";
        return {};
    }
    OrderedSet<Symbol> countries;
    for (size_t i = 1; i < records.size(); ++i) {
        // Short rows give an empty text and are skipped like blank ones; the set drops repeated
        // countries.
        const QString country = records[i].value(column).trimmed();
        if (!country.isEmpty()) countries.insert(country);
    }
    return {countries.begin(), countries.end()};
}

namespace {

// A table that isn't as the game last wrote it holds an author's work. Returns the name under which it is
// kept.
QString KeepEdited(const QFileInfo& table, const QString& digest) {
    if (!table.exists()) return {};
    // Without a digest the empty array equals no hash, so a table of unknown origin counts as
    // edited and is kept.
    const QByteArray written = QFileInfo::exists(digest) ? Files::Read(digest) : QByteArray();
    if (Sha256(Files::Read(table.filePath())) == written) return {};
    // Takes the first free number: Units.csv becomes "Units (2).csv", or "Units (3).csv" if that
    // exists.
    for (int number = 2;; ++number) {
        const QString name = QString("%1 (%2).csv").arg(table.completeBaseName()).arg(number);
        const QString path = table.path() + '/' + name;
        if (QFileInfo::exists(path)) continue;
        // A failed move must stop the export, or the write that follows would replace the author's
        // work.
        if (QFile file(table.filePath()); !file.rename(path)) throw FileError(file.errorString(), path);
        return name;
    }
}

}  // namespace

void CSVTables::ExportToModsFolder(const QString& fileName, const QString& content) {
    const QString place = "MODS/" + fileName;
    const QFileInfo table(Files::DataFolder() + '/' + place);
    const QString digest = table.path() + "/." + fileName + ".exported";
    // Must come before the writes, while the old table and its digest are still in place.
    const QString kept = KeepEdited(table, digest);
    // The UTF-8 byte order mark tells spreadsheets the encoding; CSVReader::TextOf recognises it
    // too.
    const QByteArray bytes = "\xEF\xBB\xBF" + content.toUtf8();
    Files::Write(table.filePath(), bytes);
    // The hash covers the mark as well, since KeepEdited hashes the whole file. It is written
    // last: if this write fails, the new table doesn't match the old digest and the next export
    // keeps it as edited.
    Files::Write(digest, Sha256(bytes));
    const QString told = QDir::toNativeSeparators(place);
    if (kept.isEmpty()) return Dialogs::ShowMessage(told, 2);
    const QString after = Translate("info-table kept").replace("{0}", kept);
    Dialogs::ShowMessage(told + '\n' + after, Dialogs::kUntilRead);
}
