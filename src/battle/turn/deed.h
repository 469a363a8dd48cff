// A deed that scenario events may answer, such as a capture or a declaration of war, or a deed of an event.
// All parts of a deed happen at once: peers hear of them together, and only afterwards does the game check
// whether the war has ended.
//
// A guest's deed has three steps, since only the master of a room runs events:
// 1. The guest tells what he did earlier in the turn: the master's answer tells of nations as he knows them.
// 2. The guest does the deed. The calls that tell of it set off the events at the master's device.
// 3. The guest asks what the events have done, and waits for the answer (MustAwaitPeers).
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
