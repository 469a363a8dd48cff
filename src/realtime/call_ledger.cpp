/*
 * Matches the numbered calls of a room against the calls made here. Keep queues an own call,
 * TellAll hands out the queue for sending, and Hear takes a call off its front when it comes back.
 * That works only while calls return in the order in which they were kept.
 */
#include "realtime/call_ledger.h"

#include <algorithm>
#include <functional>

void CallLedger::Begin(const RoomClient::Progress& game, const Origin& from) {
    game_ = game;
    from_ = from;
    isVoid_ = isUpToDate_ = false;
    unheard_.clear();
}

void CallLedger::Abandon() {
    VoidFrom(unheard_.begin());
    LoseTrack();
    isVoid_ = isUpToDate_ = false;
}

void CallLedger::Keep(int to, const QByteArray& kind, const QByteArray& content, bool isOrder) {
    unheard_.push_back({to, kind, content, isOrder, isUpToDate_});
}

const std::deque<CallLedger::Own>& CallLedger::TellAll() {
    isUpToDate_ = true;
    for (Own& own : unheard_) own.isTold = true;
    return unheard_;
}

void CallLedger::VoidDecisions() {
    // From the first decision on everything goes, later orders too: of order, decision, order only
    // the first stays.
    VoidFrom(std::ranges::find(unheard_, false, &Own::isOrder));
}

void CallLedger::VoidFrom(std::deque<Own>::iterator first) {
    if (first == unheard_.end()) return;
    // Looked up before the erase, which invalidates `first`.
    const bool hasOrder = std::any_of(first, unheard_.end(), std::mem_fn(&Own::isOrder));
    unheard_.erase(first, unheard_.end());
    isVoid_ = true;
    if (hasOrder) onVoidOrder();
}

bool CallLedger::Hear(const RoomClient::Message& call, int me) {
    if (call.number == 0) return !isVoid_;                     // no part of the war
    if (call.number <= game_.heard.value_or(0)) return false;  // it was told twice
    game_.heard = call.number;
    if (call.isOwn && !unheard_.empty() && unheard_.front().isTold) {
        unheard_.pop_front();
        return false;
    }
    // With `ahead` 2, this member's next two calls are only counted, and his third happens here.
    if (call.sender == from_.member && from_.ahead > 0) {
        --from_.ahead;
        return false;
    }
    // He has played on at another device, or another has led the room since: they know nothing of this.
    const auto isVoid = [&](const Own& own) { return call.sender == me || (call.isMasters && !own.isOrder); };
    if (!call.isOwn && !isUpToDate_) VoidFrom(std::ranges::find_if(unheard_, isVoid));
    return !isVoid_;
}
