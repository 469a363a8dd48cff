/*
 * Keeps one small JSON record for each account on the disk, with the last room, its war and, if
 * there is one, the save to go on from. Keep starts or renews the record, and KeepGame then adds
 * the game to it or takes it out, so Keep has to come first. Each change reads the whole record
 * and writes it anew; nothing stays in memory between calls. FindGame hands out the game only
 * while its save is unchanged.
 */
#include "realtime/last_room.h"

#include "base/files.h"
#include "base/log.h"
#include "core/settings/player_settings.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

// The account's id is in the name, so players who share a device don't overwrite each other's
// record. SetAside and Forget append .sav to this same path.
QString PathOfLastRoom() {
    return Files::DataFolder() + "/Last rooms/" +
           PlayerSettings::Instance().UserId.toString(QUuid::WithoutBraces) + ".json";
}

// Missing or unreadable text gives an invalid time, for which the callers test.
QDateTime TimeOf(const QJsonValue& text) {
    return QDateTime::fromString(text.toString(), Qt::ISODateWithMs);
}
// The milliseconds matter: FindGame compares the time with that of the file, and a save written at
// 12:00:00.250 would no longer match 12:00:00.
QString TextOf(const QDateTime& time) {
    return time.toUTC().toString(Qt::ISODateWithMs);
}

// JSON strings hold text and not raw bytes, so the content goes through Base64. ReadCall undoes
// each step.
QJsonObject Write(const BattleCalls::Own& call) {
    return {{"to", call.to},
            {"kind", QString::fromLatin1(call.kind)},
            {"content", QString::fromLatin1(call.content.toBase64())},
            {"told", call.isTold}};
}
BattleCalls::Own ReadCall(const QJsonValue& json) {
    return {uint16_t(json["to"].toInt()), json["kind"].toString().toLatin1(),
            QByteArray::fromBase64(json["content"].toString().toLatin1()), json["told"].toBool()};
}

void Write(const LastRoom& room) {
    QJsonObject json{{"room", room.name},
                     {"scenario", room.scenario},
                     {"war", room.war},
                     {"since", TextOf(room.since)},
                     {"entered", TextOf(room.entered)}};
    // A room without a game gets no such entry, which is how KeepGame takes a former one off the
    // disk.
    if (room.game) {
        QJsonArray unheard;
        for (const BattleCalls::Own& call : room.game->calls.unheard) unheard.append(Write(call));
        // The count of calls heard must be set by now, as it is read without a test. The ordered
        // count is unsigned with 32 bits: 3,000,000,000 wouldn't fit an int, so it is written as
        // qint64 and read with toInteger.
        json["game"] = QJsonObject{{"save", room.game->save.filePath()},
                                   {"written", TextOf(room.game->written)},
                                   {"battle", room.game->calls.game.battle},
                                   {"heard", *room.game->calls.game.heard},
                                   {"ordered", qint64(room.game->calls.ordered)},
                                   {"turns", room.game->calls.game.turns},
                                   {"orders", room.game->calls.game.orders},
                                   {"unheard", unheard},
                                   {"events", room.game->calls.events}};
    }
    Log::Guard("LastRoom::Write",
               [&] { Files::Write(PathOfLastRoom(), QJsonDocument(json).toJson(QJsonDocument::Compact)); });
}

}  // namespace

std::optional<LastRoom> LastRoom::Find() {
    const QFileInfo file(PathOfLastRoom());
    if (!file.isFile()) return {};
    QJsonObject json;
    Log::Guard("LastRoom::Find",
               [&] { json = QJsonDocument::fromJson(Files::Read(file.filePath())).object(); });
    // Text that isn't a JSON object also ends here, and counts as no record.
    if (json.isEmpty()) return {};
    // A record without one of these times takes that of its file. The save's own time gets no such
    // substitute, since a guess there could match the wrong file.
    const auto timeOr = [&](const char* name) {
        const QDateTime time = TimeOf(json[name]);
        return time.isValid() ? time : file.lastModified();
    };
    LastRoom room{.name = json["room"].toString(),
                  .scenario = json["scenario"].toString(),
                  .war = json["war"].toInt(),
                  .since = timeOr("since"),
                  .entered = timeOr("entered")};
    if (const QJsonObject game = json["game"].toObject(); !game.isEmpty()) {
        BattleCalls::Kept calls{.game = {.battle = game["battle"].toInt(),
                                         .heard = game["heard"].toInt(),
                                         .turns = game["turns"].toInt(),
                                         .orders = game["orders"].toInt()},
                                .ordered = uint32_t(game["ordered"].toInteger()),
                                .events = game["events"].toObject()};
        // The calls keep the order in which they were written.
        for (const QJsonValue& call : game["unheard"].toArray()) calls.unheard.push_back(ReadCall(call));
        room.game = {QFileInfo(game["save"].toString()), TimeOf(game["written"]), calls};
    }
    return room;
}

std::optional<LastRoom::Game> LastRoom::FindGame(const QString& room) {
    const auto last = Find();
    if (!last || last->name != room || !last->game) return {};
    const QDateTime written = last->game->written;
    // A changed or deleted save has another time, or none. The test for validity is needed because
    // Qt takes two invalid times as equal: an unreadable time and a missing file would match.
    return written.isValid() && last->game->save.lastModified() == written ? last->game : std::nullopt;
}

// If the player comes back to the same battle, `since` and the game stay as they are.
void LastRoom::Keep(const QString& name, const FileNote& battle) {
    const QDateTime now = QDateTime::currentDateTimeUtc();
    auto room = Find();
    // The new record has no game, so the calls kept from another battle can't be applied to this
    // one.
    if (!room || room->name != name || room->war != battle.war)
        room = {.name = name, .scenario = battle.scenario, .war = battle.war, .since = now};
    room->entered = now;
    Write(*room);
}

void LastRoom::KeepGame(const std::optional<Game>& game) {
    auto room = Find();
    // Without a record there is no room to which the game could belong.
    if (!room) return;
    room->game = game;
    Write(*room);
}

QFileInfo LastRoom::SetAside(const QString& save) {
    const QString copy = PathOfLastRoom() + ".sav";
    // QFile::copy doesn't overwrite, so the former copy has to go first. The path comes back even
    // if copying fails; whoever needs the file must check that it exists.
    QFile::remove(copy);
    QFile::copy(save, copy);
    return QFileInfo(copy);
}

void LastRoom::Forget() {
    // The empty ending stands for the record itself. A file that isn't there does no harm, as
    // remove then just returns false.
    for (const char* ending : {"", ".sav"}) QFile::remove(PathOfLastRoom() + ending);
}
