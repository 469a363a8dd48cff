// The player's orders. While they lie open, pins on the map mark the towns still to be taken.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class ObjectivesPanel : public Component {
    Q_OBJECT
    CONTROL(Label, objectiveScenarioName_Text)
    CONTROL(Label, objectiveScenarioDescription_Text)
    CONTROL(Button, close)

  public:
    static inline Handle<ObjectivesPanel> instance;

    void ManageObjectivesPanel();  // opens or closes it

  protected:
    void OnCreate() override;
    void OnHide() override;
};
