// "Continue": the newest save, or the battle of a room that has none yet.
#include "base/log.h"
#include "core/persistence/file_note.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/loading_screen.h"
#include "menus/main_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"
#include "online/client/account_password.h"
#include "online/client/left_battle.h"
#include "online/client/server.h"
#include "realtime/last_room.h"

namespace {

std::optional<QFileInfo> NewestSave() {
    try {
        return Utils::GetMostRecentSaveFile();
    } catch (const std::exception& error) {
        Log::Warning(QString::fromUtf8(error.what()));
        return std::nullopt;
    }
}

// He was thrown out of it, and his place may still wait. A game that he has played alone may be newer.
std::optional<LastRoom> RoomWithoutSave() {
    const auto room = LastRoom::Find();
    const auto save = NewestSave();
    if (!room || !save) return room;
    const auto note = FileNote::Read(save->filePath());
    const bool isOfRoom = note && note->isOfRoom;
    return save->lastModified() >= (isOfRoom ? room->since : room->entered) ? std::nullopt : room;
}

Later<void> AskForEnd(FileNote turn) {
    if (!Server::IsUserAuthenticated()) {
        const QString password = AccountPassword::Get();
        if (password.isEmpty()) co_return;
        Later<bool> login = Server::AuthService().Login(PlayerSettings::Instance().Username, password);
        if (!co_await login) co_return;
    }
    Later<void> looked = Server::Turns().LookForEnd(turn);
    co_await looked;
}

// He may have ended it at another device. Where the service doesn't answer he plays on.
Routine ContinueTurn(QFileInfo save, FileNote turn) {
    constexpr float kPatience = 2;  // seconds
    LoadingScreen::Cover(true);
    bool isAsking = false, isAnswered = false;
    Errands errands;
    errands.Run([&]() -> Later<void> {
        const Busy busy(isAsking);
        Later<void> asked = AskForEnd(turn);
        try {
            co_await asked;
            isAnswered = true;
        } catch (const WebFailure&) {  // he reads it in the battle
        }
    });
    const double end = Clock::RealTimeIn(kPatience);
    co_await Until([&isAsking, end] { return !isAsking || Clock::RealTime() >= end; });
    if (Utils::HasTurnEnded(turn)) {
        LoadingScreen::Cover(false);
        MultiplayerMenuManager::Instance->OpenFromGame();
        co_return MultiplayerGamesMenu::instance->ShowContinueGameMenu();
    }
    if (!isAnswered) LeftBattle::last().newsOfTurn = "error-cannot reach server";
    OpenSave(save);
}

bool CanContinue() {
    return RoomWithoutSave() || NewestSave();
}

// A room's game goes on with the others.
void ContinueLastSave() {
    if (const auto room = RoomWithoutSave())
        return MultiplayerMenuManager::Instance->GoOnWithFriends(room->war);
    const auto save = NewestSave();
    if (!save) return;
    const auto note = FileNote::Read(save->filePath());
    if (note && note->isOfRoom) return MultiplayerMenuManager::Instance->GoOnWithFriends(note->war);
    if (!note || note->openTurn.isEmpty()) return OpenSave(*save);
    Scenes::Root().StartRoutine(ContinueTurn(*save, *note));
}

const MenuEntry kContinueEntry({.place = 10,
                                .icon = "save",
                                .caption = "btn-continue",
                                .press = ContinueLastSave,
                                .isOffered = CanContinue,
                                .note = [] {
                                    if (const auto room = RoomWithoutSave())
                                        return LocalizedScenario(room->scenario);
                                    const QFileInfo save = *NewestSave();
                                    const QString battle = BattleOf(save.filePath());
                                    return battle.isEmpty() ? Utils::GetFileNameWithoutExtension(save)
                                                            : battle;
                                }});

}  // namespace
