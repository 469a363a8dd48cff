/*
 * Holds the tabs of online games, opens one at a time and listens for news of the player's wars.
 * OnCreate builds the panels once, and the tab toggles lead through ShowMenu, which closes the
 * other tabs and the chat before it opens the wanted one. From OnShow until OnHide, LookForNews
 * keeps calling itself; HearOf compares each answer with knownWars_ and tells of wars that have
 * begun. A refresh goes to the sheet of seats while that is looked at, otherwise to the open list.
 */
#include "menus/online/sessions/multiplayer_games_menu.h"

#include "core/persistence/file_note.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/hosting/host_game_menu.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/online/realtime/lobby_chat_menu.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "menus/online/sessions/archived_games_menu.h"
#include "menus/online/sessions/continue_game_menu.h"
#include "menus/online/sessions/game_session_actions_menu.h"
#include "menus/online/sessions/game_session_content_menu.h"
#include "menus/online/sessions/join_game_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "online/client/server.h"
#include "ports/dialogs.h"
#include "ui/chat/multiplayer_chat.h"
#include "ui/with_click.h"

void MultiplayerGamesMenu::OnCreate() {
    instance = this;
    panels_ = &Add<Component>();
    // The sheets are made before the tabs, which take references to them. The password sheet is
    // shared by the join tab and the realtime tab.
    auto& actions = panels_->AddHidden<GameSessionActionsMenu>();
    auto& content = panels_->AddHidden<GameSessionContentMenu>();
    auto& password = panels_->AddHidden<SessionPasswordMenu>();
    auto& chat = panels_->AddHidden<LobbyChatMenu>();
    tabs_ = {&panels_->AddHidden<ContinueGameMenu>(actions),
             &panels_->AddHidden<JoinGameMenu>(content, password), &panels_->AddHidden<HostGameMenu>(),
             &panels_->AddHidden<ArchivedGamesMenu>(),
             &panels_->AddHidden<RealtimeMultiplayerMenu>(password, chat)};

    const auto open = [this](Toggle& tab, void (MultiplayerGamesMenu::*show)()) {
        // The new value is ignored: whichever way the toggle has flipped, ShowMenu sets it again
        // to match the open tab.
        tab.onValueChanged = WithClick([this, show](bool) { (this->*show)(); });
    };
    open(continueGameTab_toggle, &MultiplayerGamesMenu::ShowContinueGameMenu);
    open(joinGameTab_toggle, &MultiplayerGamesMenu::ShowJoinGameMenu);
    open(hostGameTab_toggle, &MultiplayerGamesMenu::ShowHostGameMenu);
    open(archivedGamesTab_toggle, &MultiplayerGamesMenu::ShowArchivedGamesMenu);
    open(realtimeMultiplayerTab_toggle, &MultiplayerGamesMenu::ShowRealtimeMultiplayerMenu);
    LocalizeTooltip(refresh_button, "btn-refresh");
    refresh_button.onClick = WithClick([this] { RefreshGamesListing(); });
}

void MultiplayerGamesMenu::OnShow() {
    OnlineScreen::OnShow();
    continueGameTab_toggle.SetText(Translate("btn-continue game"));
    joinGameTab_toggle.SetText(Translate("btn-join game"));
    hostGameTab_toggle.SetText(Translate("btn-host game"));
    archivedGamesTab_toggle.SetText(Translate("btn-archives"));
    realtimeMultiplayerTab_toggle.SetText(Translate("btn-realtime"));
    ShowJoinGameMenu();
    ownTurn.SetVisible(false);
    // Each opening starts afresh, so the first answer only tells which wars exist already and
    // announces none of them.
    knownWars_.reset();
    newWar_ = {};
    LookForNews();
}

void MultiplayerGamesMenu::OnHide() {
    OnlineScreen::OnHide();
    CancelCall("LookForNews");
}

void MultiplayerGamesMenu::LookForNews() {
    // Scheduled before the request, so an answer that fails or stays out doesn't end the round;
    // OnHide ends it by the same name. The join list is asked only from the timed call, since it
    // fetches its games itself when OnShow opens it.
    CallLater("LookForNews", 15, [this] {
        panels_->Find<JoinGameMenu>()->LookForNews();
        LookForNews();
    });
    errands_.Run([this]() -> Later<void> {
        Later<std::optional<std::vector<ServerDTOs::GameSessionDetails>>> asked =
            Server::Turns().FetchUnasked({.states = {GameSessionStates::ONGOING}, .iAmIn = true});
        try {
            auto games = co_await asked;
            // Looked at before the answer, so that a player who is signed out meanwhile is led to
            // Logout even if no games came.
            if (!Server::IsUserAuthenticated()) co_return MultiplayerMenuManager::Instance->Logout();
            if (!games) co_return;
            // Comes before ShowNews, which takes the records by move.
            HearOf(*games);
            panels_->Find<ContinueGameMenu>()->ShowNews(std::move(*games));
        } catch (const WebFailure&) {  // the open list tells of it
        }
    });
}

