// The inspector's first tab: the ground of the hex.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class LandTab : public Component {
    Q_OBJECT
    CONTROL(Label, kind)
    CONTROL(Toggle, canFreeze)
    CONTROL(Toggle, keepsSeason)

  protected:
    void OnCreate() override;
    void OnFrame() override;
};
