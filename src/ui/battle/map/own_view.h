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
    const Player* own_ = nullptr;      // in a room, the nation that the person here leads
    const Player* playing_ = nullptr;  // the nation of the person whose turn it is
    const Player* last_ = nullptr;     // the nation of the last person who had a turn
    std::map<const Player*, QPointF> places_;
};
