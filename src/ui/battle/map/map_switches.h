// What the map shows: switches beside the minimap.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

#include <QColor>
#include <QList>

class MapSwitches : public Component {
    Q_OBJECT
    CONTROL(Button, politicalMap)
    CONTROL(Slider, politicalMapOpacity)
    CONTROL(Button, supplyMap)
    CONTROL(Button, nato)
    CONTROL(Button, layer)
    CONTROL(Button, buildings)
    CONTROL(Button, hideUnits)
    CONTROL(Button, minimap)
    Q_PROPERTY(bool showsAir READ showsAir NOTIFY refreshed)
    // The legend of the supply map, for full, low and empty units; none while that map is hidden.
    Q_PROPERTY(QList<QColor> supplyColours MEMBER supplyColours_ NOTIFY refreshed)

  public:
    static inline Handle<MapSwitches> instance;

    static bool showsAir();
    static void ShowHideAllUnits(bool show);  // not while a computer plays or the selected unit is on its way

  Q_SIGNALS:
    void refreshed();

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void ShowSupplyLegend(bool isShown);

    bool showedAir_ = false;
    QList<QColor> supplyColours_;
};
