// Tells the host what the player does at the window: keys, mouse, fingers, attention.
#pragma once

#include "host/key_code.h"

#include <QHash>

class QEvent;
class QKeyEvent;
class QWindow;

class PlayerInput {
  public:
    void Hear(const QEvent& event, const QWindow& window);
    // Once a frame: of a pointer that has left the window no events come.
    void LookForMouse(const QWindow& window);

  private:
    void HearKey(const QKeyEvent& event, bool isDown);

    bool hasMouseLeft_ = false;
    QHash<quint32, KeyCode> held_;  // by the key's place: with Shift let go first it gives another character
};
