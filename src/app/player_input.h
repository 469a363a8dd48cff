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
    // Once a frame: no events come of a pointer that has left the window.
    void LookForMouse(const QWindow& window);

  private:
    void HearKey(const QKeyEvent& event, bool isDown);
    void FollowMouse(const QSinglePointEvent& mouse);
    void LeaveWindow(const QWindow& window);

    bool hasMouseLeft_ = false;
    QLineF way_;                       // the mouse's last movement, in the window
    QPoint lastSeen_;                  // where the mouse was last seen, on the screen
    std::optional<QPointF> thrownTo_;  // where the mouse went as it left the window
    QHash<quint32, KeyCode> held_;     // by the key's place: its character changes when Shift is let go first
};
