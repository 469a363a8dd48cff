/*
 * Reads the terrain catalogue into a flat table and finds single records in it by name and season.
 * A row is spread over the names that its first cell stands for, then over its seasons, and each
 * pair gets its own record with the row's values.
 */
#include "tile_table.h"

#include "base/files.h"
#include "core/world/tile.h"

#include <QRegularExpression>

#include <stdexcept>

namespace {

// "River2..15Bridge" stands for River2Bridge to River15Bridge.
QStringList Expand(const QString& name) {
    // The first group takes as little as it can, so "River12..15" splits into River and 12; a
    // greedy one would take River1 and leave 2.
    static const QRegularExpression range("^(.*?)(\\d+)\\.\\.(\\d+)(.*)$");
    const auto match = range.match(name);
    if (!match.hasMatch()) return {name};
    QStringList names;
    // Both ends count: 2..15 gives 14 names.
    for (int n = match.captured(2).toInt(); n <= match.captured(3).toInt(); ++n) {
        names << match.captured(1) + QString::number(n) + match.captured(4);
    }
    return names;
}

}  // namespace

TileTable ReadTileTable(const QString& path) {
    TileTable table;
    const QStringList lines = QString::fromUtf8(Files::Read(path)).split('\n', Qt::SkipEmptyParts);
    for (qsizetype i = 1; i < lines.size(); ++i) {
        const QStringList cells = lines[i].trimmed().split(',');
        // This split keeps empty cells, so a row needs all its eleven commas. The check also
        // guards the indexing below.
        if (cells.size() != 12)
            throw std::runtime_error(QString("tiles.csv:%1: expected 12 cells").arg(i + 1).toStdString());
        for (const QString& name : Expand(cells[0])) {
            for (const QString& season : cells[1].split(' ')) {
                auto tile = std::make_shared<Tile>();
                tile->Name = name;
                tile->Season = season;
                tile->Type = cells[2];
                tile->FilterType = cells[3];
                // The casts cut without a word: this cost must stay within 0 to 255, and the
                // 16-bit values within -32768 to 32767.
                tile->MPCost = uint8_t(cells[4].toUInt());
                tile->DamageModificator = int16_t(cells[5].toInt());
                tile->MoneyReward = int16_t(cells[6].toInt());
                tile->MoneyProductionPerTurn = int16_t(cells[7].toInt());
                tile->OccupiedMoneyProductionPerTurn = int16_t(cells[8].toInt());
                tile->Manpower = cells[9].toInt();
                tile->OccupiedManpower = cells[10].toInt();
                const QStringList flags = cells[11].split(' ', Qt::SkipEmptyParts);
                tile->Bridge = flags.contains("Bridge");
                tile->Railroad = flags.contains("Railroad");
                tile->Capturable = flags.contains("Capturable");
                tile->IsReinforcementTile = flags.contains("Reinforcement");
                tile->IsOfficial = true;
                table.push_back(tile);
            }
        }
    }
    return table;
}

// Searches from the start, and the first match wins. Null means no record for that name and
// season. The table shares ownership of the record, so a caller who keeps the pointer must keep
// the table too.
const Tile* FindTile(const TileTable& table, const QString& name, const QString& season) {
    const Symbol wantedName(name), wantedSeason(season);
    for (const auto& tile : table) {
        if (tile->Name == wantedName && tile->Season == wantedSeason) return tile.get();
    }
    return nullptr;
}
