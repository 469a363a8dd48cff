// A scenario's source, content/scenarios/*.scenario. README.md beside the sources tells the format.
#pragma once

#include "base/symbol.h"

#include <QList>
#include <QMap>
#include <QPoint>
#include <QString>
#include <QStringList>

#include <stdexcept>

// A line of the source that can't be followed.
struct SourceError : std::runtime_error {
    SourceError(int line, const QString& reason) : std::runtime_error(reason.toStdString()), line(line) {}
    int line;
};

void Warn(const QString& text);  // of a line that works, but hardly as its author meant it

struct Scenario {
    struct Fact {
        int line;
        QString text;
    };
    struct Nation {
        int line;
        Symbol country, faction;
        int money = 0;
        int share = 10;              // tenths of the usual income from its land
        int fixedIncome = 0;         // each turn, whatever the nation holds
        int headquartersPoints = 0;  // for policies on the first day
        bool isFirst = false;
    };
    struct War {
        int line;
        QStringList one, other;
    };
    struct Holder {
        int line;
        QString country;
        QStringList towns;
    };
    struct Hexes {
        int line;
        QString country;
        QList<QPoint> hexes;
    };
    // Towns to hold after the last turn, or damage to deal until then.
    struct Goal {
        int line;
        Symbol faction;
        QStringList towns;
        int damage = 0;
        QString part;  // only one kind of the towns' works, as "Harbour"
    };
    // Troops that stand around a place, nearest first: "Nazi Germany | Breslau | 4 Heavy infantry, 2
    // Engineers". Without a place they wait in reserve.
    struct Army {
        int line;
        QString country, place;  // a town's name, or column,row
        QList<std::pair<int, QString>> units;
        int health = 100;        // percent; below 100 the units are not dug in either
        bool isAhead = false;    // placed on just that hex, also on the enemy's ground
        bool isAsleep = false;   // the units ask for no orders until an enemy comes
        bool isWaiting = false;  // a computer leaves the units where they are until an enemy comes near
        bool isCore = false;     // the units go on to the campaign's next battle
    };
    struct Texts {
        int line;
        QString country, briefing, victory, defeat;
    };
    struct Campaign {
        int line;
        QString nation, front, year;
        QStringList afterVictory, afterDefeat;  // up to two scenarios each
    };
    // The nation that follows one that capitulates, and in which towns. Without an heir: the towns on which
    // the nation's own survival depends.
    struct Successor {
        int line;
        QString country, heir;
        QStringList towns;
    };
    struct Event {
        int line;
        QString when;
        QStringList actions, conditions;
    };

    QMap<QString, Fact> facts;  // the lines before the first section: map, date, season …
    QList<Nation> nations;      // in turn order
    QList<War> wars;
    QList<Holder> holders;
    QList<Hexes> convoys, entries;
    QList<Goal> goals;
    QList<Army> armies, reserves;
    QList<Texts> texts;
    QList<Campaign> campaigns;
    QList<Event> events;
    QList<Successor> successors;

    static Scenario read(const QString& path);  // throws a SourceError or a FileError

    QString fact(const QString& name, const QString& otherwise = {}) const {
        return facts.contains(name) ? facts[name].text : otherwise;
    }
    int lineOf(const QString& fact) const { return facts.value(fact).line; }

    // These throw a SourceError when the text is anything else.
    static int number(int line, const QString& text);
    // "4 Heavy infantry, 2 Engineers"
    static QList<std::pair<int, QString>> units(int line, const QString& list);
    // Parts between marks, trimmed; an empty text has none.
    static QStringList split(const QString& text, QChar mark);
};
