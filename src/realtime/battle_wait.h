// The wait in the menu for the battle that the room plays or begins. It has an end: the master sends the game
// to whoever enters, so who has heard nothing of it enters once more, and then gives it up.
#pragma once

#include "host/component.h"

class BattleWait : public Component {
    Q_OBJECT

  public:
    bool isOn() const;
    void BeginAnew();          // something of the battle has come
    void ComeBack();           // the line was lost meanwhile
    static void TellItsEnd();  // to whoever waited in vain

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    double until_ = 0;
    bool hasEnteredAnew_ = false;
};
