// Where the camera looks as a turn begins: each person goes on where he last looked at the map, and begins at
// home.
#pragma once

#include "host/component.h"

#include <QPointF>

#include <map>

struct Player;

class OwnView : public Component {
    Q_OBJECT

  protected:
    void OnFrame() override;

  private:
    void FollowRoom();
    void OpenInRoom();
    void WaitAtHome();  // while computers play before the person's first turn
    void ComeClose();

    bool isOpen_ = false, isClose_ = false;
    const Player* localNation_ = nullptr;   // in a room only
    const Player* nationOnTurn_ = nullptr;  // null in a computer's turn
    const Player* lastNation_ = nullptr;    // the last that a person has played
    std::map<const Player*, QPointF> places_;
};
