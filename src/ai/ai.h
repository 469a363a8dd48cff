// The computer player. The turn cycle raises its flag; it plays after the frame's updates and ends its turn
// by itself.
#pragma once

#include "host/component.h"

#include <memory>

struct Unit;

class AI : public Component {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

  private:
    Routine CR_PlayAllUnits();
    Routine CR_CommandUnit(std::shared_ptr<Unit> unit);
    Routine Watch(bool isSeen);
    RunningRoutine turn_;
};
