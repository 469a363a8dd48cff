/*
 * Stores each unsent record as a JSON file and reads them back; the folders are the only state, so
 * nothing has to be loaded first. The account's id is looked up at each call, so a change of
 * account changes the folder at once.
 */
#include "online/client/unsent_turns.h"

#include "base/files.h"
#include "base/log.h"
#include "core/settings/player_settings.h"
#include "online/records/json.h"

#include <QDir>

using namespace ServerDTOs;

namespace {

constexpr char kTurns[] = "Unsent turns", kEndings[] = "Unsent endings", kSurrenders[] = "Unsent surrenders";

QString FolderOf(const char* kind) {
    return Files::DataFolder() + '/' + kind + '/' +
           PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces);
}
// The session is the file's name, so a kind has one path for each session.
QString PathOf(const char* kind, const QUuid& session) {
    return FolderOf(kind) + '/' + session.toString(QUuid::WithoutBraces) + ".json";
}

template <typename Record>
bool Write(const char* kind, const Record& record) {
    return Log::Guard("UnsentTurns::Keep",
                      [&] { Files::Write(PathOf(kind, record.gameSessionId), ToJson(record)); });
}

// QDir::Time puts the newest first and Reversed turns that round. A folder that doesn't exist
// gives an empty list. Each file has its own guard, so that one failure doesn't cost the others.
template <typename Record>
std::vector<Record> ReadAll(const char* kind) {
    std::vector<Record> records;
    for (const QFileInfo& file :
         QDir(FolderOf(kind)).entryInfoList({"*.json"}, QDir::Files, QDir::Time | QDir::Reversed)) {
        Log::Guard("UnsentTurns::All", [&] {
            Record record;
            if (FromJson(Files::Read(file.filePath()), record)) {
                records.push_back(std::move(record));
            } else {
                Files::KeepUnreadable(file.filePath());
            }
        });
    }
    return records;
}

}  // namespace

bool UnsentTurns::Keep(const EndTurnRequest& turn) {
    return Write(kTurns, turn);
}
void UnsentTurns::Keep(const EndGameRequest& ending) {
    Write(kEndings, ending);
}
void UnsentTurns::Keep(const ForfeitRequest& surrender) {
    Write(kSurrenders, surrender);
}
// A session seldom has all three files; removing a missing one just returns false, which is
// ignored.
void UnsentTurns::Drop(const QUuid& session) {
    for (const char* kind : {kTurns, kEndings, kSurrenders}) QFile::remove(PathOf(kind, session));
}

std::vector<EndTurnRequest> UnsentTurns::All() {
    return ReadAll<EndTurnRequest>(kTurns);
}
std::vector<EndGameRequest> UnsentTurns::AllEndings() {
    return ReadAll<EndGameRequest>(kEndings);
}
std::vector<ForfeitRequest> UnsentTurns::AllSurrenders() {
    return ReadAll<ForfeitRequest>(kSurrenders);
}
