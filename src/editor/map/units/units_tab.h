// The inspector's tab of the units on the chosen hex, and how they start the scenario.
#pragma once

#include "host/component.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/glance.h"
#include "ui/value_row.h"

struct Unit;

// One unit as a row of the tab. Its properties are declared constant, so a card isn't updated:
// ShowUnits clears the cards and builds new ones.
class UnitCard : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, button)
    CONTROL(Label, name)
    CONTROL(Label, owner)
    Q_PROPERTY(bool isChosen MEMBER isChosen CONSTANT)
    Q_PROPERTY(QStringList signs MEMBER signs CONSTANT)  // icons of what the author has set

  public:
    // The portrait belongs to the card and is gone with it.
    UnitPortrait* portrait() { return &portrait_; }
    bool isChosen = false;
    QStringList signs;

  private:
    UnitPortrait portrait_{this};
};

// The name, health, level and entrenchment fields are for the chosen unit alone.
class UnitsTab : public Component {
    Q_OBJECT
    CONTROL(Label, empty)
    CONTROL_ROWS(UnitCard, cards)
    CONTROL(TextField, customNameForUnit_Inputfield)
    CONTROL(ValueRow, customHealthForUnit_Inputfield)
    CONTROL(ValueRow, unitLevelOnStart_Inputfield)
    CONTROL(ValueRow, entrenchmentOnStart_Inputfield)
    CONTROL(Label, unitID_Inputfield)
    // For both units of the hex.
    CONTROL(Label, forBoth)
    CONTROL(Button, addLevelButton)
    CONTROL(Button, removeLevelButton)
    CONTROL(Toggle, noAmmoTurn1Button)
    CONTROL(Toggle, noEntrenchmentTurn1Button)
    CONTROL(Toggle, setDefensiveButton)
    CONTROL(Toggle, setKillGoalButton)
    CONTROL(Toggle, airborne)
    CONTROL(Toggle, submerged)
    CONTROL(Button, relocateUnitButton)
    CONTROL(Button, removeUnitButton)

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;

  private:
    // Rebuilds the cards, and refills the fields that depend on which unit is chosen.
    void ShowUnits();
    // Must not be called without a chosen unit.
    void ShowValues();

    // Last seen units of the hex, with the id of the chosen one.
    Glance hex_;
    // Last seen settings of the chosen unit.
    Glance values_;
};
