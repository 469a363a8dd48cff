// A row that says what it stands for and does one thing.
#pragma once

#include "host/controls/controls.h"

class SimpleSlotUI : public QObject {
    Q_OBJECT
    CONTROL(Label, textComponent)
    CONTROL(Button, button)
};
