// Pause and pace of the game. In a real-time room nobody can change either.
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
    void FastForward();     // skips the computers' moves, or shows them if the player's settings skip them
    void EndFastForward();  // brings back the pace that the player has set for all battles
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
    bool isCovered_ = false;  // a panel dims the whole screen instead
    bool isVeiled_ = false;
    RunningRoutine hiding_;
    std::optional<std::array<bool, 3>> paceBefore_;  // the player's setting, until EndFastForward
    std::array<bool, 3> paceSince_{};                // as FastForward has set it
};
