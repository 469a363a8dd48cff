/*
 * Wires the buttons of the battle's menu and stops the clock while it is open, except in a
 * realtime game. Every way out depends on who else is still playing: HaveAllOthersLeft and
 * DoOthersPlayOn choose the wording of the questions when a button is clicked. The ways to the
 * main menu and out of the program go through SaveWhenLeft, while the way back to the editor
 * leaves the room at once. OnShow and OnHide belong together, as the latter undoes the stopped
 * clock, the veil and the sound panel.
 */
#include "ui/battle/game/game_menu.h"

#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/refusal.h"
#include "core/settings/key_hint.h"
#include "host/clock.h"
#include "host/host.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/peers.h"
#include "ports/shell.h"
#include "ports/sounds.h"
#include "realtime/lost_line.h"
#include "realtime/room_client.h"
#include "ui/battle/game/game_speed.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/game/quick_save.h"
#include "ui/battle/game/save_when_left.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/story/end_panel.h"
#include "ui/sound_panel.h"
#include "ui/with_click.h"

#include <algorithm>
#include <set>

static const InScene<GameMenu> kGameMenuInScene({Scene::Game},
                                                {.creation = Creation::Panels, .isHidden = true});

// The last member to leave a room keeps nobody waiting.
static bool HaveAllOthersLeft() {
    // Without a room the answer is false, so callers ask first whether the game is played in real
    // time. The own entry is passed over, as are members who aren't here.
    const RoomClient::Room* const room = RoomClient::Instance ? RoomClient::Instance->room() : nullptr;
    return room && std::ranges::none_of(room->members, [room](const auto& entry) {
               return entry.first != room->me && entry.second.isHere;
           });
}

// A war by turns is over once a single person is left in it.
static bool DoOthersPlayOn() {
    const GameData& game = GameData::Instance();
    if (!game.isPBEM) return Peers::IsRealtimeMultiplayer() && !HaveAllOthersLeft();
    // A set, because one person may lead several nations and counts once.
    std::set<QUuid> others;
    for (const auto& player : game.listOfPlayers) {
        if (!player->IsComputer && player->UserId && !player->IsLocalClientPlayer())
            others.insert(*player->UserId);
    }
    // The local player isn't among them, so two others are needed for the war to outlast his
    // surrender: with one other person left the answer is false, with two it is true.
    return others.size() > 1;
}

void GameMenu::OnCreate() {
    instance = this;
    Localize(resume, "btn-resume");
    Localize(quicksave, "kbd-quicksave");
    ExplainWithKey(quicksave, "tooltip-quicksave", &PlayerSettings::Quicksave);
    Localize(saveLoad, "btn-save load");
    Localize(settings, "btn-settings");
    Localize(statistics, "txt-statistics");
    Localize(manual, "btn-manual");
    Localize(forfeit, "btn-surrender");
    Localize(mapEditor, "btn-go back to editor");
    mapEditor.SetVisible(GameData::Instance().isFromMapEditor);
    mapEditor.onClick = [this] { QuitToMapEditor(); };
    Localize(mainMenu, "btn-quit main menu");
    Localize(quitGame, "btn-quit game");
    resume.onClick = WithClick([this] { Hide(); });
    quicksave.onClick = QuickSave;
    saveLoad.onClick = WithClick([] { Shell::ShowSaves(); });
    settings.onClick = WithClick([] {
        // The settings show and keep the pace that the player has set for all battles.
        GameSpeed::instance->EndFastForward();
        Shell::ShowSettings();
    });
    statistics.onClick = WithClick([] { EndPanel::instance->ShowStatsMidGame(); });
    manual.onClick = WithClick([this] {
        Hide();
        Shell::ShowManual();
    });
    // Makes the click handler for a button that leaves the battle. All conditions are looked at
    // when the button is clicked, not when the menu is created, since members come and go.
    const auto ask = [](const char* question, std::function<void()> leave) {
        return [question, leave = std::move(leave)] {
            Sounds::PlayUISound("Click");
            // Once the turn has ended he leaves without being asked.
            if (SaveWhenLeft::HasEndedTurn()) return leave();
            // The note about the kept place appears only if somebody is there to wait for him: the
            // line stands, the war isn't over and another member is here.
            const bool isAwaited = Peers::IsRealtimeMultiplayer() && !LostLine::IsLost() &&
                                   !Session::now().isOver && !HaveAllOthersLeft();
            const QString seat = isAwaited ? '\n' + Translate("info-room keeps place") : QString();
            Dialogs::ShowConfirmationWindow(Translate(question) + seat, leave);
        };
    };
    forfeit.onClick = WithClick([] {
        const char* const question =
            DoOthersPlayOn() ? "txt-confirmation surrender among others" : "txt-confirmation surrender";
        // In a war by turns others may play on too, but this promise is made only in a realtime
        // game.
        const bool mayComeBack = DoOthersPlayOn() && Peers::IsRealtimeMultiplayer();
        const QString news = mayComeBack ? '\n' + Translate("info-room may come back") : QString();
        Dialogs::AskToDestroy(Translate(question) + news, [] { EndPanel::instance->Forfeit(); });
    });
    mainMenu.onClick = ask("txt-confirmation quit to main menu", [this] { GoToMainMenu(); });
    quitGame.onClick = ask("txt-confirmation quit game", SaveWhenLeft::Quit);
    // Whoever calls this port gets no question; the confirmation belongs to the buttons above.
    Install(Shell::LeaveBattle, [this] { GoToMainMenu(); });
}

