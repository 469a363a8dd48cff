// A unit in the battle scene: its counter, its place and the state of its moves and fights.
#pragma once

#include "host/assets.h"
#include "host/pointer.h"

#include <QColor>
#include <QVector2D>

#include <cstdint>

struct Unit;
class TileGO;

class UnitGO : public PointerTarget {
  public:
    void SetSprite();      // builds the counter anew
    void UpdateCounter();  // gives it its normal colours
    // Two units share a hex, one in the air: only one of them is shown.
    bool IsCounterShown() const;

    // Where it stands counts in its attack
    float ApplyCommandersBonuses() const;  // of the best commander in reach: 0.1 is a tenth more
    float ApplyCombinedArmsBonus(const TileGO& tileOfUnitBeingAttacked) const;
    float ApplyReconAttackBonus(const TileGO& targetTileGO) const;
    int32_t CalculateEncirclement() const;                       // enemies around it
    static bool IsInCombatIncapableTransport(const Unit& unit);  // at sea, or on a train without guns

    Unit* unit = nullptr;
    TileGO* tileGO = nullptr;
    UnitGO* targetedUnitGO = nullptr;  // whom it is attacking; every caller of an attack sets it first
    bool canUndo = false;              // its last move may still be taken back

    QVector2D position;  // on the map; its hex's, unless it is on the way
    Sprite background, sprite, heroBadge, politicalBadge;
    QColor color = Qt::white;  // of background and sprite
};
