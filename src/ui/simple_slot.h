// A row with a text and one button.
#pragma once

#include "host/controls/controls.h"

class SimpleSlotUI : public QObject {
    Q_OBJECT
    CONTROL(Label, textComponent)
    CONTROL(Button, button)
};
