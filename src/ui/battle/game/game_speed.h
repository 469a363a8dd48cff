// Pause and pace of the game. In a real-time room nobody changes either.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

class GameSpeed : public Component {
    Q_OBJECT
    CONTROL(Label, timeSpeed_text)  // shown for a moment after each step
    Q_PROPERTY(float veil READ veil NOTIFY veilChanged)

  public:
    static inline GameSpeed* instance = nullptr;

    void PauseUnpause();
    void SpeedUp();
    void SlowDown();
    void ShowVeil(bool isShown);  // over the halted game
    float veil() const { return isCovered_ ? 0 : veil_; }

  Q_SIGNALS:
    void veilChanged();

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

  private:
    void SetScale(float scale);

    float veil_ = 0;          // its opacity
    bool isCovered_ = false;  // a panel dims the map and all around it alike
    bool isVeiled_ = false;
    RunningRoutine hiding_;
};
