#include "online/client/left_turns.h"

#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "online/records/utc.h"

#include <QDir>

#include <map>
#include <ranges>

using namespace ServerDTOs;

static GameData ByTurns() {
    GameData game;
    game.isPBEM = true;
    return game;
}

// Those of other accounts at this device stay as they are.
static std::vector<QFileInfo> SavesOfLeftTurns() {
    std::vector<QFileInfo> saves = Utils::SavesOfLeftGames(ByTurns());
    std::erase_if(saves, [](auto& save) {
        const FileNote note = *FileNote::Read(save.filePath());
        return note.isOfRoom || note.IsOthersTurn();
    });
    return saves;
}

static bool IsOf(const QFileInfo& save, const QUuid& session) {
    return FileNote::Read(save.filePath())->Session() == session.toString(QUuid::WithoutBraces);
}

QString LeftTurns::NameOf(const GameSessionDetails& session) {
    const QString begun = session.LastPlayedAtUtc ? UtcText(*session.LastPlayedAtUtc) : QString();
    return QStringList{session.Id.toString(QUuid::WithoutBraces), session.ActivePlayerUsername, begun}.join(
        ' ');
}

std::vector<FileNote> LeftTurns::Open() {
    std::map<QString, FileNote> latest;
    const QDir saves = QFileInfo(Utils::PathOfSave(ByTurns(), "any")).dir();
    for (const QFileInfo& file : saves.entryInfoList({"*.sav"}, QDir::Files)) {
        const auto note = FileNote::Read(file.filePath());
        if (!note || note->Session().isEmpty() || note->IsOthersTurn() || Utils::HasEnded(file)) continue;
        FileNote& known = latest[note->Session()];
        if (known.openTurn <= note->openTurn) known = *note;
    }
    const auto notes = std::views::values(latest);
    return {notes.begin(), notes.end()};
}

LeftTurns::Found LeftTurns::Find(const GameSessionDetails& session) {
    Found left;
    const bool isHis = session.State == GameSessionStates::ONGOING && session.IsActivePlayer();
    const FileNote open{.openTurn = NameOf(session)};
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        const FileNote note = *FileNote::Read(file.filePath());
        if (note.Session() != open.Session()) continue;
        left.isThere |= note.TurnOpened() >= open.TurnOpened();
        if (!isHis || note.openTurn != open.openTurn) continue;
        Log::Guard("LeftTurns::Find", [&] { left.game = Utils::ReadGame(file.filePath()); });
        if (left.game) break;
    }
    return left;
}

void LeftTurns::End(const QString& turn) {
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        if (FileNote::Read(file.filePath())->openTurn == turn) QFile::remove(file.filePath());
    }
    Utils::RememberEndOfWar({.openTurn = turn});
}

void LeftTurns::EndAll(const QUuid& session) {
    Drop(session);
    const QString any = "any";  // later than all moments, which begin with a figure
    const QStringList turn{session.toString(QUuid::WithoutBraces), PlayerSettings::Instance().Username, any};
    Utils::RememberEndOfWar({.openTurn = turn.join(' ')});
}

void LeftTurns::Drop(const QUuid& session) {
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        if (IsOf(file, session)) QFile::remove(file.filePath());
    }
}
