// What the program opens with.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class StartPanel : public Component {
    Q_OBJECT
    CONTROL(Button, quit_button)

  protected:
    void OnCreate() override;
};
