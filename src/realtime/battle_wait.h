// The wait in the menu for the battle that the room plays or begins. It has an end: the master sends the game
// to whoever enters, so who has heard nothing of it enters once more, and then gives it up.
#pragma once

#include "host/component.h"

class BattleWait : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ComeBack();  // the line was lost meanwhile

    bool isOn_ = false;
    bool hasEnteredAnew_ = false;
};
