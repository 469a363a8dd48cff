/*
 * Counts the deeds under way, so that only the outermost one speaks to peers: its constructor
 * tells what came before, and its destructor sends what events did and then, for a waiting guest,
 * asks for it.
 */
#include "battle/turn/deed.h"

#include "base/log.h"
#include "battle/turn/told_turn.h"
#include "calls/masters_events.h"
#include "calls/tell.h"
#include "core/of_battle.h"
#include "core/players/turn.h"

static OfBattle<int> deedsUnderWay;

Deed::Deed() {
    if ((*deedsUnderWay)++ == 0) TellWhatCameBefore();
}

Deed::~Deed() {
    // With two nested deeds the inner one leaves 1 and returns; the outer leaves 0 and speaks,
    // before unsettled_ is destroyed.
    if (--*deedsUnderWay > 0) return;
    TellWhatEventsDid();
    AskWhatEventsDid();
}

void Deed::TellWhatCameBefore() {
    const Player* const player = Turn::now().currPlayer;
    if (Peers::MastersEvents::now().areRunHere() || !player || !HasTurnHere(*player)) return;
    if (Peers::Scope::isLeftToEach()) Log::Error("Peers have heard of a deed before what led to it.");
    // A guest who waits for the master's word tells nothing: the events have changed this turn already.
    if (Peers::Scope::isCompared() && !Peers::Scope::isMasterAwaited()) TellOrders();
}

void Deed::TellWhatEventsDid() {
    Peers::EventsNews::Send();
}

void Deed::AskWhatEventsDid() {
    if (!Peers::Scope::isTold() || !Peers::Scope::isMasterAwaited()) return;
    Peers::Tell(Calls::AskForEvents{Peers::MastersEvents::now().Ask()});
}
