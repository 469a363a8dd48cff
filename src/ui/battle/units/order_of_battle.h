// The army on the map as a list that can be filtered and sorted. From a unit's row the player finds it on the
// map, sends it back to the reserve, gives it away, disbands it, or lets it resupply by itself.
#pragma once

#include "base/symbol.h"
#include "host/clock.h"
#include "ui/battle/units/unit_row.h"

class UnitOrderOfBattleSlotGO : public UnitRow {
    Q_OBJECT
    CONTROL(Label, unitXP_text)
    CONTROL(Label, heroName_text)
    CONTROL(Toggle, autoSupplies_toggle)
    CONTROL(Button, redeploy_button)
    Q_PROPERTY(QStringList needs MEMBER needs NOTIFY
                   refreshed)  // what it lacks, an icon and its colour: "fuel #b72433"
    Q_PROPERTY(bool isWaiting MEMBER isWaiting NOTIFY refreshed)  // the unit waits for an order this turn

  public:
    QStringList needs;
    bool isWaiting = false;

    void SetUpSlot(const std::shared_ptr<Unit>& shown);
};

class OrderOfBattleGO : public Component {
    Q_OBJECT
    CONTROL_LONG_LIST(UnitOrderOfBattleSlotGO, _activeSlots)
    CONTROL(Dropdown, filter_dropdown)
    CONTROL(TextField, unitName_inputfield)
    CONTROL(Toggle, sortByLowHealth_toggle)
    CONTROL(Toggle, sortByUpkeepCost_toggle)
    CONTROL(Toggle, sortByCoreUnits_toggle)  // shows only core units
    CONTROL(Toggle, autoSupplies_toggle)     // for the whole family that is shown
    CONTROL(Label, empty)
    CONTROL(Button, close)
    Q_PROPERTY(int selectedID READ selectedID NOTIFY refreshed)  // 0 for none
    Q_PROPERTY(double covered MEMBER covered)

  public:
    double covered = 0;  // how much of the screen's width lies behind the panel
    static inline Handle<OrderOfBattleGO> instance;

    // The family that the list shows, none for all; the next-unit command follows it.
    Symbol filterType() const;
    void ManageOOB();  // opens or closes it
    void CloseOOB();
    void GenerateAllSlots();
    void ShowSelectedUnitInOOB();
    int selectedID() const;

    void SelectUnit(const std::shared_ptr<Unit>& unit);
    void RedeployUnit(const std::shared_ptr<Unit>& unit);

  Q_SIGNALS:
    void refreshed();
    void highlighted(int place);  // makes the row flash

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void BuildFilteredUnitList();
    void BindSlot(UnitOrderOfBattleSlotGO& slot, int place);
    void ConfirmRedeployUnit(Symbol owner, int32_t id);
    void KeepFresh();
    void ShowWhetherAllHaveSupplies();

    std::vector<std::weak_ptr<Unit>> _filteredUnits;  // in the order shown
    Symbol owner_;                                    // the nation that owns them
    int shownID_ = 0;
    Stopwatch sinceRefresh_;
};
