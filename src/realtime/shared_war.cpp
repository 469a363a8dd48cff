/*
 * Finds this device's furthest save of a war and tells whether the game that a room plays, or a
 * loaded one, has left its orders behind. FindLatest searches the data folder, and both FindSave
 * and FindReached rest on it. LackOrdersOf holds the point reached against a game's list of
 * evenings. OfferLaterSave speaks up only when orders are lacking and the battle hasn't caught up
 * yet. No result is kept between calls, so a new question reads the files again.
 */
#include "realtime/shared_war.h"

#include "base/files.h"
#include "calls/tell.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "host/controls/markup.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "realtime/battle_calls.h"

#include <QDirIterator>

#include <map>
#include <ranges>

template <typename Fits>
static std::optional<QFileInfo> FindLatest(const Fits& fits) {
    Utils::FinishSaves();
    // Sorted by how far the war has come; the time of writing decides only between saves that have
    // come equally far.
    std::map<std::pair<HowFar, Utils::TimeOfSave>, QFileInfo> found;
    QDirIterator files(Files::DataFolder() + "/Saves", {"*.sav"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo save = files.nextFileInfo();
        const auto note = FileNote::Read(save.filePath());
        if (note && note->isOfRoom && fits(save, *note))
            found[{note->reached, Utils::WhenWritten(save)}] = save;
    }
    // From the furthest back: a save that isn't whole gives way to the next one, and the check
    // ends at the first whole save.
    for (const auto& [reached, save] : std::views::reverse(found)) {
        if (Utils::IsWhole(save)) return save;
    }
    return {};
}

std::optional<QFileInfo> SharedWar::FindSave() {
    return FindLatest([](const QFileInfo& save, const FileNote&) { return !Utils::HasEnded(save); });
}

std::optional<QFileInfo> SharedWar::FindSave(int war) {
    // 0 stands for no war; without this line every save whose note says 0 would fit.
    if (war == 0) return {};
    return FindLatest([war](const QFileInfo&, const FileNote& note) { return note.war == war; });
}

HowFar SharedWar::FindReached(int war) {
    const auto save = FindSave(war);
    return save ? FileNote::Read(save->filePath())->reached : HowFar();
}

void SharedWar::NoteEvening(GameData& game) {
    const HowFar reached = FindReached(game.map->WarNumber());
    // Only the last entry is compared, which is enough to keep a second call with the same save
    // from noting its evening twice in a row.
    const bool isNoted = !game.evenings.empty() && HowFar::Read(game.evenings.back()) == reached;
    if (!reached.isNone() && !isNoted) game.evenings.push_back(reached.Write());
}

// If the played game doesn't know the evening of the player's latest save, that evening has been undone.
static bool LackOrdersOf(const HowFar& own, const std::vector<HowFar>& evenings) {
    for (const HowFar& played : evenings | std::views::reverse) {  // two may be of one room: the last counts
        if (played.room == own.room) return played.LacksOrdersOf(own);
    }
    // The game knows no evening of that room, so all orders of the save are missing, unless there
    // is no save at all.
    return !own.isNone();
}

bool SharedWar::LosesOrdersIn(const RoomClient::Room& room) {
    const HowFar own = FindReached(room.war);
    return own.room != room.since && room.me != room.master && LackOrdersOf(own, room.evenings);
}

bool SharedWar::LosesOrdersIn(const GameData& loaded) {
    std::vector<HowFar> evenings;
    for (const QString& evening : loaded.evenings) evenings.push_back(HowFar::Read(evening));
    return LackOrdersOf(FindReached(loaded.map->WarNumber()), evenings);
}

// Within a round the turns count that have ended since the save with which the others have begun.
static bool HaveComeAsFar(const RoomClient::Room& room, const FileNote& save) {
    const int32_t round = GameData::Instance().map->turnCount;
    if (save.turn != round) return save.turn < round;
    const HowFar from = room.resumedFrom(), &own = save.reached;
    const bool isOfOneBattle = own.room == from.room && own.battle == from.battle;
    // Resumed at 3 turns and saved at 5, the others must have ended 2 in this battle. Turns of
    // different battles can't be compared; there the same round is enough.
    return !isOfOneBattle || own.turns - from.turns <= BattleCalls::Instance->game().turns;
}

void SharedWar::OfferLaterSave(const RoomClient::Room& room) {
    const Player* const led = GameData::Instance().TryFindLocalPlayer();
    if (!led || !LosesOrdersIn(room)) return;
    const auto note = FileNote::Read(FindSave(room.war)->filePath());
    if (note->reached <= room.resumedFrom() || HaveComeAsFar(room, *note)) return;
    Peers::Tell(Calls::LaterSave{led->Name, note->turn});
    TellWhoHasLaterSave(*led, note->turn);
}

void SharedWar::TellWhoHasLaterSave(const Player& nation, int turn) {
    // The number goes in first: a name that contains "{1}" would otherwise be changed as well.
    Dialogs::ShowMessage(Translate("info-room later save")
                             .replace("{1}", QString::number(turn))
                             .replace("{0}", Markup::Escape(nation.UserName)),
                         Dialogs::kUntilRead);
}
