// The scenario is explained before anything moves, to each further person at this device, and to whoever
// leads a nation for the first time later on.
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
    void BriefNewcomer();  // whose message (FindUnreadBriefing) waits

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    void ExplainTo(const Player* reader);
    void TellLeftOut();

    QStringList readers_;  // the names of their nations
    bool hasBegun_ = false;
};
