#include "online/client/unsent_turns.h"

#include "base/files.h"
#include "base/log.h"
#include "core/settings/player_settings.h"
#include "online/records/json.h"

#include <QDir>

namespace {

QString Folder() {
    return Files::DataFolder() + "/Unsent turns/" +
           PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces);
}
QString PathOf(const QUuid& session) {
    return Folder() + '/' + session.toString(QUuid::WithoutBraces) + ".json";
}

}  // namespace

void UnsentTurns::Keep(const ServerDTOs::EndTurnRequest& turn) {
    Log::Guard("UnsentTurns::Keep", [&] { Files::Write(PathOf(turn.gameSessionId), ToJson(turn)); });
}

void UnsentTurns::Drop(const QUuid& session) {
    QFile::remove(PathOf(session));
}

std::vector<ServerDTOs::EndTurnRequest> UnsentTurns::All() {
    std::vector<ServerDTOs::EndTurnRequest> turns;
    for (const QFileInfo& file :
         QDir(Folder()).entryInfoList({"*.json"}, QDir::Files, QDir::Time | QDir::Reversed)) {
        Log::Guard("UnsentTurns::All", [&] {
            ServerDTOs::EndTurnRequest turn;
            if (FromJson(Files::Read(file.filePath()), turn)) {
                turns.push_back(std::move(turn));
            } else {
                Files::KeepUnreadable(file.filePath());
            }
        });
    }
    return turns;
}
