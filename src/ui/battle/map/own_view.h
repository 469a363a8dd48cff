// Each person's turn begins where that person last looked at the map, the first one at home.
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
    const Player* own_ = nullptr;      // in a room, whom the person here leads
    const Player* playing_ = nullptr;  // the person whose turn it is
    const Player* last_ = nullptr;     // whose turn was the last that a person had
    std::map<const Player*, QPointF> places_;
};
