// Tells the host what the player does at the window: keys, mouse, fingers, attention.
#pragma once

#include "host/key_code.h"

#include <QHash>
#include <QLineF>
#include <QPoint>

#include <optional>

class QEvent;
class QKeyEvent;
class QSinglePointEvent;
class QWindow;

class PlayerInput {
  public:
    void Hear(const QEvent& event, const QWindow& window);
    // Once a frame: of a pointer that has left the window no events come.
    void LookForMouse(const QWindow& window);

  private:
    void HearKey(const QKeyEvent& event, bool isDown);
    void FollowMouse(const QSinglePointEvent& mouse);
    void LeaveWindow(const QWindow& window);

    bool hasMouseLeft_ = false;
    QLineF way_;                       // the mouse's last, in the window
    QPoint lastSeen_;                  // on the screen
    std::optional<QPointF> thrownTo_;  // beyond the window's edge
    QHash<quint32, KeyCode> held_;  // by the key's place: with Shift let go first it gives another character
};
