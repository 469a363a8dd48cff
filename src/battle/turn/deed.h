// A deed that scenario events may answer, such as a capture or a declaration of war, or one of their own.
// What belongs to it happens at once, so peers hear of it at once, and only afterwards is the end of the war
// looked for.
//
// A guest's deed has three steps, since only the master of a room runs events:
// 1. He tells what he has done before: the master's word tells of nations as the master knows them.
// 2. He does it. The calls that tell of it set off the events at the master's device.
// 3. He asks what they have done, and waits for that word (MustAwaitPeers).
//
// So make this object before the first call that tells of the deed. Deeds within it are parts of it.
#pragma once

#include "battle/victory.h"

class Deed {
  public:
    Deed();
    ~Deed();
    Deed(const Deed&) = delete;
    Deed& operator=(const Deed&) = delete;

  private:
    static void TellWhatCameBefore();
    static void TellWhatEventsDid();  // the master
    static void AskWhatEventsDid();   // a guest

    const Unsettled unsettled_;
};
