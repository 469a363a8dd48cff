// What the program opens with.
#pragma once

#include "host/controls/controls.h"

class StartPanel : public QObject {
    Q_OBJECT
    CONTROL(Button, quit_button)

  public:
    StartPanel();
};