void GameMenu::OnDestroy() {
    Clock::SetTimeScale(1);  // the clock outlives the scene
}

// The sound panel opens above the menu, which covers its button.
static void ShowSounds(bool isMenuOpen) {
    auto& sounds = *Scenes::Root().Find<SoundPanel>();
    sounds.isBesideMenu = isMenuOpen;
    sounds.SetShown(isMenuOpen);
}

void GameMenu::ManageInGameMenu() {
    // Closing is possible at any time; only opening depends on what else lies open.
    if (shown()) {
        Hide();
    } else if (!Dialogs::IsConfirmationWindowOpen() &&
               // Panels of the last turn may still lie below the one that hands over.
               (HandOverPanel::instance->shown() || !PanelBar::instance->IsPanelOpen())) {
        Show();
        // Opened here and not in OnShow, but OnHide closes it, whichever way the menu is closed.
        ShowSounds(true);
    }
}

void GameMenu::OnShow() {
    LockingPanel::OnShow();
    // While the device is handed over nobody may give up for the next person, nor open the manual above the
    // sheet that asks for him.
    for (Button* button : {&forfeit, &manual}) button->SetVisible(!HandOverPanel::instance->shown());
    // Asked anew at each opening, as the answer may change during the battle.
    forfeit.Refuse(EndPanel::AskForfeit().text());
    // The others' battle goes on in real time, so the clock mustn't stop for one player's menu.
    if (!Peers::IsRealtimeMultiplayer()) Clock::SetTimeScale(0);
}

void GameMenu::OnHide() {
    LockingPanel::OnHide();
    // When the scene ends, GameSpeed may be gone before the menu; the clock is then set right by
    // OnDestroy.
    if (!GameSpeed::instance) return;
    ShowSounds(false);
    // The battle may have been paused before the menu was opened. As closing starts the clock, the
    // veil of the pause has to go as well.
    GameSpeed::instance->ShowVeil(false);
    // The pace from before isn't restored: a battle at 3 goes on at 1.
    Clock::SetTimeScale(1);
}

void GameMenu::QuitToMapEditor() {
    Sounds::PlayUISound("Click");
    Peers::LeaveRoom(false);
    Shell::ReturnToMapEditor();
}

void GameMenu::GoToMainMenu() {
    // The steps are handed over as a callback, so that the room is left and the scene changed only
    // when Leave runs it.
    SaveWhenLeft::Leave([] {
        Peers::LeaveRoom(!Session::now().isOver);  // nobody comes back to a war that has ended
        Clock::SetTimeScale(1);
        Scenes::Load(Scene::MainMenu);
    });
}
