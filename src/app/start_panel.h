// What the program opens with: the packaged scenarios and the player's saves.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

struct Player;

// A row of the list, for a scenario or a save; its button chooses the file.
class ScenarioRow : public QObject {
    Q_OBJECT
    CONTROL(Button, play)
};

// A nation of the chosen scenario; its button starts the game as that nation.
class NationRow : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Button, play)
};

class StartPanel : public Component {
    Q_OBJECT
    CONTROL_ROWS(ScenarioRow, scenarios)
    CONTROL(Button, savesOrScenarios)
    // Of the chosen scenario
    CONTROL(Label, scenarioName)
    CONTROL(Label, description)
    CONTROL_ROWS(NationRow, nations)
    CONTROL(Label, problem)
    CONTROL(Button, quit_button)

  protected:
    void OnCreate() override;

  private:
    void List(const QString& folder, bool areSaves);
    void Choose(const QString& file, bool isSave);
    void PlayAs(const Player& chosen);

    // What the list shows now; false at first, as OnCreate begins with the scenarios.
    bool listsSaves_ = false;
};
