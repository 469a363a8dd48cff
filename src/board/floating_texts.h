// Words, numbers and signs that rise from the map and vanish. They are for the eye only: without a screen
// there are none.
#pragma once

#include "host/assets.h"
#include "host/living.h"

#include <QColor>
#include <QPointF>
#include <QRectF>
#include <QString>
#include <QVector2D>

struct FloatingText : Living {
    enum class Looks { Damage, Ammo, Fuel, XP, Word, Sign };
    Looks looks = Looks::Damage;
    QString text;
    Sprite sprite;  // of a sign
    QVector2D position;
    float high = 0;  // height of its line on the map
    QRectF passes;   // all that it covers while it rises
    QColor color;
    float scale = 1;
    float alpha = 1;
    float degrees = 0;
};

// The height of the line now: the view may have come nearer since the text appeared.
float HighNow(const FloatingText& text);
// At a unit's place; supplies and experience stand beside it in small letters. The text rises by itself and
// is gone after its time. It shows in the fog too: the caller asks first.
void ShowFloatingText(FloatingText::Looks looks, const QString& text, QPointF position, QColor color = {});
// A word over a hex, such as "Retreat!", that grows out of nothing.
void ShowWord(const QString& text, QPointF position, QColor color = {});
// A picture that the caller moves; it goes after so many seconds. Null without a screen.
FloatingText* ShowSign(const Sprite& sprite, QPointF position, float seconds);
