#include "realtime/shared_war.h"

#include "base/files.h"
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "online/records/room_properties.h"
#include "realtime/battle_calls.h"
#include "realtime/room_game.h"

#include <QDirIterator>

#include <map>
#include <ranges>

static QString ReachedBy(const RoomClient::Member& member) {
    return member.properties[RoomProperties::REACHED].toString();
}
static QString EveningOf(const RoomClient::Member& member) {
    return ReachedBy(member).section('Z', 0, 0);  // when its room was made
}

template <typename Fits>
static std::optional<QFileInfo> FindLatest(const Fits& fits) {
    Utils::FinishSaves();
    std::map<std::pair<QString, Utils::TimeOfSave>, QFileInfo> found;
    QDirIterator files(Files::DataFolder() + "/Saves", {"*.sav"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo save = files.nextFileInfo();
        const auto note = FileNote::Read(save.filePath());
        if (note && note->isOfRoom && fits(save, *note))
            found[{note->reached, Utils::WhenWritten(save)}] = save;
    }
    for (const auto& [reached, save] : std::views::reverse(found)) {
        if (Utils::IsWhole(save)) return save;
    }
    return {};
}

std::optional<QFileInfo> SharedWar::FindSave() {
    return FindLatest([](const QFileInfo& save, const FileNote&) { return !Utils::HasEnded(save); });
}

std::optional<QFileInfo> SharedWar::FindSave(int war) {
    if (war == 0) return {};
    return FindLatest([war](const QFileInfo&, const FileNote& note) { return note.war == war; });
}

QString SharedWar::FindReached(int war) {
    const auto save = FindSave(war);
    return save ? FileNote::Read(save->filePath())->reached : QString();
}

static size_t OwnTurnsIn(const GameData& game) {
    const Player* const own = game.TryFindLocalPlayer();
    return own ? own->Stats.size() : 0;
}

// The latest may be that of another player of the war, who shares this device.
bool SharedWar::GoesBackTo(const GameData& save) {
    const auto latest = FindSave(save.map->WeatherSeed);
    size_t ended = 0;
    const auto read = [&] { ended = OwnTurnsIn(*Utils::ReadGame(latest->filePath())); };
    return latest && Log::Guard("GoesBackTo", read) && OwnTurnsIn(save) != ended;
}

int SharedWar::NumberOf(const RoomClient::Room& room) {
    return room.properties[RoomProperties::WAR].toInt();
}

// Whoever goes back knows what he undoes, but for evenings that he has missed.
int SharedWar::FindHost(const RoomClient::Room& room) {
    const auto host = room.members.find(room.master);
    const bool goesBack = host != room.members.end() && room.properties[RoomProperties::GOES_BACK].toBool();
    const QString known = goesBack ? EveningOf(host->second) : QString();
    const auto rank = [&](const auto& entry) {
        const auto& [number, member] = entry;
        const bool hasPlayedIt = !RoomGame::OwnNationOf(member, room).isEmpty();  // else nobody believes him
        const bool counts = hasPlayedIt && EveningOf(member) > known;
        return std::pair(counts ? ReachedBy(member) : QString(), number == room.master);
    };
    const auto latest = std::ranges::max_element(room.members, {}, rank);
    return rank(*latest).first.isEmpty() ? 0 : latest->first;
}

bool SharedWar::HasSaveOf(const RoomClient::Room& room) {
    const QString own = FindReached(NumberOf(room));
    return !own.isEmpty() && own.startsWith(room.properties[RoomProperties::SINCE].toString());
}

bool SharedWar::IsUndoneIn(const RoomClient::Room& room) {
    const QString own = FindReached(NumberOf(room));
    if (own.isEmpty() || HasSaveOf(room) || room.me == room.master) return false;
    const QString began = room.properties[RoomProperties::BEGAN_AT].toString();
    return own > began || (own != began && own.endsWith(BattleCalls::kOrderedAlone));
}

std::optional<QString> SharedWar::FindRoom(int war) {
    const auto rank = [](const RoomClient::ListedRoom& room) {
        return std::pair(room.people, room.properties[RoomProperties::SINCE].toString());
    };
    const RoomClient::ListedRoom* best = nullptr;
    for (const auto& [name, room] : RoomClient::Instance->rooms()) {
        const bool isOfWar = war != 0 && room.properties[RoomProperties::WAR].toInt() == war;
        if (isOfWar && room.people > 0 && (!best || rank(room) > rank(*best))) best = &room;
    }
    return best ? std::optional(best->name) : std::nullopt;
}
