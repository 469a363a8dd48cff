// Words, numbers and signs that rise from the map and vanish. Nobody needs them to play on: without a screen
// there are none.
#pragma once

#include "host/assets.h"
#include "host/living.h"

#include <QColor>
#include <QPointF>
#include <QString>
#include <QVector2D>

struct FloatingText : Living {
    enum class Looks { Damage, Ammo, Fuel, XP, Word, Sign };
    Looks looks = Looks::Damage;
    QString text;
    Sprite sprite;  // of a sign
    QVector2D position;
    QColor color;
    float scale = 1;
    float alpha = 1;
    float degrees = 0;
};

// Rises by itself and is gone after its time. Shown whatever lies in the fog: the caller asks first.
void ShowFloatingText(FloatingText::Looks looks, const QString& text, QPointF position, QColor color = {});
// A word over a hex, such as "Retreat!", that grows out of nothing.
void ShowWord(const QString& text, QPointF position, QColor color = {});
// A picture that the caller moves; it goes after so many seconds. None without a screen.
FloatingText* ShowSign(const Sprite& sprite, QPointF position, float seconds);
