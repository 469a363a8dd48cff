#include "realtime/battle_calls.h"

#include <algorithm>
#include <functional>

void BattleCalls::Begin(const RoomClient::Progress& game, const Origin& from) {
    End();
    game_ = game;
    from_ = from;
    RoomClient::Instance->Play(game);
}

void BattleCalls::End() {
    game_ = {};
    from_ = {};
    unheard_.clear();
    isVoid_ = isUpToDate_ = false;
}

void BattleCalls::Abandon() {
    VoidFrom(unheard_.begin());
    game_.heard.reset();
    isVoid_ = true;
    isUpToDate_ = false;
}

// Sending

void BattleCalls::Send(uint16_t to, const QByteArray& kind, const QByteArray& content, bool isOrder) {
    if (isVoid_) return isOrder ? onVoidOrder() : void();
    const bool isOfWar = to == SentTo::kAll || to == SentTo::kAside;
    if (isOfWar) unheard_.push_back({to, kind, content, isOrder, isUpToDate_});
    if (isUpToDate_) FollowMaster();  // a computer's turn may go on here that it began as the master
    if (isUpToDate_ && !isVoid_) RoomClient::Instance->Send(to, kind, content);
}

void BattleCalls::SendKept() {
    isUpToDate_ = true;
    VoidDecisions();
    for (Own& own : unheard_) {
        own.isTold = true;
        RoomClient::Instance->Send(own.to, own.kind, own.content);
    }
    TellWhenVoid();
}

void BattleCalls::FollowMaster() {
    if (!isUpToDate_) return RoomClient::Instance->Play(game_);  // it hears the rest first
    VoidDecisions();
    TellWhenVoid();
}

void BattleCalls::VoidDecisions() {
    if (!RoomClient::Instance->isMaster()) VoidFrom(std::ranges::find(unheard_, false, &Own::isOrder));
}

void BattleCalls::VoidFrom(std::deque<Own>::iterator first) {
    if (first == unheard_.end()) return;
    const bool hasOrder = std::any_of(first, unheard_.end(), std::mem_fn(&Own::isOrder));
    unheard_.erase(first, unheard_.end());
    isVoid_ = true;
    if (hasOrder) onVoidOrder();
}

void BattleCalls::TellWhenVoid() {
    if (isVoid_ && isUpToDate_ && unheard_.empty()) onVoid();
}

// Hearing

void BattleCalls::Hear(const RoomClient::Message& call) {
    if (isNews(call)) return onCall(call);
    TellWhenVoid();
}

bool BattleCalls::isNews(const RoomClient::Message& call) {
    if (call.number == 0) return !isVoid_;                          // no part of the war
    if (!game_.heard || call.number <= *game_.heard) return false;  // of another game, or told twice
    game_.heard = call.number;
    if (call.isOwn && !unheard_.empty() && unheard_.front().isTold) {
        unheard_.pop_front();
        return false;
    }
    if (call.member == from_.member && from_.ahead > 0) {
        --from_.ahead;
        return false;
    }
    // He has played on at another device, or another has led the room since: they know nothing of this.
    const RoomClient::Room* room = RoomClient::Instance->room();  // lost as the scene opened, perhaps
    const bool isByPlayer = room && call.member == room->me;
    const auto isVoid = [&](const Own& own) { return isByPlayer || (call.isMasters && !own.isOrder); };
    if (!call.isOwn && !isUpToDate_) VoidFrom(std::ranges::find_if(unheard_, isVoid));
    return !isVoid_;
}
