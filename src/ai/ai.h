// The computer player. The turn cycle raises its flag; it plays after the frame's updates and ends its turn
// by itself.
#pragma once

#include "ai/situation.h"
#include "host/component.h"

#include <memory>

struct Unit;

class AI : public Component {
    Q_OBJECT

  public:
    static inline AI* instance = nullptr;

    Situation situation;

  protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

  private:
    void StartTurn();
    Routine CR_PlayTurn();
    Routine CR_PlayAllUnits();
    Routine CR_CommandUnit(std::shared_ptr<Unit> unit);
    Routine Watch(bool isSeen);
    RunningRoutine turn_;
};
