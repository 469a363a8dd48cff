// What only the master of a room does: events, partisans. Guests' devices note it and wait until he has told
// of it, and whoever leads the room by then does it. So does he himself with what a guest's call sets off:
// others of the same deed may follow it.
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
        Symbol nation = {}, loser = {};  // who has taken the event's town, and from whom; or who may rise
    };

    static MastersEvents& now();

    bool areRunHere() const;  // by the master, or by whoever goes on alone
    bool areOver() const { return noted_.empty() && !isAsked_; }

    void Note(const Task& task);    // by a device that doesn't do it now
    std::vector<Task> TakeNoted();  // by the one that does
    void GoOnAlone();               // without the others, who may never tell
    void BeginTurn();               // a guest knows all that was done in the one before

    // Whoever has done what they may answer asks whether that is all: one word may be on its way already.
    int32_t Ask();  // gives the question's number, for the call
    void HearQuestion(int32_t question);
    int32_t Answer();  // gives the question that the master's word answers
    void HearAnswer(int32_t question);

    // For whoever leaves before the answer, and comes back
    QJsonObject Write() const;
    void Read(const QJsonObject& written);

  private:
    std::vector<Task> noted_;
    int32_t question_ = 0;
    bool isAsked_ = false;
    bool isAlone_ = false;
};

}  // namespace Peers
