// What all nations did and suffered since their last turn. It opens with each turn of a person as a strip,
// which the player can unfold to the whole table, and closes when he turns to the map.
#pragma once

#include "host/component.h"
#include "ui/battle/nations/nation_table.h"

class UnitGO;

class TurnSummary : public Component {
    Q_OBJECT
    CONTROL(NationTable, table)
    CONTROL(Label, own)  // what has happened to the player's nation
    CONTROL(Button, unfold)
    CONTROL(Button, close)
    Q_PROPERTY(bool isWhole MEMBER isWhole_ NOTIFY unfolded)

  public:
    static inline Handle<TurnSummary> instance;

    void ShowPreviousTurnSummary(bool byHand);  // opens, unfolds or closes it
    void SortEndTurnSummary(const QString& column);

  Q_SIGNALS:
    void unfolded();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    void Fill();
    void Unfold(bool isWhole);

    const UnitGO* commanded_ = nullptr;  // only compared, since the unit may be gone
    bool isWhole_ = false;
};
