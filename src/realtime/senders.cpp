#include "realtime/senders.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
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
    if (sender.isMaster) return true;
    if (*sentBy == Master) return false;
    if (Plays(sender, Turn::now().currPlayer)) return true;
    return *sentBy == NationsOwner &&
           Plays(sender, GameData::Instance().TryFindPlayerByName(values[0].to<Symbol>()));
}

bool IsOwnOrder(const QByteArray& kind, const Peers::Arguments& values) {
    using enum Calls::SentBy;
    const auto sentBy = Received::WhoSends(kind, values);
    const Player* player = Turn::now().currPlayer;
    const bool isOwnTurn = player && !player->IsComputer && player->IsLocalClientPlayer();
    return sentBy == NationsOwner || (sentBy != Master && isOwnTurn);
}

bool IsAside(const QByteArray& kind, const Peers::Arguments& values) {
    if (Received::WhoSends(kind, values) != Calls::SentBy::NationsOwner || kind == Calls::Surrender::kName)
        return false;
    const Player* nation = GameData::Instance().TryFindPlayerByName(values[0].to<Symbol>());
    return nation && !nation->IsComputer && nation->IsLocalClientPlayer();
}
