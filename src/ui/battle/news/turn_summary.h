// What all nations did and suffered since their turn before: it opens with each turn of a person, and closes
// when he turns to the map.
#pragma once

#include "host/component.h"
#include "ui/battle/nations/nation_table.h"

class UnitGO;

class TurnSummary : public Component {
    Q_OBJECT
    CONTROL(NationTable, table)
    CONTROL(Button, close)

  public:
    static inline Handle<TurnSummary> instance;

    void ShowPreviousTurnSummary(bool byHand);  // opens or closes it
    void SortEndTurnSummary(const QString& column);

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    void Fill();

    const UnitGO* commanded_ = nullptr;  // only compared
};
