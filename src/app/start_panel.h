// What the program opens with: the packaged scenarios.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class ScenarioRow : public QObject {
    Q_OBJECT
    CONTROL(Button, play)
};

class StartPanel : public Component {
    Q_OBJECT
    CONTROL_ROWS(ScenarioRow, scenarios)
    CONTROL(Label, problem)
    CONTROL(Button, quit_button)

  protected:
    void OnCreate() override;

  private:
    void Play(const QString& file);
};
