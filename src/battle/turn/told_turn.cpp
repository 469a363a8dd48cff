/*
 * Remembers in agreed what peers already know, so that TellTurn sends only what differs from it.
 * TellTurn doesn't renew that record: TellOrders does so itself, and TurnManager::NextTurn through
 * AgreeOnNextTurn.
 */
#include "battle/turn/told_turn.h"

#include "calls/agreement.h"
#include "calls/tell.h"
#include "core/of_battle.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "ports/peers.h"

static OfBattle<Agreement> agreed;
static OfBattle<bool> isLeaderNew;

bool HasTurnHere(const Player& player) {
    return player.IsComputer ? Peers::IsMasterClient() : player.IsLocalClientPlayer();
}

bool MustAwaitPeers() {
    const Player* player = Turn::now().currPlayer;
    return Peers::IsRealtimeMultiplayer() && player &&
           (!player->IsLocalClientPlayer() || Peers::Scope::isMasterAwaited());
}

void AgreeOnTurn() {
    *agreed = Agreement::Now();
}

void AgreeOnlyOnHexes() {
    *agreed = Agreement::OnHexes();
}

void AgreeOnNextTurn() {
    const bool isSure = HasTurnHere(*Turn::now().currPlayer) && !*isLeaderNew;
    *isLeaderNew = false;
    isSure ? AgreeOnTurn() : AgreeOnlyOnHexes();
}

// Dropping to hexes covers this turn, and the flag makes the next AgreeOnNextTurn do the same for
// one more.
void NoteNewLeader() {
    *isLeaderNew = true;
    AgreeOnlyOnHexes();
}

void TellTurn(const Player& player) {
    agreed->TellChanges(&player);
}

void TellOrders() {
    const Player* player = Turn::now().currPlayer;
    if (!Peers::IsRealtimeMultiplayer() || !player || !HasTurnHere(*player)) return;
    TellTurn(*player);
    AgreeOnTurn();
}
