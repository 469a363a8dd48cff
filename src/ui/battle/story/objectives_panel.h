// The player's goals. While the panel is open, pins on the map mark the towns that he has still to take.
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

    void ManageObjectivesPanel();  // opens or closes the panel

  protected:
    void OnCreate() override;
    void OnHide() override;
};
