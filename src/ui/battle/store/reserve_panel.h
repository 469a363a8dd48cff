// The units that wait off the map. The player picks one, then the hex where it enters.
#pragma once

#include "base/symbol.h"
#include "ui/battle/units/unit_row.h"
#include "ui/glance.h"

class UnitReserveSlotGO : public UnitRow {
    Q_OBJECT
    CONTROL(Button, upgrade_button)
    CONTROL(Label, productionTime_text)  // the turns until the unit is ready; hidden when it is
    // The unit is ready, but no hex is free for it.
    Q_PROPERTY(bool hasNoPlace MEMBER hasNoPlace NOTIFY refreshed)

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
    bool IsMaking();     // whether some units are still being made

    void ManageReserveMenu();  // opens or closes it
    void OpenReservePanel();
    void CloseReservePanel();
    int selectedID() const;

    void GetUnit(const std::shared_ptr<Unit>& unit);  // the unit will enter where the player clicks next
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
    Symbol owner_;                            // the nation that owns them
    int shownID_ = 0;
    int ready_ = 0, inProduction_ = 0;
    size_t places_ = 0;  // a hash that changes with who can enter the map
    Glance reserve_, list_;
};
