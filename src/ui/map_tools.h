// What the player has at hand over the map: the political map with its opacity, the minimap, the way out.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class MapTools : public Component {
    Q_OBJECT
    CONTROL(Label, scenario)
    CONTROL(Button, politicalMap)
    CONTROL(Slider, politicalMapOpacity)
    CONTROL(Button, minimap)
    CONTROL(Button, sound)
    CONTROL(Button, quit)
    CONTROL(Button, start)
    CONTROL(Button, endTurn)

  protected:
    void OnCreate() override;
    void OnFrame() override;
};
