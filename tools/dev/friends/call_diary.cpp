#include "call_diary.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/map.h"
#include "realtime/battle_calls.h"
#include "seat.h"

#include <QFile>
#include <QTime>

#include <unistd.h>

CallDiary::CallDiary(const QString& player)
    : file_(QString("%1/%2 %3 calls.txt").arg(qEnvironmentVariable(kStates), player).arg(getpid())) {
    RoomClient& rooms = *RoomClient::Instance;
    rooms.onMessage += [this](const RoomClient::Message& call) {
        Note(QString("hears %1 of %2%3%4: %5, %6 bytes")
                 .arg(call.number)
                 .arg(call.member)
                 .arg(call.isOwn ? ", own" : "", call.isMasters ? ", master's" : "", call.kind)
                 .arg(call.content.size()));
    };
    rooms.onMasterChanged += [this](int before) {
        Note(QString("follows %1 in place of %2").arg(RoomClient::Instance->room()->master).arg(before));
    };
    rooms.onJoined += [this] { Note("has come"); };
    rooms.onDisconnected +=
        [this](LineEnd why) { Note(why == LineEnd::Lost ? "has lost the line" : "is out of the room"); };
    rooms.onGame += [this](bool isCurrent) { Note(isCurrent ? "has the game" : "lacks the game"); };
}

void CallDiary::Note(const QString& deed) {
    QFile diary(file_);
    if (!diary.open(QIODevice::Append)) return;
    const Player* const nation = Turn::now().currPlayer;
    const BattleCalls& calls = *BattleCalls::Instance;
    diary.write(QString("%1  %2 %3, %4:%5+%6 %7  %8\n")
                    .arg(QTime::currentTime().toString("HH:mm:ss.zzz"))
                    .arg(GameData::Instance().map ? GameData::Instance().map->turnCount : 0)
                    .arg(nation ? nation->Name.text() : QString())
                    .arg(calls.game().battle)
                    .arg(calls.game().heard ? int(*calls.game().heard) : -1)
                    .arg(calls.ahead())
                    .arg(int(calls.state()))
                    .arg(deed)
                    .toUtf8());
}
