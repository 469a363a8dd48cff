// The tables in which players exchange content: units, terrain, heroes and countries.
#pragma once

#include "base/symbol.h"
#include "core/csv/csv_table.h"

#include <optional>

struct Hero;
struct Tile;
struct Unit;

enum class CSVTableKind : int32_t { Countries = 0, Tiles = 1, Units = 2, Heroes = 3 };

struct CSVTables {
    static constexpr const char* COUNTRIES_FILENAME = "Countries.csv";
    static constexpr const char* TILES_FILENAME = "Tiles.csv";
    static constexpr const char* UNITS_FILENAME = "Units.csv";
    static constexpr const char* HEROES_FILENAME = "Heroes.csv";
    static constexpr const char* COUNTRY_COLUMN = "Country";

    static const CSVTable<Unit>& Units();
    static const CSVTable<Tile>& Tiles();
    static const CSVTable<Hero>& Heroes();

    // Which table a text holds, by its first row; nothing, with the reason in English, when that isn't clear.
    static std::optional<CSVTableKind> DetectKind(const QString& text, QString& error);

    // Countries are a single column.
    static QString ExportCountries(std::vector<Symbol> countries);
    static std::vector<Symbol> ParseCountries(const QString& text, const QString& sourceName,
                                              QStringList& errors);

    // Writes the text to the folder MODS and tells the player where it lies.
    static void ExportToModsFolder(const QString& fileName, const QString& content);
};
