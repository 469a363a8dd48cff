// What a player reads and is asked in the battle of a room when this device's line to the room has ended. The
// player's seat waits for five minutes only: if he doesn't answer in time, the device reconnects by itself.
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "realtime/room_listener.h"

#include <utility>

class LostLine : public Component {
    Q_OBJECT

  public:
    static bool IsLost();
    void Reconnect(RoomClient::Return how);
    void NoteOrder();  // the player has given an order, which the other members may not hear

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { listener_.End(); }

  private:
    void Tell(LineEnd why);
    void Ask();
    void AskAgainLater();
    void Remind();
    void LeaveRoom(const QString& why, bool isRoomGone = false);
    Routine CR_ReconnectCoroutine(RoomClient::Return how);

    RoomListener listener_;
    RunningRoutine reconnecting_;
    LineEnd why_ = LineEnd::Lost;
    bool hasOrdered_ = false;                // the player has given an order since the line ended
    std::pair<int32_t, Symbol> remindedIn_;  // the round and the nation of the last reminder
};
