// What a player reads and is asked in the battle of a room when his line to it is lost. His place waits for
// five minutes only: whoever doesn't answer goes back by himself.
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
    void NoteOrder();  // by somebody whom nobody may hear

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
    bool hasOrdered_ = false;                // since then
    std::pair<int32_t, Symbol> remindedIn_;  // round and nation
};
