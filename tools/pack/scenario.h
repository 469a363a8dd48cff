// A scenario's source, content/scenarios/*.scenario, and the game made from it with its base map.
#pragma once

#include "base/date.h"
#include "base/symbol.h"
#include "tile_table.h"

#include <QList>
#include <QMap>
#include <QPoint>
#include <QString>

#include <memory>
#include <vector>

struct BaseMap;
struct GameData;
struct Unit;

struct Scenario {
    struct Nation {
        Symbol country, faction;
        int money = 0;
        bool first = false;
    };
    // Troops that stand around a place, nearest first: "Nazi Germany | Breslau | 4 Heavy infantry, 2
    // Engineers".
    struct Army {
        int line;
        QString country, place;  // a town's name, or column,row
        QList<std::pair<int, QString>> units;
    };
    QMap<QString, QString> facts;  // the lines before the first section: map, date, season …
    QList<Nation> nations;         // in turn order
    QList<std::pair<QStringList, QStringList>> wars;
    // Towns that somebody else holds than the base map's grid of owners, coarse at its borders, says.
    QMap<QString, QString> holders;
    QList<std::pair<QString, QPoint>> convoys;  // whose sea trade passes where
    // Towns that a faction must hold when the last turn is over. Without any, the turns set no end.
    QList<std::pair<QString, Symbol>> goals;
    QList<Army> armies;

    static Scenario read(const QString& path);  // throws std::runtime_error with line and reason
    QString fact(const QString& name, const QString& otherwise = {}) const {
        return facts.value(name, otherwise);
    }
};

// Throws std::runtime_error when the two don't fit together.
std::unique_ptr<GameData> MakeGame(const Scenario& scenario, const BaseMap& base, const TileTable& table,
                                   const std::vector<std::shared_ptr<Unit>>& classes);
