// The inspector's tab of the town on the chosen hex: its rank, its owner and what it is worth.
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "ui/glance.h"
#include "ui/value_row.h"

class RankButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)
    Q_PROPERTY(bool isOn MEMBER isOn NOTIFY changed)

  public:
    QString icon;
    bool isOn = false;

  Q_SIGNALS:
    void changed();
};

class OwnerTab : public Component {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, owner)
    CONTROL_ROWS(RankButton, ranks)
    CONTROL(Label, hint)  // shown when no town can be taken on this terrain
    CONTROL(TextField, cityName_InputField)
    CONTROL(Dropdown, originalOwnerCountry_inputfield)
    CONTROL(ValueRow, customIncome_Inputfield)
    CONTROL(ValueRow, customManpower_Inputfield)
    CONTROL(Toggle, setVpToBeHeldButton)
    CONTROL(Label, holder)  // the faction that has to hold it
    CONTROL(Button, reset)

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;

  private:
    void ShowValues();

    std::vector<Symbol> countries_;  // as the chooser lists them
    Glance values_;
};
