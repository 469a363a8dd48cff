// The units that wait off the map. One picks a unit, then the hex where it enters.
#pragma once

#include "base/symbol.h"
#include "ui/battle/units/unit_row.h"
#include "ui/glance.h"

class UnitReserveSlotGO : public UnitRow {
    Q_OBJECT
    CONTROL(Button, upgrade_button)
    CONTROL(Label, productionTime_text)  // the turns until it is ready; hidden when it is
    Q_PROPERTY(bool hasNoPlace MEMBER hasNoPlace NOTIFY refreshed)  // now, though it is ready

  public:
    bool hasNoPlace = false;
    void SetUpSlot(const std::shared_ptr<Unit>& shown);
};

class ReservePanelGO : public Component {
    Q_OBJECT
    CONTROL_LONG_LIST(UnitReserveSlotGO, _deploySlotGOs)
    CONTROL(Label, empty)
    CONTROL(Button, close)
    Q_PROPERTY(int selectedID READ selectedID NOTIFY refreshed)  // 0 for none
    Q_PROPERTY(double covered MEMBER covered)

  public:
    static inline Handle<ReservePanelGO> instance;
    double covered = 0;  // how much of the screen's width lies behind the panel
    QString GetBadge();  // how many units can enter the map
    bool IsMaking();     // some will be ready

    void ManageReserveMenu();  // opens or closes it
    void OpenReservePanel();
    void CloseReservePanel();
    int selectedID() const;

    void GetUnit(const std::shared_ptr<Unit>& unit);  // it enters where the player clicks next
    void SelectNextUnitToDeploy();
    void UpgradeUnit(const std::shared_ptr<Unit>& unit);

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void CountReserve();
    void Pick(const std::shared_ptr<Unit>& unit);
    void GenerateButtonsList();
    void BindSlot(UnitReserveSlotGO& slot, int place);

    std::vector<std::weak_ptr<Unit>> units_;  // in the order shown
    Symbol owner_;                            // whose they are
    int shownID_ = 0;
    int ready_ = 0, inProduction_ = 0;
    size_t places_ = 0;  // changes with who can enter the map
    Glance reserve_, list_;
};
