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
    double touched_ = 0;    // when the player last touched the device, or wasn't awaited
    double visited_ = 0;    // when the others last couldn't have played without him
    int minutesTold_ = -1;  // how long the others still wait, as they have read last; -1 at first
};
