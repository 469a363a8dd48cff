// What peers hear of whole turns and of orders that they carry out by themselves.
#include "ai/opponent.h"
#include "base/random.h"
#include "battle/diplomacy/treaties.h"
#include "battle/moves/transport.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/turn_manager.h"
#include "calls/tell.h"
#include "core/persistence/object_blob.h"
#include "core/players/turn.h"
#include "core/world/map.h"

namespace {

// The names of the calls in their order, as a room's master hears them go out.
class Room {
  public:
    Room() {
        ports_.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        ports_.Install(Peers::IsMasterClient, [] { return true; });
        ports_.Install(Peers::RPC, [this](const QString& name, const ArgumentList&) { calls << name; });
        ports_.Install(Peers::RaiseEvent,
                       [this](int code, const ArgumentList&) { calls << "event " + QString::number(code); });
    }
    QStringList calls;

  private:
    PortInstallations ports_;
};

struct PlayedTurn {
    QStringList calls;
    QByteArray end;  // the game after the turn
};

// The Soviet Union takes a town, attacks, buys and heals.
PlayedTurn PlayComputersTurn(bool inSilence) {
    Random::MakeRepeatable(1);
    Opponent field({"....", ".AB.", ".CT.", "...."});
    field.us().IsPlaying = field.us().IsPlayingFirst = true;
    field.town('T', field.enemy());
    field.ours(Kinds::Tank(), 'A');
    field.ours(Kinds::Infantry(), 'C').CurrHP = 50;
    field.theirs(Kinds::Infantry(), 'B').CurrHP = 1;
    Room room;
    std::optional<Peers::Scope> scope;
    if (inSilence) scope.emplace(Peers::Doing::EachByItself);
    ComputersTurn::now().startAITurn = true;
    EXPECT_TRUE(Host::RunUntil([&] { return Turn::now().currPlayer != &field.us(); }));
    field.map().Notifications.clear();
    return {room.calls, Utils::ObjectToBlob(Boxed::borrow(GameData::Instance()))};
}

}  // namespace

TEST(Scope, CoversAWholeTurnOfTheComputerAndChangesNothingInIt) {
    const PlayedTurn told = PlayComputersTurn(false), silent = PlayComputersTurn(true);
    for (const char* call : {"RPC_AttackUnit", "RPC_KillUnit", "RPC_MoveUnit", "RPC_CaptureVP", "event 98"})
        EXPECT_TRUE(told.calls.contains(call)) << call << " in " << told.calls.join(' ').toStdString();
    EXPECT_EQ(told.calls.last(2), QStringList({"RPC_EndTurn", "RPC_EventsRun"}))
        << "the rest every device does by itself";
    EXPECT_EQ(silent.calls, QStringList("RPC_EventsRun")) << "the master's word";
    EXPECT_EQ(told.end, silent.end);
}

// A person's units are supplied at the end of his turn: paid once on every device, not twice.
TEST(Scope, LiesOverTheChangeOfTurns) {
    Opponent field({"A.", ".T"});
    Player& finland = field.enemy();
    finland.IsComputer = false;
    finland.IsPlaying = true;
    finland.MoneyAmount = 1000;
    field.us().IsPlayingFirst = true;
    Turn::now().currPlayer = &finland;
    Unit& unit = field.theirs(Kinds::Infantry(), 'A');
    unit.CurrAmmo = 1;
    unit.AutoSupplies = true;
    Room room;
    TurnManager::instance->NextTurn();
    EXPECT_LT(finland.MoneyAmount, 1000);
    const QStringList ending{"RPC_SyncPlayer", "RPC_SyncNotifications", "RPC_EndTurn"};
    // The master tells at once of the events of the new round, and of what they may have changed between the
    // steps.
    EXPECT_EQ(room.calls.last(4), ending + QStringList("RPC_EventsRun"));

    Turn::now().currPlayer = &finland;
    finland.IsPlaying = true;
    field.us().IsPlaying = false;
    room.calls.clear();
    const Peers::Scope scope(Peers::Doing::EachByItself);  // another player has ended the turn
    TurnManager::instance->NextTurn();
    EXPECT_EQ(room.calls, QStringList("RPC_EventsRun"));
}

TEST(Scope, ANewFactionIsToldAtOnceAndAsAWhole) {
    Opponent field({"A.", ".T"});
    Room room;
    ChangeFaction(field.us(), "Nordic league", false);
    EXPECT_EQ(room.calls.join(' '), "RPC_SyncPlayerData");
}

TEST(Scope, LeavesTheGunsToWhoDropsTheParatroopers) {
    DrawnField field({".....", "..A.G", "....."});
    field.war("Finland", "Soviet Union");
    Turn::now().currPlayer = &field.player("Finland");
    Unit kind = Kinds::Infantry();
    kind.IsParatrooper = true;
    Unit gun = Kinds::Any("AA", "FilterAA");
    gun.Range = 3;
    field.put("Soviet Union", gun, 'G');
    Unit& unit = field.put("Finland", kind, 'A');
    LoadParatrooper(*unit.unitGO);
    Room room;
    DropParatrooper(*unit.unitGO);
    EXPECT_EQ(room.calls.count("RPC_AttackUnit"), 1);
    EXPECT_EQ(room.calls.mid(room.calls.size() - 3),
              QStringList({"RPC_EmbarkDisembark", "RPC_PlaySound", "RPC_SyncUnit"}));

    const int32_t health = unit.CurrHP;
    LoadParatrooper(*unit.unitGO);
    room.calls.clear();
    const Peers::Scope scope(Peers::Doing::EachByItself);
    LandParatrooper(*unit.unitGO);  // as a peer repeats the landing
    EXPECT_FALSE(unit.IsDropable);
    EXPECT_EQ(unit.CurrHP, health);
    EXPECT_TRUE(room.calls.isEmpty());
}
