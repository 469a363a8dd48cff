// A seat of a game: its nation, who has it, and what the player can do there.
#pragma once

#include "menus/online/account/username_to_profile.h"
#include "online/records/session_records.h"

class GameContentSlotUI : public QObject {
    Q_OBJECT
    CONTROL(Picture, nationFlag_image)
    CONTROL(Label, nationName_text)
    CONTROL(UsernameToProfile, username)
    CONTROL(Label, configuration_text)
    CONTROL(Button, join_button)
    CONTROL(Button, leave_button)
    CONTROL(Button, kick_button)
    Q_PROPERTY(bool isPlaying MEMBER isPlaying NOTIFY isPlayingChanged)

  public:
    using Action = std::function<void(const ServerDTOs::PlayerSlotItem& seat)>;

    // Without actions the row only shows the seat.
    void Setup(const ServerDTOs::GameSessionDetails& session, const ServerDTOs::PlayerSlotItem& seat,
               Action join = {}, Action leave = {}, Action kick = {});

    bool isPlaying = false;  // it is this seat's turn

  Q_SIGNALS:
    void isPlayingChanged();
};
