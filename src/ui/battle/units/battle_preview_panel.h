// What the attack under the pointer would bring to both sides, and why.
#pragma once

#include "battle/combat/battle_preview.h"
#include "host/clock.h"
#include "host/component.h"
#include "host/controls/controls.h"

struct Unit;
class UnitGO;

class BreakdownLine : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Label, value)
};

class BattleSide : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, unitName)
    CONTROL(Label, damage)  // the damage that the unit would take
    CONTROL(Label, health)
    CONTROL(Control, deathblow)
    CONTROL_ROWS(BreakdownLine, breakdown)  // of that damage
    Q_PROPERTY(float healthLeft MEMBER healthLeft_ NOTIFY shown)
    Q_PROPERTY(float healthNow MEMBER healthNow_ NOTIFY shown)

  public:
    using QObject::QObject;
    void Show(const Unit& unit, int32_t losses, const std::vector<BreakdownRow>& reasons);

  Q_SIGNALS:
    void shown();

  private:
    void ShowBreakdown(const std::vector<BreakdownRow>& rows);

    std::vector<BreakdownRow> shownRows_;
    float healthLeft_ = 0, healthNow_ = 0;  // 0 to 1
};

class BattlePreviewPanel : public Component {
    Q_OBJECT
    Q_PROPERTY(BattleSide* attacker READ attacker CONSTANT)
    Q_PROPERTY(BattleSide* target READ target CONSTANT)
    CONTROL(Label, note)  // what the unit must do first, or why there can be no fight
    CONTROL(Label, hint)  // tells how to see where the figures come from
    Q_PROPERTY(bool isPossible MEMBER isPossible_ NOTIFY refreshed)
    // The two counters, in shares of the window.
    Q_PROPERTY(QRectF attackerPlace MEMBER attackerPlace_ NOTIFY refreshed)
    Q_PROPERTY(QRectF targetPlace MEMBER targetPlace_ NOTIFY refreshed)
    Q_PROPERTY(bool isExplained MEMBER isExplained_ NOTIFY refreshed)

  public:
    // How many counters a panel would hide there.
    Q_INVOKABLE int CountUnitsUnder(QRectF shareOfWindow) const;

    BattleSide* attacker() { return &attacker_; }
    BattleSide* target() { return &target_; }

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ShowPotentialDamage(UnitGO& pointed);
    void LookAround();
    void Explain();

    BattleSide attacker_{this}, target_{this};
    QRectF attackerPlace_, targetPlace_;
    std::vector<QRectF> counters_;  // of all units in sight
    Handle<UnitGO> pointed_;
    Handle<UnitGO> restsOn_;  // the unit on which the pointer rests, since that frame
    uint64_t restsSince_ = 0;
    bool isPossible_ = false;
    bool isExplained_ = false;
    Stopwatch resting_;  // of a finger
};
