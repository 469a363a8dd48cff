// The units that follow the player through a campaign, the dearest first. A press shows one on the map.
#pragma once

#include "ui/battle/units/unit_panels.h"
#include "ui/glance.h"

class CoreUnitSlot : public QObject {
    Q_OBJECT
    Q_PROPERTY(UnitPortrait* portrait READ portrait CONSTANT)
    CONTROL(Button, button)
    CONTROL(Label, unitName)

  public:
    UnitPortrait* portrait() { return &portrait_; }

  private:
    UnitPortrait portrait_{this};
};

class CoreUnitsPanel : public Component {
    Q_OBJECT
    CONTROL_ROWS(CoreUnitSlot, slots_)
    CONTROL(Button, close)
    CONTROL(Label, advice)  // shown while no such unit is on the map

  public:
    static inline Handle<CoreUnitsPanel> instance;

    void ManageCoreUnitsPanel();  // opens or closes it

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void GenerateCoreUnitsSlots();
    void CenterCameraOnCoreUnit(int32_t unitID);

    Glance list_;
};
