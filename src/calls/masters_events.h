// What only the master of a room does: events, partisans. Guests' devices note it and wait until the master
// has told of it; a guest who becomes the master meanwhile does it. The master notes what a guest's call sets
// off, too, and does it later: other events of the same deed may follow.
#pragma once

#include "base/symbol.h"

#include <QJsonObject>

#include <vector>

namespace Peers {

class MastersEvents {
  public:
    struct Task {
        enum class Kind { DueEvents, Event, Partisans };
        Kind kind = Kind::DueEvents;
        int32_t event = 0;
        Symbol nation = {}, loser = {};  // the event town's captor and loser; or whose partisans may rise
    };

    static MastersEvents& now();

    bool areRunHere() const;  // by the master, or by a member who goes on alone
    bool areOver() const { return noted_.empty() && !isAsked_; }

    void Note(const Task& task);    // by a device that doesn't do it now
    std::vector<Task> TakeNoted();  // by the device that does it
    void GoOnAlone();               // without the others, who may never tell
    void BeginTurn();               // a guest knows all that was done in the turn before

    // A guest who has done what events may answer asks whether they have told all: an earlier word may be on
    // its way already.
    int32_t Ask();  // gives the question's number, for the call
    void HearQuestion(int32_t question);
    int32_t Answer();  // gives the question that the master's word answers
    void HearAnswer(int32_t question);

    // For a guest who leaves before the answer, and comes back
    QJsonObject Write() const;
    void Read(const QJsonObject& written);

  private:
    std::vector<Task> noted_;
    int32_t question_ = 0;
    bool isAsked_ = false;
    bool isAlone_ = false;
};

}  // namespace Peers
