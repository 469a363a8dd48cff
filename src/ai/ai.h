// The computer player. The turn cycle raises its flag (Player::IsEndTurnPanel); it plays after the frame's
// updates and ends its turn by itself.
#pragma once

#include "ai/search_memory.h"
#include "ai/situation.h"
#include "battle/moves/quick_movement.h"
#include "host/clock.h"
#include "host/component.h"

#include <QElapsedTimer>

#include <memory>

class TileGO;
class UnitGO;

class AI : public Component {
    Q_OBJECT

  public:
    static inline Handle<AI> instance;

    Situation situation;

    // False when the units' deeds have taken the nation out of the game: the turn is the next nation's then.
    bool HasTurn() const;

    // The share of the turn that is over, for players who wait.
    float loadingBar() const { return loadingBar_; }
    void UpdateLoadingBar(float value);
    // The host plays the computers, and nothing has come from him for long: his line may hang.
    bool isHostSilent() const;

    // For a person who watches: the camera goes to the unit that acts, and what is shown takes its time;
    // nothing else does.
    Routine CR_Focus(UnitGO& unitGO, const TileGO& aim);
    Routine CR_Watch();
    std::unique_ptr<QuickMovement> HurryUnseen(UnitGO& unitGO, const TileGO& to) const;
    Routine CR_LetOthersBreathe();  // the window answers while a nation thinks

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnLateFrame() override;

  private:
    void StartTurn();
    void DecideForNation();
    void SpendWhatIsLeft();
    void EndTurn();
    Routine CR_PlayTurn();
    Routine CR_SyncAIPlayingBar();
    void StopPlaying(const Player& player);

    bool DoesCameraFollow() const;
    float GetHaste() const;  // 1 at first
    void FollowWithCamera();
    bool IsInView() const;

    SearchMemory memory_;
    RunningRoutine turn_;
    RunningRoutine progress_;
    float loadingBar_ = 0;
    double lastProgress_ = Clock::RealTime();

    Handle<UnitGO> watched_;
    const TileGO* aim_ = nullptr;
    bool isCameraOnItsWay_ = false;
    bool isGlancedAt_ = false;
    float watchedFor_ = 0;  // seconds since a person had the turn
    QElapsedTimer sinceFrame_;
};
