// A nation of the scenario under edit: who it is, who plays it and what it starts with.
#pragma once

#include "base/symbol.h"
#include "ui/value_row.h"

struct Player;

// Visible only while it shows a nation.
class NationPage : public Control {
    Q_OBJECT
    CONTROL(Label, heading)
    CONTROL(Picture, flag)
    CONTROL(Dropdown, country_dropdown)
    CONTROL(Dropdown, faction_dropdown)
    CONTROL(Dropdown, ideology_dropdown)
    CONTROL(Toggle, AI_toggle)
    CONTROL(Toggle, playingFirst_toggle)
    CONTROL(ValueRow, playOrder_inputfield)
    CONTROL(ValueRow, startIncome_inputfield)
    CONTROL(ValueRow, fixedIncome_inputfield)
    CONTROL(ValueRow, startHQpoints_inputfield)
    CONTROL_ROWS(ValueRow, texts)
    CONTROL(Button, removePlayer_button)
    // The nation's money and manpower as the scenario begins
    CONTROL(Label, baseIncome)
    CONTROL(Label, upkeep)
    CONTROL(Label, income)
    CONTROL(Label, manpower)

  public:
    explicit NationPage(QObject* parent);
    void Show(Player* nation);

    std::function<void()> onListChanged;  // the list of nations has to show something else

  private:
    void OfferChoices();
    void OfferNumbers();
    void OfferTexts();
    void AskToRemove();
    void ShowChoices();
    void ShowProspects();

    std::vector<Symbol> countries_, factions_;
};
