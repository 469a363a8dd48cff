// A program that its player has left open, in his own turn or in a lobby that is ready to start. His friends
// would wait for him in vain, so its line ends as if it were lost: his seat waits for a while, then the
// computer plays, and this device asks him whether he wants to come back.
#pragma once

#include "host/component.h"

class EmptyChair : public Component {
    Q_OBJECT

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    double touched_ = 0;    // or his turn began
    double visited_ = 0;    // since when the others could play without him
    int minutesTold_ = -1;  // for which they still wait; what an earlier program has told is unknown
};
