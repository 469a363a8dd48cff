// The flags of all nations, always in sight in the map editor: the chosen nation gets what the author buys
// and places.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "ui/glance.h"

class NationFlag : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, flag)
    CONTROL(Label, sign)  // in place of the flag, while the nation has no country
    Q_PROPERTY(bool isChosen MEMBER isChosen CONSTANT)

  public:
    bool isChosen = false;
};

class NationStrip : public Component {
    Q_OBJECT
    CONTROL_ROWS(NationFlag, nations)
    CONTROL(Label, hint)  // while no nation is chosen

  public:
    static inline Handle<NationStrip> instance;

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void ShowNations();

    Glance list_;
};
