#include "core/persistence/save_files.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/world/map.h"
#include "ports/peers.h"

#include <QDir>
#include <QDirIterator>

namespace Utils {

QString PathOfSave(const GameData& game, const QString& name) {
    const bool hasPeers = game.isPBEM || Peers::IsRealtimeMultiplayer();
    return Files::DataFolder() + (hasPeers ? "/Saves/Multiplayer/" : "/Saves/") + Files::SafeName(name) +
           GameData::EXTENSION_NAME;
}

// Saves dated in the future were written before the clock was set back: all others are newer. Up to a day
// ahead it is only another time zone, or another system's clock.
TimeOfSave WhenWritten(const QFileInfo& save) {
    const QDateTime time = save.lastModified();
    return {time <= QDateTime::currentDateTime().addDays(1), time};
}

bool IsWhole(const QFileInfo& save) {
    return Log::Guard("IsWhole", [&] { RefuseDamage(Files::Read(save.filePath())); });
}

// The file that remembers the end of a war: its time is that of the end, its text the last online turn that
// has ended. Several online games may have begun with one save, and several accounts may play one of them at
// this device. Trying out the end of a room's war alone doesn't end the room's.
static QString PathOfEnd(const FileNote& war) {
    const QString number = QString::number(war.war) + (war.isOfRoom ? " with friends" : "");
    return Files::DataFolder() + "/Ended wars/" +
           Files::SafeName(war.Session().isEmpty() ? number : war.SessionAndPlayer());
}

void RememberEndOfWar(const FileNote& war) {
    FinishSaves();
    Log::Guard("RememberEndOfWar", [&] { Files::Write(PathOfEnd(war), war.TurnOpened().toUtf8()); });
}

bool HasTurnEnded(const FileNote& war) {
    QFile end(PathOfEnd(war));
    return !war.Session().isEmpty() && end.open(QFile::ReadOnly) &&
           war.TurnOpened().toUtf8() <= end.readAll();
}

void OpenTurnAgain(const FileNote& war) {
    if (HasTurnEnded(war)) QFile::remove(PathOfEnd(war));
}

bool HasEnded(const QFileInfo& save) {
    const auto note = FileNote::Read(save.filePath());
    if (!note || !note->Session().isEmpty()) return note && HasTurnEnded(*note);
    const QFileInfo end(PathOfEnd(*note));
    return note->war != 0 && end.exists() && WhenWritten(save) <= WhenWritten(end);
}

// "Continue" offers neither a war that has ended nor the turn of another account.
static bool IsPassedOver(const QFileInfo& save) {
    const auto note = FileNote::Read(save.filePath());
    return HasEnded(save) || (note && note->IsOthersTurn());
}

std::optional<QFileInfo> GetMostRecentSaveFile() {
    FinishSaves();
    const QString folder = Files::DataFolder() + "/Saves";
    if (!QFileInfo(folder).isDir()) throw FileError("The folder of saves is missing.", folder);
    std::optional<QFileInfo> newest;
    for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
        const QFileInfo file = files.nextFileInfo();
        if (file.suffix() != "sav" || file.fileName().contains("multiplayer")) continue;
        const bool isNewer = !newest || WhenWritten(file) > WhenWritten(*newest);
        if (isNewer && !IsPassedOver(file)) newest = file;
    }
    return newest;
}

std::vector<QFileInfo> SavesOfLeftGames(const GameData& likeThis) {
    FinishSaves();
    const QDir folder = QFileInfo(PathOfSave(likeThis, "any")).dir();
    std::vector<QFileInfo> found;
    for (const QFileInfo& file : folder.entryInfoList({"*.sav"}, QDir::Files, QDir::Time)) {
        const auto note = FileNote::Read(file.filePath());
        if (note && note->leftAs == file.completeBaseName()) found.push_back(file);
    }
    return found;
}

QString FreeNameOfSave(const GameData& game, const QString& title, const QString& taken) {
    FinishSaves();
    constexpr int kLongest = 60;  // letters, so that a number still has room
    const QString first = Files::SafeName(title.left(kLongest));
    QString name = first;
    for (int number = 2; name == taken || QFileInfo::exists(PathOfSave(game, name)); ++number) {
        name = QString("%1 (%2)").arg(first).arg(number);
    }
    return name;
}

// Whether the game may take the place of the save that was kept: a save that was opened by mistake and left
// at once never replaces a turn half played.
static bool HasComeFurther(const FileNote& own, const std::optional<FileNote>& kept) {
    return kept && own.war && own.IsOfSameWar(*kept) && own.SessionAndPlayer() == kept->SessionAndPlayer() &&
           kept->turn <= own.turn && kept->played <= own.played;
}

QString ChooseNameWhenLeft(const GameData& game, const QString& title, const QString& taken) {
    const FileNote own = FileNote::Of(game);
    for (const QFileInfo& file : SavesOfLeftGames(game)) {
        const auto note = FileNote::Read(file.filePath());
        if (HasComeFurther(own, note) && note->leftAs != taken) return note->leftAs;
    }
    return FreeNameOfSave(game, title, taken);
}

QString GetFileNameWithoutExtension(const QFileInfo& file) {
    const QString name = file.fileName();
    if (name.isEmpty()) {
        Log::Error("FileInfo is null.");
        return QStringLiteral("FILEINFO IS NULL");
    }
    if (name.size() < 4) throw std::invalid_argument("a file name without an extension");
    return name.chopped(4);
}

}  // namespace Utils
