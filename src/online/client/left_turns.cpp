#include "online/client/left_turns.h"

#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "online/records/utc.h"

using namespace ServerDTOs;

// Those of other accounts at this device stay as they are.
static std::vector<QFileInfo> SavesOfLeftTurns() {
    GameData byTurns;
    byTurns.isPBEM = true;
    std::vector<QFileInfo> saves = Utils::SavesOfLeftGames(byTurns);
    std::erase_if(saves, [](auto& save) {
        const FileNote note = *FileNote::Read(save.filePath());
        return note.isOfRoom || note.IsOthersTurn();
    });
    return saves;
}

QString LeftTurns::NameOf(const GameSessionDetails& session) {
    const QString begun = session.LastPlayedAtUtc ? UtcText(*session.LastPlayedAtUtc) : QString();
    return QStringList{session.Id.toString(QUuid::WithoutBraces), session.ActivePlayerUsername, begun}.join(
        ' ');
}

LeftTurns::Found LeftTurns::Find(const GameSessionDetails& session) {
    Found left;
    const bool isHis = session.State == GameSessionStates::ONGOING && session.IsActivePlayer();
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        const QString turn = FileNote::Read(file.filePath())->openTurn;
        left.isThere |= turn.startsWith(session.Id.toString(QUuid::WithoutBraces));
        if (!isHis || turn != NameOf(session)) continue;
        Log::Guard("LeftTurns::Find", [&] { left.game = Utils::ReadGame(file.filePath()); });
        if (left.game) break;
    }
    return left;
}

void LeftTurns::Drop(const QUuid& session) {
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        Log::Guard("LeftTurns::Drop", [&] {
            if (Utils::ReadGame(file.filePath())->sessionID == session) QFile::remove(file.filePath());
        });
    }
}
