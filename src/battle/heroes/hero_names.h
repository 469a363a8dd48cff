// The persons from whom a unit's hero is drawn: one table for each arm. A country without a list gives none.
#pragma once

#include <QString>
#include <QStringList>

struct AirHeroes {
    static QStringList GetHeroes(const QString& country);
};
struct NavalHeroes {
    static QStringList GetHeroes(const QString& country);
};
struct GroundHeroes {
    static QStringList GetHeroes(const QString& country);
};
