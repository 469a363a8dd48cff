// What a nation's income and its manpower are made of.
#pragma once

#include "host/controls/controls.h"
#include "ui/battle/hover_panel.h"

// One row of the upkeep list: the icon of a kind of unit and what its units cost together, halved
// at peace.
class UpkeepOfClass : public QObject {
    Q_OBJECT
    CONTROL(Picture, icon)
    CONTROL(Label, upkeep)
};

class IncomeTooltipGO : public HoverPanel {
    Q_OBJECT
    CONTROL(Label, baseIncome_text)
    CONTROL(Label, noWar_text)
    CONTROL(Label, destroyedCost_text)
    CONTROL(Label, suppliesCost_text)
    CONTROL(Label, upkeepCost_text)
    CONTROL(Label, finalIncomeValue_text)
    CONTROL(Control, upkeepPart)
    CONTROL_ROWS(UpkeepOfClass, upkeepByClass)

  protected:
    void OnCreate() override;

  private:
    // Returns without showing the panel when OpenBook() gives no player.
    void Open();
    // Rebuilds the rows from nothing. It needs a player in turn, which Open() has checked.
    void ListUpkeep();
};

class ManpowerTooltipGO : public HoverPanel {
    Q_OBJECT
    CONTROL(Label, maxManpower_text)
    CONTROL(Label, currentManpower_text)
    CONTROL(Label, availableManpower_text)
    CONTROL(Label, groundForces_text)
    CONTROL(Label, airForces_text)
    CONTROL(Label, navalForces_text)

  protected:
    void OnCreate() override;

  private:
    // Like the income panel, stays unshown without a player to read from.
    void Open();
};
