// "Continue": the newest save, or the battle of a room that has none yet.
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"
#include "online/client/account_password.h"
#include "online/client/server.h"
#include "realtime/last_room.h"

namespace {

// A failure while searching is logged and counts as no save, so the menu goes on working.
std::optional<QFileInfo> NewestSave() {
    try {
        return Utils::GetMostRecentSaveFile();
    } catch (const std::exception& error) {
        Log::Warning(QString::fromUtf8(error.what()));
        return std::nullopt;
    }
}

// The room out of which the player was thrown before there was a save: his place may still wait. None if he
// has played another game since.
std::optional<LastRoom> RoomWithoutSave() {
    const auto room = LastRoom::Find();
    const auto save = NewestSave();
    if (!room || !save) return room;
    const auto note = FileNote::Read(save->filePath());
    const bool isOfRoom = note && note->isOfRoom;
    // Which moment counts depends on the newest save. One from a room is measured against since,
    // any other against entered. If the player entered at 20:00, an offline save of 20:05 rules
    // the room out, while one of 19:55 leaves it open. An equal time rules it out too.
    return save->lastModified() >= (isOfRoom ? room->since : room->entered) ? std::nullopt : room;
}

bool CanContinue() {
    return RoomWithoutSave() || NewestSave();
}

// A room's game goes on with its members.
void ContinueLastSave() {
    // The room goes first: RoomWithoutSave has already weighed it against the newest save.
    if (const auto room = RoomWithoutSave())
        return MultiplayerMenuManager::Instance->GoOnWithFriends(room->war);
    const auto save = NewestSave();
    if (!save) return;
    const auto note = FileNote::Read(save->filePath());
    if (note && note->isOfRoom) return MultiplayerMenuManager::Instance->GoOnWithFriends(note->war);
    // Holds its own copy of the file, because it may run after the login, when this function has
    // long returned.
    const auto open = [save = *save] {
        OpenSave(save, [] { MultiplayerMenuManager::Instance->ShowOwnGames(); });
    };
    const bool isOnline = note && !note->openTurn.isEmpty();
    // An open turn marks an online game. The login is asked for only when the player is neither
    // logged in nor has a password stored; with a stored one the save opens at once.
    const bool mustLogIn = isOnline && !Server::IsUserAuthenticated() && AccountPassword::Get().isEmpty();
    mustLogIn ? MultiplayerMenuManager::Instance->GoOnAfterLogin(open) : open();
}

const MenuEntry kContinueEntry({.place = 10,
                                .icon = "save",
                                .caption = "btn-continue",
                                .press = ContinueLastSave,
                                .isOffered = CanContinue,
                                .note = [] {
                                    if (const auto room = RoomWithoutSave())
                                        return LocalizedScenario(room->scenario);
                                    // Counts on CanContinue: where there is no room, the entry is
                                    // offered only if a save exists.
                                    const QFileInfo save = *NewestSave();
                                    const QString battle = BattleOf(save.filePath());
                                    return battle.isEmpty() ? Utils::GetFileNameWithoutExtension(save)
                                                            : battle;
                                }});

}  // namespace
