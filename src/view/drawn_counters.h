// The counters of units, as their looks tell (board/counter_look.h).
#pragma once

#include "view/map_pen.h"

#include <QHash>

class UnitGO;

double CounterWidth();  // on the map, by the player's setting

class DrawnCounters {
  public:
    explicit DrawnCounters(MapPen& pen) : pen_(pen), view_(pen.view()) {}

    void Begin(float presence);  // `presence` is less than 1 while counters step back behind countries' names
    void Draw(const UnitGO& unitGO);
    // On the map: the counter with its strength; and the part of the strength that no name may cover.
    QRectF Space(const UnitGO& unitGO) const;
    QRectF StrengthSpace(const UnitGO& unitGO) const;

  private:
    bool AreSmall() const;
    int StrengthPixels() const;
    void Marks(const UnitGO& unitGO, double width, float alpha);
    void Strength(const UnitGO& unitGO, double width, float alpha);
    void Details(const UnitGO& unitGO, double width, float alpha);

    // counter_plates.cpp
    void Small(const UnitGO& unitGO, float fade);
    void Outline(const UnitGO& unitGO, QRgb colour);
    QRgb PlateColour(const Sprite& background);

    MapPen& pen_;
    const SceneView& view_;
    float presence_ = 1;
    float fades_ = 1;              // steps of a blink
    QHash<QString, QRgb> plates_;  // the middle of each counter's picture
};
