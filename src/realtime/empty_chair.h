// A program that its player has left open. Whoever comes back to their war would wait for him in vain, so its
// line ends as if it were lost: his seat waits for a while, then the computer plays, and this device asks him
// whether he wants to come back.
#pragma once

#include "host/component.h"

#include <set>

class EmptyChair : public Component {
    Q_OBJECT

  protected:
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    double awaited_ = 0;  // since when others wait for him, and he has touched nothing
    double visited_ = 0;  // since when a friend is there whom he hasn't seen
    QString room_;        // in which he is, or has been last
    std::set<int> seen_;  // who was there at his last touch, and hasn't left since
};
