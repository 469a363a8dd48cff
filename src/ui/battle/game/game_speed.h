// Pause and pace of the game. In a real-time room nobody changes either.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"

#include <array>
#include <optional>

class GameSpeed : public Component {
    Q_OBJECT
    CONTROL(Label, timeSpeed_text)  // shown for a moment after each step
    Q_PROPERTY(float veil READ veil NOTIFY veilChanged)

  public:
    static inline Handle<GameSpeed> instance;

    void PauseUnpause();
    void SpeedUp();
    void SlowDown();
    void FastForward();           // through the computers' turns, or back at the usual pace
    void EndFastForward();        // their pace is what the player has set for all battles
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
    std::optional<std::array<bool, 3>> usualPace_;  // before the player watched less, or more
    std::array<bool, 3> givenPace_{};               // that he watches at since
};
