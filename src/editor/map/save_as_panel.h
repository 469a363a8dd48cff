// Saves the map under another name, and makes a scenario of a saved game.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"

class SaveAsPanel : public Component {
    Q_OBJECT
    CONTROL(CheckedField, saveAs_inputField)
    CONTROL(Button, save)
    CONTROL(Button, convert)

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
};
