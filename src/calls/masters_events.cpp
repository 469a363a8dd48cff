#include "calls/masters_events.h"

#include "core/of_battle.h"
#include "ports/peers.h"

#include <utility>

using Peers::MastersEvents;

static OfBattle<MastersEvents> theMastersEvents;

MastersEvents& MastersEvents::now() {
    return *theMastersEvents;
}

bool MastersEvents::areRunHere() const {
    return isAlone_ || !IsRealtimeMultiplayer() || IsMasterClient();
}

void MastersEvents::Note(Run run) {
    noted_.push_back(std::move(run));
}

std::vector<MastersEvents::Run> MastersEvents::TakeNoted() {
    return std::exchange(noted_, {});
}

void MastersEvents::GoOnAlone() {
    isAlone_ = true;
}

void MastersEvents::BeginTurn() {
    noted_.clear();
    isAsked_ = false;
}

int32_t MastersEvents::Ask() {
    isAsked_ = true;
    return ++question_;
}

void MastersEvents::HearQuestion(int32_t question) {
    question_ = question;
    isAsked_ = true;
}

int32_t MastersEvents::Answer() {
    isAsked_ = false;
    return question_;
}

void MastersEvents::HearAnswer(int32_t question) {
    noted_.clear();
    isAsked_ &= question != question_;
}