void MultiplayerGamesMenu::HearOf(const std::vector<ServerDTOs::GameSessionDetails>& ownWars) {
    ownTurn.SetVisible(std::ranges::any_of(ownWars, &ServerDTOs::GameSessionDetails::IsActivePlayer));
    // An unset knownWars_ means that no answer has come since the menu opened, which differs from
    // an answer without wars: after an empty first answer, the next war is news.
    const bool isFirstTime = !knownWars_;
    if (isFirstTime) knownWars_.emplace();
    for (const auto& war : ownWars) {
        // The insert stands first so that the ids are stored in the first round too. If the first
        // answer holds A and B, nothing is announced. If the next holds A, B and C, only C gets
        // past this line. Ids are not taken out while the menu is open, so a war is announced
        // once.
        if (!knownWars_->insert(war.Id).second || isFirstTime) continue;
        // Set even if the list is in view and no message appears. With several new wars in one
        // answer, the last one stays.
        newWar_ = war.Id;
        if (panels_->Find<ContinueGameMenu>()->shown()) continue;
        const QString name = Markup::Escape(LocalizedScenario(war.Name));
        Dialogs::ShowMessage(Captioned(name, Translate("server.problems.game_has_begun")),
                             Dialogs::kUntilRead);
    }
}

void MultiplayerGamesMenu::ShowContinueGameMenu() {
    ShowMenu(continueGameTab_toggle, *panels_->Find<ContinueGameMenu>());
}
void MultiplayerGamesMenu::ShowHostGameMenu() {
    ShowMenu(hostGameTab_toggle, *panels_->Find<HostGameMenu>());
}
void MultiplayerGamesMenu::ShowJoinGameMenu() {
    ShowMenu(joinGameTab_toggle, *panels_->Find<JoinGameMenu>());
}
void MultiplayerGamesMenu::ShowArchivedGamesMenu() {
    ShowMenu(archivedGamesTab_toggle, *panels_->Find<ArchivedGamesMenu>());
}
void MultiplayerGamesMenu::ShowRealtimeMultiplayerMenu() {
    ShowMenu(realtimeMultiplayerTab_toggle, *panels_->Find<RealtimeMultiplayerMenu>());
}

void MultiplayerGamesMenu::GoOnWithFriends(int war, RoomClient::Return how) {
    ShowRealtimeMultiplayerMenu();
    panels_->Find<Meeting>()->GoOnWith(war, how);
}
void MultiplayerGamesMenu::ShowSaveToHost(const QFileInfo& save) {
    ShowHostGameMenu();
    panels_->Find<HostGameMenu>()->ShowSave(save);
}

void MultiplayerGamesMenu::OpenRoom(const GameData& game, const QString& description,
                                    const QString& password) {
    ShowRealtimeMultiplayerMenu();
    panels_->Find<Meeting>()->Host(game, description, password);
}
void MultiplayerGamesMenu::ShowSession(QUuid id) {
    // The tab comes first: when it opens, its list clears the chosen row, and the sheet of seats
    // marks the row afterwards.
    ShowJoinGameMenu();
    panels_->Find<GameSessionContentMenu>()->OpenWithSessionId(id);
}

void MultiplayerGamesMenu::OnClick_LobbyChat() {
    auto& chat = *panels_->Find<LobbyChatMenu>();
    if (chat.shown()) return chat.Close();
    chat.Open();
    MultiplayerChat::instance->message_inputfield.SetFocused(true);
}

void MultiplayerGamesMenu::ShowMenu(Toggle& tab, OnlineScreen& panel) {
    for (Toggle* one : {&continueGameTab_toggle, &joinGameTab_toggle, &hostGameTab_toggle,
                        &archivedGamesTab_toggle, &realtimeMultiplayerTab_toggle}) {
        // Set without notice, because onValueChanged would lead back into ShowMenu.
        one->SetValueWithoutNotify(one == &tab);
    }
    panels_->Find<LobbyChatMenu>()->Close();
    for (OnlineScreen* one : tabs_) {
        // The wanted panel is spared, so a click on the open tab doesn't hide it first. Closing
        // the join tab also closes its password sheet and its seats, through its OnHide.
        if (one != &panel) one->Close();
    }
    panel.Open();
    refresh_button.SetVisible(qobject_cast<SessionListMenu*>(&panel));  // the other tabs hear of news at once
}

void MultiplayerGamesMenu::RefreshGamesListing() {
    auto& seats = *panels_->Find<GameSessionContentMenu>();
    // Renew fetches the join list along with the seats. It calls the refresh of JoinGameMenu, not
    // this one, so the two don't call each other in a circle.
    if (seats.isLookedAt()) return seats.Renew();  // also when the player presses twice
    for (OnlineScreen* one : tabs_) {
        auto* list = qobject_cast<SessionListMenu*>(one);
        // The tabs exclude each other, so the first list in view is the open one. On a tab that
        // isn't a list nothing happens.
        if (list && list->shown()) return list->RefreshGamesListing();
    }
}
