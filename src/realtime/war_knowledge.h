// How much of the room's war is known here, and to whom else. The service numbers the calls that all hear,
// and whoever lacks the fewest leads the room. Kept are those that a whole game from a peer may lack, and the
// own ones until they have come back: the others a lost line has swallowed, and they are told again.
#pragma once

#include "realtime/room_client.h"

#include <deque>
#include <set>
#include <vector>

class WarKnowledge {
  public:
    using Call = RoomClient::Message;

    void Enter(const RoomClient::Room& room);  // without a battle of its
    void BeginBattle();                        // the master opens one: nothing told before is part of it

    struct Own {
        QByteArray kind, content;
        bool isOrder;  // he may tell it whoever leads the room
    };
    void NoteTold(const Own& call) { unheard_.push_back(call); }
    void Hear(const Call& call, bool isOwn, bool isKept);  // for the game that is coming

    uint32_t heard() const { return heard_; }  // the last number that the open battle has heard
    // As far as the service says how many there were
    bool isOlderThan(const RoomClient::Room& room) const { return room.told && room.battles != battles_; }
    // The line is back: what the room has to hear again. What this device did as the master is void when
    // another leads now, and so is whatever came after it. All is in a war that was opened since, and where
    // an older service doesn't say how much has come through.
    const std::deque<Own>& ListUnheard(const RoomClient::Room& room);

    // The master's game contains what he had heard, the calls up to `applied`, and his own up to its first
    // slice, `begun`.
    struct Game {
        int sender = 0;
        uint32_t begun = 0, applied = 0;
    };
    std::vector<Call> CatchUp(const Game& game, int self);  // its scene stands: what it lacks
    std::vector<Call> TakeKept(int self);                   // it won't come: what the old scene has missed

    // Peers lack something of this battle that they can't be told: it ends when their game comes.
    bool isApart = false;

    // Who has the same game
    void ShareWithAll(const RoomClient::Room& room);  // who are there now
    void ShareWithNobody() { sharers_.clear(); }
    void Lose(int member) { sharers_.erase(member); }
    bool isSharedWithAll(const RoomClient::Room& room) const;

  private:
    std::deque<Call> recent_;
    qsizetype recentBytes_ = 0;
    std::deque<Own> unheard_;
    uint32_t heard_ = 0, latest_ = 0;
    uint32_t told_ = 0;  // the own calls that have come back, of this battle
    int battles_ = 0;    // that the room has opened
    std::set<int> sharers_;
};
