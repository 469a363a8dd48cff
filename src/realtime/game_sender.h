// How the game of this device reaches the others in its room, slice by slice.
#pragma once

#include "host/component.h"
#include "realtime/game_slices.h"
#include "realtime/room_client.h"

#include <functional>
#include <memory>

struct GameData;

class GameSender : public Component {
    Q_OBJECT

  public:
    // From the lobby: closes the room, gives each member the nation that he has chosen, and sends the game to
    // all. `then` gets the bytes with which all begin, or none when it has failed: the room is open again
    // then, and the player reads why.
    void SendStart(std::shared_ptr<GameData> game, std::function<void(const QByteArray&)> then);
    // Sends the open game as it is now to the members who lack it. `game` tells how many of the room's calls
    // it has heard. It contains `ahead` further calls of this device, which the service hasn't sent back yet.
    // A transfer that is still under way is stopped.
    void SendRunningGame(const RoomClient::Progress& game, int ahead);
    bool isSending() const { return sending_.IsRunning(); }
    void Stop() { sending_.Stop(); }

  private:
    Routine CR_SendStart(std::shared_ptr<GameData> game, std::function<void(const QByteArray&)> then);
    Routine CR_SendSlices(QByteArray game, GameSlice slice, bool* isSent);

    RunningRoutine sending_;
};
