// All that the tutorial explains, to be looked up in any battle.
#pragma once

#include "host/controls/controls.h"
#include "host/input_lock.h"

class ManualTopic : public QObject {
    Q_OBJECT
    CONTROL(Label, title)
    CONTROL(Label, body)
};

class ManualPanel : public LockingPanel {
    Q_OBJECT
    CONTROL_ROWS(ManualTopic, topics)
    CONTROL(Button, close)

  public:
    static inline Handle<ManualPanel> instance;

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;
};
