// Explains the scenario before the battle begins, to each further person at this device, and later to each
// player who leads a nation for the first time.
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
    void BriefNewcomer();  // explains it to the player whose briefing is unread

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    void ExplainTo(const Player* reader);
    void TellLeftOut();

    QStringList readers_;  // the nations to whose players the scenario has been explained
    bool hasBegun_ = false;
};
