/*
 * Keeps the calls that the service has numbered and the own ones that haven't come back yet, and
 * works out from them what a scene or the room has to hear again. Hear feeds both queues in the
 * order of the numbers. After a break ListUnheard compares the own count with the service's; when
 * a game from a peer has come, or won't, CatchUp or TakeKept picks the calls that the scene lacks.
 */
#include "realtime/war_knowledge.h"

#include <algorithm>
#include <iterator>

static constexpr size_t kMostRecent = 5000;
static constexpr qsizetype kMostRecentBytes = 16 << 20;

// Everything goes, the sharers and isApart too; whoever needs something of it afterwards must take
// it out before, as ListUnheard does.
void WarKnowledge::Enter(const RoomClient::Room& room) {
    *this = {};
    heard_ = latest_ = room.number;
    told_ = room.told.value_or(0);
    battles_ = room.battles;
}

void WarKnowledge::BeginBattle() {
    unheard_.clear();
    told_ = 0;
    ++battles_;
}

void WarKnowledge::Hear(const Call& call, bool isOwn, bool isKept) {
    latest_ = call.number;
    // While calls are kept, heard_ stands still and marks where TakeKept has to begin.
    if (!isKept) heard_ = latest_;
    told_ += isOwn;
    // One of the battle before may still be on its way.
    const auto isBack = [&](const Own& own) { return own.kind == call.kind && own.content == call.content; };
    if (isOwn && !unheard_.empty() && isBack(unheard_.front())) unheard_.pop_front();
    recent_.push_back(call);
    recentBytes_ += call.content.size();
    // Nothing is dropped while a game is on its way, since it may lack any of these. Otherwise the
    // oldest go as soon as either limit is passed.
    while (!isKept && (recent_.size() > kMostRecent || recentBytes_ > kMostRecentBytes)) {
        recentBytes_ -= recent_.front().content.size();
        recent_.pop_front();
    }
}

const std::deque<WarKnowledge::Own>& WarKnowledge::ListUnheard(const RoomClient::Room& room) {
    std::deque<Own> own = std::exchange(unheard_, {});
    isApart |= room.hasPlayedElsewhere && room.told != told_;  // there since this game came
    const bool canBeTold = room.told && !isOlderThan(room) && !isApart;
    // The service has got these, only their return was lost: with 7 come back here and 9 counted
    // there, the first two are not told again.
    if (canBeTold)
        own.erase(own.begin(), own.begin() + std::min<ptrdiff_t>(*room.told - told_, std::ssize(own)));
    const bool leads = room.me == room.master;
    const auto isVoid = [&](const Own& call) { return !canBeTold || (!leads && !call.isOrder); };
    // The first void call cuts off all that follow it, even orders, and losing any sets isApart.
    const auto end = std::ranges::find_if(own, isVoid);
    const bool wasApart = isApart;
    Enter(room);
    isApart = wasApart || end != own.end();
    unheard_.assign(own.begin(), end);
    return unheard_;
}

std::vector<WarKnowledge::Call> WarKnowledge::CatchUp(const Game& game, int self) {
    heard_ = latest_;
    std::vector<Call> missing;
    std::ranges::copy_if(recent_, std::back_inserter(missing), [&](const Call& call) {
        // With begun 40 and applied 36, call 38 is missing if another member sent it, but not if
        // the game's sender did.
        return call.number > (call.sender == game.sender ? game.begun : game.applied);
    });
    // Made in the scene before. Once they have come back they would undo what is ordered here until then.
    for (const Own& own : unheard_)
        missing.push_back({.sender = self, .kind = own.kind, .content = own.content});
    return missing;
}

std::vector<WarKnowledge::Call> WarKnowledge::TakeKept(int self) {
    const uint32_t from = std::exchange(heard_, latest_);
    std::vector<Call> missing;  // what this scene has done itself it knows
    std::ranges::copy_if(recent_, std::back_inserter(missing),
                         [&](const Call& call) { return call.number > from && call.sender != self; });
    return missing;
}

void WarKnowledge::ShareWithAll(const RoomClient::Room& room) {
    for (const auto& [number, member] : room.members) {
        if (member.isHere) sharers_.insert(number);
    }
}

bool WarKnowledge::isSharedWithAll(const RoomClient::Room& room) const {
    // This device doesn't count, nor do members who are away; alone in the room the answer is
    // true.
    return std::ranges::none_of(room.members, [&](const auto& one) {
        return one.second.isHere && one.first != room.me && !sharers_.contains(one.first);
    });
}
