/*
 * Sums up a game in a small JSON text that lies near the end of its file, so that it can be read
 * without the game. `Of` gathers the facts from a game, `ToBytes` writes them, and `Read` finds
 * them again from the end of the file backwards: check sum, mark, length, text. Writer and reader
 * must therefore agree on the keys and on the sizes below. A note that is too long to write gives
 * empty bytes, and one that can't be read gives nothing.
 */
#include "core/persistence/file_note.h"

#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "i18n/phrases.h"
#include "i18n/translate.h"
#include "ports/peers.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

constexpr const char* kMark = "NOTE";
constexpr qsizetype kLength = 4, kMarked = kLength + 4;  // four digits, then the mark
constexpr qsizetype kCheckSum = 11;
// Shared by both directions: `ToBytes` gives up a longer text, and `Read` fetches no more than
// this before the mark. A lower limit would put longer notes of existing files out of reach, and
// one above 9999 wouldn't fit the four digits.
constexpr qsizetype kLongest = 2048;
constexpr qsizetype kMostNations = 4;

// All generated wars of one year share a title until their player names them: lists show their files' names,
// which tell when each was made.
bool IsGeneratorsTitle(const QString& title, const QString& file) {
    return LocalizedScenario(file) != file && title.startsWith(Captioned(Translate("txt-scenario"), {}));
}

}  // namespace

bool FileNote::IsOthersTurn() const {
    // The owner is the second word of `openTurn`. Without an open turn the answer is false,
    // whoever is logged in.
    return !openTurn.isEmpty() && TurnOwner() != PlayerSettings::Instance().Username;
}

FileNote FileNote::Of(const GameData& game) {
    FileNote note;
    // A game without a map gives a note of default values, with an empty scenario.
    if (!game.map) return note;
    const QString& file = game.map->FileName;
    const bool isTitled = game.map->IsTitled() && !IsKnownScenario(file);
    note.scenario = isTitled ? game.map->ScenarioName : file;
    // The file's name is added only beside a title, since otherwise `scenario` holds it already. A
    // generator's title goes without it.
    if (isTitled && !IsGeneratorsTitle(note.scenario, file)) note.file = file;
    note.turn = game.map->turnCount;
    note.lastTurn = game.map->NumberOfTurnsToWin;
    note.isOfRoom = Peers::IsRealtimeMultiplayer();
    if (note.isOfRoom) note.reached = Peers::Reached();
    note.war = game.map->WarNumber();
    note.played = game.map->timePlayed;
    note.leftAs = game.leftAs;
    note.openTurn = game.openTurn;
    note.unsavedMap = game.unsavedMap;
    note.isOfCampaign = game.map->IsCampaign;
    for (const auto& player : game.listOfPlayers) {
        const bool isAwaited = note.isOfRoom && game.IsOfFriends(*player);  // though the computer stands in
        if (!player->IsComputer || isAwaited) note.nations << player->Country.text();
        // Sums the units of all players, the computer's included, but leaves out those in reserve.
        note.units += int(std::count_if(player->ListOfUnits.begin(), player->ListOfUnits.end(),
                                        [](const auto& unit) { return !unit->IsReserve; }));
    }
    // Online, the local player's nation replaces the whole list. Offline, or if no local player is
    // found, the list stays as gathered up to four nations; with five it is emptied rather than
    // cut.
    const bool isOnline = note.isOfRoom || !note.openTurn.isEmpty();
    if (const Player* const own = isOnline ? game.TryFindLocalPlayer() : nullptr)
        note.nations = {own->Country.text()};
    else if (note.nations.size() > kMostNations)
        note.nations.clear();
    return note;
}

QByteArray FileNote::ToBytes() const {
    // These four facts are always written, so a valid note is never an empty object. Most others
    // are left out at their default values, which `Read` gets back from a missing key.
    QJsonObject facts{{"scenario", scenario}, {"turn", turn}, {"lastTurn", lastTurn}, {"units", units}};
    if (!file.isEmpty()) facts["file"] = file;
    if (firstBattle > 0) facts["firstBattle"] = firstBattle;
    if (isOfRoom) facts["isOfRoom"] = true;
    if (!reached.isNone()) facts["reached"] = reached.Write();
    if (isOfCampaign) facts["isOfCampaign"] = true;
    if (!nations.isEmpty()) facts["nations"] = QJsonArray::fromStringList(nations);
    if (!openTurn.isEmpty()) facts["openTurn"] = openTurn;
    if (!unsavedMap.isEmpty()) facts["unsavedMap"] = unsavedMap;
    if (war) facts["war"] = war;
    // The time played is stored only together with `leftAs`; without that name it reads back as 0.
    if (!leftAs.isEmpty()) {
        facts["played"] = played;
        facts["leftAs"] = leftAs;
    }
    const QByteArray text = QJsonDocument(facts).toJson(QJsonDocument::Compact);
    // Dropped whole, because a shortened JSON text couldn't be parsed.
    if (text.size() > kLongest) return {};
    // The length follows the text, since the reader comes from behind: a text of 137 bytes ends in
    // 0137NOTE.
    return text + QByteArray::number(text.size()).rightJustified(kLength, '0') + kMark;
}

std::optional<FileNote> FileNote::Read(const QString& path) {
    QFile file(path);
    // Only the last 2067 bytes at most are read: 2048 of text, 8 for length and mark, 11 of check
    // sum. A shorter file is read from its start.
    if (!file.open(QFile::ReadOnly) ||
        !file.seek(std::max<qint64>(0, file.size() - kLongest - kMarked - kCheckSum)))
        return std::nullopt;
    const QByteArray end = file.readAll().chopped(std::min<qint64>(kCheckSum, file.size()));
    if (!end.endsWith(kMark)) return std::nullopt;
    const qsizetype size = end.last(kMarked).first(kLength).toInt();
    // A length that isn't a number reads as 0 and is refused, as is one greater than the bytes in
    // front of it, which the next line couldn't cut out.
    if (size <= 0 || size > end.size() - kMarked) return std::nullopt;
    const QJsonObject facts = QJsonDocument::fromJson(end.chopped(kMarked).last(size)).object();
    if (facts.isEmpty()) return std::nullopt;
    const bool isOfRoom = facts["isOfRoom"].toBool();
    // The initialisers have to follow the order in which the struct declares its fields, or this
    // won't compile.
    return FileNote{.scenario = facts["scenario"].toString(),
                    .file = facts["file"].toString(),
                    .turn = facts["turn"].toInt(),
                    .lastTurn = facts["lastTurn"].toInt(),
                    .units = facts["units"].toInt(),
                    .firstBattle = facts["firstBattle"].toInt(),
                    .isOfRoom = isOfRoom,
                    .reached = HowFar::Read(facts["reached"].toString()),
                    .war = facts["war"].toInt(),
                    .played = facts["played"].toDouble(),
                    .leftAs = facts["leftAs"].toString(),
                    // Older saves of rooms name the turn from which the war went on there.
                    .openTurn = isOfRoom ? QString() : facts["openTurn"].toString(),
                    .unsavedMap = facts["unsavedMap"].toString(),
                    .nations = facts["nations"].toVariant().toStringList(),
                    .isOfCampaign = facts["isOfCampaign"].toBool()};
}
