// Words and numbers that rise from the map and vanish.
#pragma once

#include "host/living.h"

#include <QColor>
#include <QPointF>
#include <QString>

struct FloatingText : Living {
    enum class Looks { Damage, Ammo, Fuel, XP, Word };
    Looks looks = Looks::Damage;
    QString text;
    QPointF position;
    QColor color = Qt::white;
    float scale = 1;
    float alpha = 1;
};
// Rises by itself and is gone after its time. Shown whatever lies in the fog: the caller asks first.
void ShowFloatingText(FloatingText::Looks looks, const QString& text, QPointF position, QColor color = {});
