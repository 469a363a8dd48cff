// The main menu of a player who is logged in, with the service's rooms and chat in memory.
#pragma once

#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "realtime/hall.h"
#include "support/captions.h"
#include "support/host.h"
#include "support/world.h"

class OnlineMenuTest : public HostTest {
  protected:
    OnlineMenuTest() {
        Scenes::Load(Scene::MainMenu);
        Host::RunFor(0.1);
        hall = std::make_unique<Hall>();
        hall->LogIn("Mika");
        OpenMenu();
    }
    ~OnlineMenuTest() override {
        Host::Reset();  // the lines hang up before their service ends
        GameData::Instance().ResetData();
    }
    static void OpenMenu() {
        MultiplayerMenuManager::Instance->Open();
        MultiplayerMenuManager::Instance->ShowMultiplayerGames();
    }
    template <typename Screen>
    static Screen& On() {
        return *MultiplayerMenuManager::Instance->Find<Screen>();
    }
    // Chooses the save, but doesn't host it yet.
    static HostGameMenu& ChooseToHost(const QFileInfo& save) {
        On<MultiplayerGamesMenu>().ShowHostGameMenu();
        On<HostGameMenu>().SelectScenario(save);
        Host::RunFor(0.2);
        return On<HostGameMenu>();
    }
    void Wait() {
        hall->rooms.Tick();
        Host::RunFor(0.1);
    }
    // What the player was told since the last time.
    QString told() { return recorder_.take().filter("Dialogs::ShowMessage").join('\n'); }

    std::unique_ptr<Hall> hall;

  private:
    PortRecorder recorder_;
};
