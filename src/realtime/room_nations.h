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
    // Lets the computer or a person lead the nation. The master decides so, and tells the other members,
    // whose devices do the same.
    static void LetLead(Player& nation, bool isComputer);
    // Shows this device's player the nation that he leads now: another member has taken over his former one.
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
    bool takesOver_ = false;         // this device has yet to do what the former master left
    std::optional<QString> turnOf_;  // the account that the room has been told last, by this master
};
