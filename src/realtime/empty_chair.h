// A player has left the program open, in his own turn or in a lobby that is ready to start. His friends would
// wait for him in vain, so this device ends its line to the room: his seat waits for a while, then the
// computer plays, and the device asks him whether he wants to come back.
#pragma once

#include "host/component.h"

class EmptyChair : public Component {
    Q_OBJECT

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    double touched_ = 0;  // the last time that the player touched the device, or that nobody waited for him
    double visited_ = 0;  // the last time that the others couldn't have played without him
    // For how many minutes the others still wait for the player, as this device has told them last. 0 while
    // he isn't away, -1 before the first time.
    int minutesTold_ = -1;
};
