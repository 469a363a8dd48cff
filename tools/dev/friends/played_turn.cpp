/*
 * Plays one turn in a friend's program and reports to the table what was sent and what came back.
 * NameSomebody gives a unit a unique name, tells the table and then sends the unit to the peers;
 * ListenForOrders reports the same name when the program's own call arrives from the room. The
 * listener has to be set up before the first order, or its return goes unreported.
 */
#include "played_turn.h"

#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/told_turn.h"
#include "battle/turn/turn_manager.h"
#include "board/unit_go.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "realtime/room_client.h"
#include "seat.h"
#include "support/person.h"

#include <QDateTime>

namespace {

void NameSomebody(const QString& name) {
    static int last = 0;
    const auto& units = Turn::now().currPlayer->ListOfUnits;
    if (units.empty()) return;
    // Goes round the units from call to call: of three, it takes 1, 2, 0 and then 1 again.
    Unit& unit = *units[size_t(++last) % units.size()];
    if (unit.unitGO && unit.unitGO->isMoving) return;
    // The time in milliseconds tells the names of successive orders apart, and the friend's name
    // in front is what ListenForOrders looks for.
    unit.ForcedCustomName = name + ' ' + QString::number(QDateTime::currentMSecsSinceEpoch());
    TellTable(kOrders, QString("%1 %2").arg(unit.ID).arg(unit.ForcedCustomName));
    Peers::TellOfUnit(unit);
}

template <typename Call>
std::optional<Call> ReadOwn(const RoomClient::Message& call) {
    // The content is only decoded for the program's own calls of the wanted kind.
    if (!call.isOwn || call.kind != Call::kName) return {};
    return Peers::Read<Call>(Utils::ConvertByteArrayToObject(call.content).to<Peers::Arguments>());
}

}  // namespace

void ListenForOrders(const QString& name) {
    // The name is copied, since the listener outlives this call.
    RoomClient::Instance->onMessage += [name](const RoomClient::Message& call) {
        const auto sync = ReadOwn<Calls::SyncUnit>(call);
        // Units are also sent for other reasons; only those that bear this friend's name count as
        // orders.
        if (sync && sync->unit->ForcedCustomName.startsWith(name))
            TellTable(kIsHeard, QString("%1 %2").arg(sync->unit->ID).arg(sync->unit->ForcedCustomName));
        if (const auto war = ReadOwn<Calls::WarDeclaration>(call))
            TellTable(kIsAtWar, war->player.text() + '|' + war->other.text());
    };
}

// The name is taken by value because the coroutine goes on after its caller's expression has
// ended; `person` must live until it is done.
Routine CR_PlayTurn(Person& person, QString name, int orders, float pause) {
    const Player* const player = Turn::now().currPlayer;
    const auto hasTurn = [player] { return Turn::now().currPlayer == player && !Session::now().isOver; };
    for (int i = 0; i < orders && hasTurn(); ++i) {
        if (i > 0) co_await RealSeconds(pause);
        const auto isMoving = [] {
            return Selection::now().selectedUnitGO && Selection::now().selectedUnitGO->isMoving;
        };
        while (hasTurn() && (isMoving() || MustAwaitPeers())) co_await NextFrame();
        // The turn or the session may have ended during the wait, and then no further order may be
        // given.
        if (!hasTurn()) co_return;
        NameSomebody(name);
        person.GiveOrder();
    }
    if (orders == 0) co_await RealSeconds(3);  // a device that lacks the game gets it meanwhile
    while (hasTurn()) {
        const UnitGO* const selected = Selection::now().selectedUnitGO;
        // Asks for the end of the turn on each frame until another player has it or the session is
        // over, but not while the selected unit moves.
        if (!selected || !selected->isMoving) TurnManager::instance->NextTurnConfirmation();
        co_await NextFrame();
    }
}
