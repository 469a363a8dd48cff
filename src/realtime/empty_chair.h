// A program that its player has left open. Whoever comes back to their war would wait for him in vain, so its
// line ends as if it were lost: his seat waits for a while, then the computer plays, and this device asks him
// whether he wants to come back.
#pragma once

#include "host/component.h"
#include "realtime/room_listener.h"

class EmptyChair : public Component {
    Q_OBJECT

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnDestroy() override { listener_.End(); }

  private:
    RoomListener listener_;
    double awaited_ = 0;      // since when others wait for him, and he has touched nothing
    double visited_ = 0;      // since when a friend is there whom he hasn't seen
    bool isVisited_ = false;  // by one who has come since his last touch
};
