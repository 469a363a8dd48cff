/*
 * Checks calls between the members of a room against whose turn it is and who owns the nation
 * concerned. Both directions start from Received::WhoSends, which gives the rule for a kind of
 * call.
 */
#include "realtime/senders.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "online/records/room_bytes.h"
#include "realtime/received_call.h"

namespace {

bool Plays(const Sender& sender, const Player* nation) {
    return nation && !nation->IsComputer && nation->UserId && *nation->UserId == sender.account;
}

}  // namespace

bool MaySend(const Sender& sender, const QByteArray& kind, const Peers::Arguments& values) {
    using enum Calls::SentBy;
    const auto sentBy = Received::WhoSends(kind, values);
    if (!sentBy) return false;
    // Stands after the check for unknown kinds, which are therefore refused even from the master.
    if (sender.isMaster) return true;
    if (*sentBy == Master) return false;
    if (Plays(sender, Turn::now().currPlayer)) return true;
    // Out of his turn a member may send only calls about a nation that he leads himself; their
    // first value must be its name.
    return *sentBy == NationsOwner &&
           Plays(sender, GameData::Instance().TryFindPlayerByName(values[0].to<Symbol>()));
}

uint16_t HearersOf(const QByteArray& kind, const Peers::Arguments& values) {
    using enum Calls::SentBy;
    const auto isOwn = [](const Player* nation) {
        return nation && !nation->IsComputer && nation->IsLocalClientPlayer();
    };
    const auto sentBy = Received::WhoSends(kind, values);
    if (sentBy == NationsOwner) {
        const Player* nation = GameData::Instance().TryFindPlayerByName(values[0].to<Symbol>());
        return isOwn(nation) && kind != Calls::Surrender::kName ? SentTo::kAside : SentTo::kAll;
    }
    // During a computer's turn this gives kDecision, even on the master's device.
    return sentBy != Master && isOwn(Turn::now().currPlayer) ? SentTo::kAll : SentTo::kDecision;
}
