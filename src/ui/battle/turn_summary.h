// What all nations did and suffered since their turn before: it opens with each turn of a person.
#pragma once

#include "host/component.h"
#include "ui/battle/nation_table.h"

class TurnSummary : public Component {
    Q_OBJECT
    CONTROL(NationTable, table)
    CONTROL(Button, close)

  public:
    static inline TurnSummary* instance = nullptr;

    void ShowPreviousTurnSummary(bool makeClickSound);  // opens or closes it
    void SortEndTurnSummary(const QString& column);

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;

  private:
    void Fill();
};
