// Who leads which nation in the battle of a room: each member his own, and the master's computer those of
// people who have gone. When the master goes, the next one takes over here what he has left undone.
#pragma once

#include "host/component.h"
#include "realtime/room_listener.h"

#include <optional>

struct Player;

class RoomNations : public Component {
    Q_OBJECT

  public:
    // The master decides it, and tells the others, whose devices do the same.
    static void LetLead(Player& nation, bool isComputer);
    // Somebody else leads by now the nation that this device's player has led.
    static void ChangeSeat();

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override { listener_.End(); }

  private:
    void FollowNewMaster(int before);
    void TakeOver();
    void TellWhoseTurnItIs();

    RoomListener listener_;          // only in a room's battle
    bool takesOver_ = false;         // what the former master has left
    std::optional<QString> turnOf_;  // the account that the room has been told last, by this master
};
