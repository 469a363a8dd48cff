// The scenario is explained before anything moves, and to each further person at this device.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"

struct Player;

class BriefingPanel : public LockingPanel {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, scenarioName_text)
    CONTROL(Label, date)
    CONTROL(Label, scenarioDescription_text)
    CONTROL(Label, goal)
    CONTROL(Label, switchedOff_text)
    CONTROL(Button, startResumeButton)

  public:
    static inline Handle<BriefingPanel> instance;

    void Start();

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;

  private:
    void ExplainTo(const Player* reader);
    void TellLeftOut();

    QString reader_;  // the name of the nation to which it was read last
};
