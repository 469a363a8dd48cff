#include "ended_turns.h"

#include "base/files.h"
#include "battle/saving.h"
#include "calls/war_digest.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "realtime/last_room.h"
#include "seat.h"

void EndedTurns::Note() {
    const Player* const nation = Turn::now().currPlayer;
    if (!nation) return;
    PutOnRecord();
    KeepBooks();  // the device that has played the turn has done so too
    GameData& game = GameData::Instance();
    const SharedGame shared;
    const QString file =
        QString("%1 %2 %3.sav").arg(player_).arg(game.map->turnCount).arg(nation->Name.text());
    Files::Write(qEnvironmentVariable(kStates) + '/' + file,
                 Utils::ConvertObjectToByteArray(Boxed::borrow(game)));
    const BattleCalls& calls = *BattleCalls::Instance;
    const RoomClient::Progress& progress = calls.game();
    const auto room = LastRoom::Find();  // known also while the line is lost
    const int call = int(progress.heard.value_or(0)) + calls.ahead();
    const QString digest = QString::number(DigestOfWar(), 16);
    turns_.push_back({call, QString("%1 %2/%3:%4 %5 ")
                                    .arg(game.map->turnCount)
                                    .arg(room ? room->name : QString())
                                    .arg(progress.battle)
                                    .arg(call)
                                    .arg(digest) +
                                file});
}

// On other devices this call comes before all that this device has done and they haven't heard yet. So a
// turn that has ended here meanwhile gets a later number. It can't be compared if the call is a decision of
// the master, such as who leads a nation: the others knew that when the turn ended, and this device didn't.
void EndedTurns::Hear(const RoomClient::Message& call) {
    if (call.number == 0) return;
    const auto isLater = [&call](const EndedTurn& turn) { return turn.call >= int(call.number); };
    if (call.isMasters) std::erase_if(turns_, isLater);
    for (EndedTurn& turn : turns_) turn.call += isLater(turn);
}

void EndedTurns::Tell() {
    const BattleCalls& calls = *BattleCalls::Instance;
    if (calls.state() != BattleCalls::State::InStep) return;
    while (!turns_.empty() && int(*calls.game().heard) >= turns_.front().call) {
        TellTable(kTurn, turns_.front().words);
        turns_.pop_front();
    }
}
