// What it costs to heal, supply or send back the selected unit, while the pointer rests on the button for it.
// Meanwhile the map shows the way of the unit's supplies.
#pragma once

#include "host/controls/controls.h"
#include "ui/battle/hover_panel.h"

class UnitGO;
struct Unit;

class ResupplyCostGO : public HoverPanel {
    Q_OBJECT
    CONTROL(Label, HP_text)
    CONTROL(Label, moneyCost_text)
    CONTROL(Label, manpowerCost_text)

  protected:
    void OnCreate() override;
    void OnHide() override;

  private:
    void Open(void (ResupplyCostGO::*tell)(const Unit& unit));
    void TellHealing(const Unit& unit);
    void TellRedeployment(const Unit& unit);
    template <int32_t (Unit::*cost)() const>
    void TellSupplies(const Unit& unit);
};
