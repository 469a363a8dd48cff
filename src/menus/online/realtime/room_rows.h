// The rows of RealtimeMultiplayerMenu: rooms to enter, and who plays which nation in the player's own one.
#pragma once

#include "menus/online/account/username_to_profile.h"
#include "realtime/hosted_room.h"

class RealtimeRoomSlot : public QObject {
    Q_OBJECT
    CONTROL(Button, slotButton)
    CONTROL(Control, lockIcon)
    CONTROL(Label, scenario_text)
    CONTROL(Label, playerCount_text)
    CONTROL(Label, hostUsername_text)
    CONTROL(Label, description_text)
    CONTROL(Label, mods_text)
    Q_PROPERTY(bool isOwnTurn READ waits NOTIFY waitsChanged)  // the player left it and can come back

  public:
    void Setup(const RoomClient::ListedRoom& room);
    bool waits() const { return waits_; }

  Q_SIGNALS:
    void waitsChanged();

  private:
    bool waits_ = false;
};

class RealtimePlayerSlot : public QObject {
    Q_OBJECT
    CONTROL(Picture, country_flag)
    CONTROL(Label, nation_text)
    CONTROL(UsernameToProfile, username_text)
    CONTROL(Control, host_icon)
    CONTROL(Toggle, ready_toggle)
    CONTROL(Toggle, playing_first_toggle)
    CONTROL(Button, playAs_button)
    CONTROL(Button, stopPlayingAs_button)
    CONTROL(Button, kick_button)

  public:
    void Setup(const HostedRoom::Nation& nation);
    void Setup(const RoomClient::Member& idler);  // a member without a nation

  private:
    void Begin(const RoomClient::Member* member);
};
