// What a unit's counter shows. It is worked out when it is drawn, if anything has changed since.
#pragma once

#include "host/assets.h"

#include <QColor>
#include <QString>

#include <cstdint>
#include <vector>

class UnitGO;

inline constexpr QColor kRunOut{226, 48, 40};  // fuel or ammunition

struct CounterLook {
    // The counter itself
    Sprite background, sprite;
    double degrees = 0;  // of the unit's picture; drawn facing west
    bool isMirrored = false;
    QColor tint = Qt::white;
    bool isHidden = false;  // in the fog, or a mine that nobody has found

    // Badges
    Sprite heroBadge, politicalBadge, rank, coreOutline, secondUnit;
    std::vector<Sprite> options;  // such as horses, bombs, skis

    // Numbers; empty ones are hidden
    QString HP, range, movement, softAttack, hardAttack, airAttack, number, shipName;
    bool isCore = false;

    // Beside the counter, for the player who commands the unit
    bool hasActions = false;
    bool canMove = false, canAttack = false, isAsleep = false;
    QColor morale, fuel, ammo;  // invalid ones are hidden
};
CounterLook LookOf(const UnitGO& unitGO);
