// How the scenario has ended for whoever plays.
#pragma once

#include "host/controls/controls.h"
#include "ui/input_lock.h"

enum class GameOutcomes : int32_t;

class EndPanel : public LockingPanel {
    Q_OBJECT
    CONTROL(Label, victoryDefeat_Text)
    CONTROL(Label, endOfScenario_Text)
    CONTROL(Label, timePlayed_Text)
    CONTROL(Button, closeEndOfGameMenu_button)
    CONTROL(Button, mainMenu_Button)
    Q_PROPERTY(bool isVictory MEMBER isVictory_ CONSTANT)

  protected:
    void OnCreate() override;

  private:
    // Called through the port Shell::EndTheGame, which OnCreate installs.
    void Open(GameOutcomes outcome);

    // Chooses between the texts of victory and defeat; until Open has run it is false, just as
    // after a defeat.
    bool isVictory_ = false;
};
