/*
 * Finds, closes and deletes the saves of turns by turn games that the player left unfinished. A
 * turn is known by one text, session, player and moment joined by blanks, which travels in a
 * FileNote; the functions compare either its session alone or the whole of it. Saves are deleted
 * as files, while the end of a turn or war is remembered apart from them through Utils, so it
 * outlasts the files. News of ended wars uses that same memory, under a made-up session called
 * "archive".
 */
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

// Carries nothing but the flag. It stands in for a real game where the save functions want one.
static GameData ByTurns() {
    GameData game;
    game.isPBEM = true;
    return game;
}

// Leaves out those of other accounts at this device.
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

// Gives "id name moment". A session that was never played has no moment, so its name ends with the
// blank after the player.
QString LeftTurns::NameOf(const GameSessionDetails& session) {
    const QString begun = session.LastPlayedAtUtc ? UtcText(*session.LastPlayedAtUtc) : QString();
    return QStringList{session.Id.toString(QUuid::WithoutBraces), session.ActivePlayerUsername, begun}.join(
        ' ');
}

std::vector<FileNote> LeftTurns::Open() {
    std::map<QString, FileNote> latest;
    // "any" is only a file name to get at the folder; no such save has to exist.
    const QDir saves = QFileInfo(Utils::PathOfSave(ByTurns(), "any")).dir();
    for (const QFileInfo& file : saves.entryInfoList({"*.sav"}, QDir::Files)) {
        const auto note = FileNote::Read(file.filePath());
        if (!note || note->Session().isEmpty() || note->IsOthersTurn() || Utils::HasEnded(file)) continue;
        FileNote& known = latest[note->Session()];
        // A session seen for the first time gets an empty note from the map, which any turn
        // replaces. Later the texts of one session are compared, and of two equal ones the file
        // read last stays.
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
        // A save as late as the open turn counts here even if it can't be continued. PlayTurn then
        // tells the player that his turn begins anew.
        left.isThere |= note.TurnOpened() >= open.TurnOpened();
        if (!isHis || note.openTurn != open.openTurn) continue;
        Log::Guard("LeftTurns::Find", [&] { left.game = Utils::ReadGame(file.filePath()); });
        // A save that gave no game doesn't end the search: another one may hold the same turn.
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

static FileNote TurnOf(const QString& session, const QString& moment) {
    return {.openTurn = QStringList{session, PlayerSettings::Instance().Username, moment}.join(' ')};
}
// The letter "a" sorts behind every digit, so the end of an ordinary turn never reaches this mark.
// HasWarEnded therefore tells a finished war from a finished turn.
static FileNote LastOf(const QUuid& session) {
    const QString any = "any";  // later than all moments, which begin with a figure
    return TurnOf(session.toString(QUuid::WithoutBraces), any);
}

void LeftTurns::EndAll(const QUuid& session) {
    Drop(session);
    Utils::RememberEndOfWar(LastOf(session));
}

bool LeftTurns::HasWarEnded(const QUuid& session) {
    return Utils::HasTurnEnded(LastOf(session));
}

std::vector<GameSessionDetails> LeftTurns::TakeNews(const std::vector<GameSessionDetails>& over) {
    // Up to when the player knows the archive is remembered like the end of a session's turns.
    const auto upTo = [](const QString& moment) { return TurnOf("archive", moment); };
    // An empty moment sorts before all others, so any mark that was ever set answers yes here.
    const bool isFirst = !Utils::HasTurnEnded(upTo({}));
    std::vector<GameSessionDetails> news;
    QString latest;
    for (const GameSessionDetails& war : over) {
        const QString end = UtcText(war.UpdatedAtUtc);
        // Known wars count too, so the mark moves up to the latest end in the list. With the mark
        // at the second of three wars, only the third is news, and the mark then moves to the
        // third.
        latest = std::max(latest, end);
        const bool isKnown = isFirst || Utils::HasTurnEnded(upTo(end)) || HasWarEnded(war.Id);
        if (!isKnown) news.push_back(war);
    }
    // An empty list at the first call still sets a mark, with an empty moment. The next call is
    // then no longer the first, and its wars are news.
    if (!Utils::HasTurnEnded(upTo(latest))) Utils::RememberEndOfWar(upTo(latest));
    return news;
}

// Deletes files only. A turn of this session can still be opened afterwards, unlike after EndAll.
void LeftTurns::Drop(const QUuid& session) {
    for (const QFileInfo& file : SavesOfLeftTurns()) {
        if (IsOf(file, session)) QFile::remove(file.filePath());
    }
}
