// A game by turns in one of the lists.
#pragma once

#include "host/controls/controls.h"
#include "online/records/session_records.h"

class GameSlotUI : public QObject {
    Q_OBJECT
    CONTROL(Button, slotButton)
    CONTROL(Control, lockIcon)
    CONTROL(Label, scenario_text)
    CONTROL(Label, description_text)
    CONTROL(Label, turn_text)
    CONTROL(Label, activePlayerUsername_text)
    CONTROL(Label, playerCount_text)
    CONTROL(Label, hostUsername_text)
    CONTROL(Label, mods_text)
    CONTROL(Label, createdAt_text)
    CONTROL(Label, updatedAt_text)
    Q_PROPERTY(bool isOwnTurn MEMBER isOwnTurn NOTIFY isOwnTurnChanged)

  public:
    void Setup(const ServerDTOs::GameSessionDetails& session);

    ServerDTOs::GameSessionDetails session;
    bool isOwnTurn = false;

  Q_SIGNALS:
    void isOwnTurnChanged();
};

// The name, or the text for an unknown one if it is empty.
QString NameOfUser(const QString& userName);
// Asks the host first: a player who is sent out doesn't come back into this game.
void AskToKick(const QString& userName, std::function<void()> kick);
