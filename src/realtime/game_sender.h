// How the game of this device reaches the others in its room, slice by slice. Knows who lacks it.
#pragma once

#include "host/component.h"
#include "realtime/game_slices.h"

#include <functional>
#include <memory>
#include <set>

struct GameData;

class GameSender : public Component {
    Q_OBJECT

  public:
    // From the lobby: closes the room, gives each member the nation of his property "Nm", the first turn to
    // that of the room's "Frst", and sends the game to all. `then` gets the bytes with which all begin, or
    // none when it has failed: the room is open again then, and the player reads why.
    void SendStart(std::shared_ptr<GameData> game, const QString& battle,
                   std::function<void(const QByteArray&)> then);
    void SendRunningGame(const QString& battle);  // as it is now; an earlier one that is under way is old
    bool isSending() const { return sending_.IsRunning(); }
    void Stop() { sending_.Stop(); }

    bool isAnybodyWaiting() const { return !newcomers_.empty(); }
    void TakeAllForNewcomers();  // each has played on for himself
    void ForgetNewcomers() { newcomers_.clear(); }

  protected:
    void OnCreate() override;

  private:
    Routine CR_SendStart(std::shared_ptr<GameData> game, QString battle,
                         std::function<void(const QByteArray&)> then);
    Routine CR_SendRunningGame(QByteArray game, GameSlice first);
    Routine CR_SendSlices(QByteArray game, GameSlice slice, bool& isSent);

    RunningRoutine sending_;
    std::set<int> newcomers_;  // who lack the game
};
