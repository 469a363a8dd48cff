// The units that wait off the map. One picks a unit, then the hex where it enters.
#pragma once

#include "ui/battle/unit_panels.h"

class UnitReserveSlotGO : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, slot_button)
    CONTROL(Button, delete_button)
    CONTROL(Label, unitName_text)
    CONTROL(Label, HP_text)
    CONTROL(Label, productionTime_text)  // hidden when it is ready
    CONTROL(Picture, level_image)

  public:
    std::weak_ptr<Unit> unit;
    UnitPortrait* portrait() { return &portrait_; }
    void SetUpSlot(const std::shared_ptr<Unit>& shown);

  private:
    UnitPortrait portrait_{this};
};

class ReservePanelGO : public Component {
    Q_OBJECT
    CONTROL_ROWS(UnitReserveSlotGO, slots_)
    CONTROL(Label, empty)
    CONTROL(Button, close)
    Q_PROPERTY(int selectedID READ selectedID NOTIFY refreshed)  // 0 for none

  public:
    static inline ReservePanelGO* instance = nullptr;
    static int CountReadyUnits();  // of the current player

    void ManageReserveMenu();
    void CloseReservePanel();
    int selectedID() const;

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void GenerateButtonsList();
    void GetUnit(const std::shared_ptr<Unit>& unit);
    void DisbandUnit(const std::shared_ptr<Unit>& unit);

    int shownID_ = 0;
};
