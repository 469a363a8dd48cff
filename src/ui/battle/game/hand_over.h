// Hands the device to the next person: he sees nothing of his game before he has confirmed that it is his
// turn.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"

class HandOverPanel : public LockingPanel {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, nextPlayer)
    CONTROL(Label, explanation)
    CONTROL(TextField, password)
    CONTROL(Button, startTurn)
    CONTROL(Button, menu)

  public:
    static inline Handle<HandOverPanel> instance;
    static bool IsCovering() { return instance && instance->shown(); }

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void OfferToSendAgain();  // a played turn that hasn't reached the service
    void Confirm();
};
