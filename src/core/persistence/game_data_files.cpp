// Writing the game to files and reading it back.
#include "base/files.h"
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/world/map.h"
#include "ports/mods.h"

#include <QFileInfo>

#include <future>

namespace {

// An empty name is logged and refused without an exception, so that callers simply return and
// nothing is written.
bool IsNamed(const QString& fileName) {
    if (fileName.isEmpty()) Log::Error("Save file name is null or empty.");
    return !fileName.isEmpty();
}

// The name passes through Files::SafeName before it becomes part of the path. Errors of the write
// itself still come out of SaveData as exceptions.
void SaveInFolder(GameData& game, const QString& folder, const QString& fileName) {
    if (!IsNamed(fileName)) return;
    game.SaveData(Files::DataFolder() + folder + Files::SafeName(fileName) + GameData::EXTENSION_NAME);
}

}  // namespace

void GameData::OnSerializing() {
    // A scenario goes on naming the mods of its nations when it is edited without them.
    const bool lacksMods = map && !map->HasBegun() && HasUnknownNations();
    // Signatures that such a scenario already carries stay as they are. If it has none, the
    // present ones are taken even then.
    if (!lacksMods || !modSignatures) modSignatures = Mods::GetGameplayModSignatures();
}

void GameData::Save(const QFileInfo& file) {
    if (file.filePath().isEmpty()) {
        Log::Error("Save FileInfo is null or empty.");
        return;
    }
    SaveData(file.absoluteFilePath());
}

void GameData::SaveData(const QString& fullPath) {
    if (fullPath.isEmpty()) {
        Log::Error("Save file full path is null or empty.");
        return;
    }
    // A background save may still be writing, perhaps to this very path. Waiting for it keeps an
    // older snapshot from landing on top of this newer one.
    Utils::FinishSaves();
    try {
        // Load refuses a game with a fault, so it is refused here too, before the file that stands
        // at the path is touched.
        if (const char* fault = Fault()) throw StoredDataError(QString("The game has %1.").arg(fault));
        const QByteArray stream = Utils::ConvertObjectToByteArray(Boxed::borrow(*this));
        // The note is appended before the checksum is made, so that the sum is taken over both.
        Files::Write(fullPath, Utils::WithCheckSum(stream + FileNote::Of(*this).ToBytes()));
    } catch (const StoredDataError& error) {
        Log::Error("SerializationException when writing save data to disk: " + error.text());
        throw;
    } catch (const FileError& error) {
        Log::Error("IO exception when writing save data to disk: " + error.message);
        throw;
    }
}

void GameData::SaveAsScenarioFile(const QString& fileName) {
    SaveInFolder(*this, "/Maps/", fileName);
}

void GameData::SaveAsSaveFile(const QString& fileName) {
    // The path comes from PathOfSave and not from SaveInFolder, so the name has to be tested here.
    if (!IsNamed(fileName)) return;
    SaveData(Utils::PathOfSave(*this, fileName));
}

void GameData::SaveToCloud(const QString& fileName) {
    SaveInFolder(*this, "/Saves/Steam Cloud/", fileName);
}

// The latest save that is written in the background. Each waits for the one before, so that they end in
// order.
static std::shared_future<void>& LatestBeside() {
    static std::shared_future<void> latest;  // the program doesn't end before this save has
    return latest;
}

void Utils::FinishSaves() {
    // Before the first background save there is no shared state, and wait() needs one. It doesn't
    // rethrow either: a failed write is reported through the future that SaveDataAsync returned.
    if (LatestBeside().valid()) LatestBeside().wait();
}

// The game is turned into bytes on the calling thread, so that it may change while another thread
// compresses and writes them. A StoredDataError isn't thrown to the caller: it comes back in a
// future that is already finished.
std::future<void> GameData::SaveDataAsync(const QString& fullPath) {
    QByteArray snapshot;
    try {
        if (const char* fault = Fault()) throw StoredDataError(QString("The game has %1.").arg(fault));
        snapshot = Utils::ObjectToBlob(Boxed::borrow(*this));
    } catch (const StoredDataError& error) {
        std::promise<void> failed;
        failed.set_exception(
            std::make_exception_ptr(StoredDataError("Failed to serialize snapshot: " + error.text())));
        return failed.get_future();
    }
    // The note is made here as well, in the capture, because it reads the live game. The task then
    // holds nothing but its own path and bytes.
    std::packaged_task<void()> write([fullPath, snapshot, note = FileNote::Of(*this).ToBytes()] {
        try {
            Files::Write(fullPath, Utils::WithCheckSum(Utils::Compress(snapshot) + note));
        } catch (const FileError& error) {
            // The packaged task catches this and hands it to whoever calls get() on the returned
            // future.
            throw FileError("I/O error while writing save data: " + error.message, error.path);
        }
    });
    std::future<void> written = write.get_future();
    auto inOrder = [before = LatestBeside(), write = std::move(write)]() mutable {
        // Both are released here, or the latest save would keep the games of all earlier ones in memory.
        if (before.valid()) std::exchange(before, {}).wait();
        std::exchange(write, {})();
    };
    // The future of std::async has to be kept: if it were dropped here, its destructor would block
    // the caller until the file was written.
    LatestBeside() = std::async(std::launch::async, std::move(inOrder)).share();
    return written;
}

void GameData::Load(const QString& filePath) {
    // ReadGame returns a game or throws, so the pointer can be followed without a test. On a throw
    // the running game stays.
    SetData(std::move(*Utils::ReadGame(filePath)));
}

std::shared_ptr<GameData> Utils::ReadGame(const QString& path) {
    // The file asked for may be the one that a background save is still writing.
    FinishSaves();
    if (path.trimmed().isEmpty() || !QFileInfo(path).isFile()) {
        throw FileError("Save file not found.", path);
    }
    try {
        const Boxed root = ConvertByteArrayToObject(Files::Read(path));
        auto game = root.to<std::shared_ptr<GameData>>();
        // A stored null becomes an empty game, so that Fault() has an object to judge.
        if (!game) game = std::make_shared<GameData>();
        if (const char* fault = game->Fault()) {
            throw StoredDataError(QString("Loaded GameData has %1.").arg(fault));
        }
        const auto note = FileNote::Read(path);
        if (note) game->openTurn = note->openTurn;
        // The name in the note is taken only if it leads back to this same path. A save that was
        // copied or renamed since doesn't pass as the one it was left as.
        if (note && QFileInfo(PathOfSave(*game, note->leftAs)) == QFileInfo(path))
            game->leftAs = note->leftAs;
        return game;
    } catch (const StoredDataError& error) {
        Log::Error("Compressed save is corrupted: " + error.text());
        throw;
    } catch (const FileError& error) {
        Log::Error("Could not read save file: " + error.message);
        throw;
    }
}
