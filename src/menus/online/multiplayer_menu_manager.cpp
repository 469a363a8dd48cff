/*
 * Holds the online screens and decides which one is shown, from login to the games and the
 * account. The main screens replace each other through ShowOnly, while those about an account open
 * on top. After a battle, the listener for scene changes reads what the battle left behind and
 * leads the player back to the war, the room or the own games. A way on that needs a login waits
 * in war_ or next_ until ShowMultiplayerGames takes it up. Logging out runs with the server's
 * errands and so outlasts the hub.
 */
#include "menus/online/multiplayer_menu_manager.h"

#include "core/settings/player_settings.h"
#include "host/device.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/menu_entry.h"
#include "menus/online/account/account_deletion_menu.h"
#include "menus/online/account/change_password_menu.h"
#include "menus/online/account/local_user_menu.h"
#include "menus/online/account/user_profile_menu.h"
#include "menus/online/avatar.h"
#include "menus/online/realtime/realtime_multiplayer_menu.h"
#include "menus/online/sessions/multiplayer_games_menu.h"
#include "menus/online/sessions/session_password_menu.h"
#include "menus/online/sign_in/email_verification_menu.h"
#include "menus/online/sign_in/forgot_password_menu.h"
#include "menus/online/sign_in/login_menu.h"
#include "menus/online/sign_in/register_menu.h"
#include "online/client/left_battle.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "ports/dialogs.h"
#include "realtime/last_room.h"
#include "realtime/room_client.h"
#include "ui/chat/multiplayer_chat.h"

using Hub = MultiplayerMenuManager;

static const InScene<Hub> kHubInScene({Scene::MainMenu}, {.isHidden = true});
// The panel is asked for when it is needed, because Instance is set only in OnCreate, later than
// this entry is built.
static const MenuEntry kMultiplayerEntry(
    {.section = MenuSection::Play, .place = 30, .icon = "people", .caption = "btn-multiplayer", .panel = [] {
         return Hub::Instance;
     }});

// The player returns from a turn that was uploaded, or from a room whose members may still play.
static void ReturnFrom(const LeftBattle& battle) {
    if (!battle.whyRoomWasLost.isEmpty())
        Dialogs::ShowMessage(Translate(battle.whyRoomWasLost), Dialogs::kUntilRead);
    // A war to go on with comes before all other ways back. It counts as asked for unless the room
    // was lost.
    if (battle.war != 0) {
        using enum RoomClient::Return;
        return Hub::Instance->GoOnWithFriends(battle.war, battle.whyRoomWasLost.isEmpty() ? Asked : ByItself);
    }
    // A player who must log in is sent there too: the way to the own games is kept until the
    // login.
    if (battle.mustLogIn || (battle.hasEndedTurn && Server::IsUserAuthenticated()))
        return Hub::Instance->ShowOwnGames();  // the war goes on there
    const bool wasInRoom = battle.wasInRoom && Server::IsUserAuthenticated() && RoomClient::Instance &&
                           RoomClient::Instance->isConnected();
    if (!wasInRoom) return;
    Hub::Instance->OpenFromGame();
    Hub::Instance->Find<MultiplayerGamesMenu>()->ShowRealtimeMultiplayerMenu();
}

static const auto kReturn = Scenes::onChanged.Add([](Scene, Scene to) {
    // Taken out as it is read, so the next change of scene finds an empty record and tells nothing
    // twice. The news of a turn is shown in any scene, while the way back is for the main menu
    // alone.
    const LeftBattle battle = std::exchange(LeftBattle::last(), {});
    const bool isMenu = to == Scene::MainMenu;
    const bool hasReachedServer = battle.newsOfTurn == "info-end turn pbem 2";
    if (!battle.newsOfTurn.isEmpty())
        Dialogs::ShowMessage(Translate(battle.newsOfTurn), hasReachedServer ? 3 : Dialogs::kUntilRead);
    if (isMenu) ReturnFrom(battle);
});

void Hub::OnCreate() {
    Instance = this;
    LocalizeTooltip(ping_button, "tooltip-server status");
    LocalizeTooltip(accountSettings_button, "tooltip-account settings");
    LocalizeTooltip(logout_button, "tooltip-logout");
    LocalizeTooltip(chat_button, "btn-online chat");
    chat_button.onClick = WithClick([this] { Find<MultiplayerGamesMenu>()->OnClick_LobbyChat(); });
    ping_button.onClick =
        WithClick([this] { errands_.Run([] { return Server::Instance->CheckServerConnexion(); }); });
    accountSettings_button.onClick = WithClick([this] { ShowLocalUser(); });
    logout_button.onClick = [this] { Logout(); };
    // The screens have a parent of their own, so that HideAll can hide all its children without
    // touching the hub's buttons.
    screens_ = &Add<Component>();
    screens_->AddHidden<LoginMenu>();
    screens_->AddHidden<RegisterMenu>();
    screens_->AddHidden<EmailVerificationMenu>();
    screens_->AddHidden<ForgotPasswordMenu>();
    screens_->AddHidden<MultiplayerGamesMenu>();
    screens_->AddHidden<LocalUserMenu>();
    screens_->AddHidden<ChangePasswordMenu>();
    screens_->AddHidden<AccountDeletionMenu>();
    screens_->AddHidden<UserProfileMenu>();
}

void Hub::OnDestroy() {
    errands_.Cancel();
}

void Hub::OnShow() {
    MenuPanel::OnShow();
    // Plans left from an earlier visit are dropped. Whoever opens the hub with a plan therefore
    // sets it after Open, as GoOnWithFriends and GoOnAfterLogin do.
    war_.reset();
    next_ = {};
    version_text = Translate("txt-multiplayer version") + Device::ProgramVersion();
    ShowLogin();
    LoadAvatar();
}

void Hub::GoOnWithFriends(int war, RoomClient::Return how) {
    Open();
    war_ = war;
    // A logout may still be waiting for its answer while the user counts as authenticated. The
    // login it is ending is then the current one, and the war waits in war_ for the next login.
    const bool isLoggedIn = Server::IsUserAuthenticated() && loggedOut_ != Server::Instance->login();
    if (isLoggedIn) ShowMultiplayerGames(how);
}

void Hub::GoOnAfterLogin(std::function<void()> next) {
    Open();
    next_ = std::move(next);
}

void Hub::ShowOwnGames() {
    GoOnAfterLogin([this] { Find<MultiplayerGamesMenu>()->ShowContinueGameMenu(); });
    OpenFromGame();
}

void Hub::OpenFromGame() {
    // Without a login nothing more opens, and what ShowOwnGames has put into next_ stays there.
    if (!Server::IsUserAuthenticated()) return;
    Open();
    ShowMultiplayerGames();
    Server::Turns().OfferUnsent();
}

// Closes one window with each call. The password and deletion screens come before LocalUserMenu in
// the list, since they are opened from it and lie above it.
void Hub::Leave() {
    // A screen that lies on top closes first. What was written there is kept.
    for (OnlineScreen* window : std::initializer_list<OnlineScreen*>{
             Find<ChangePasswordMenu>(), Find<AccountDeletionMenu>(), Find<UserProfileMenu>(),
             Find<LocalUserMenu>(), Find<SessionPasswordMenu>()}) {
        if (window->shown()) return window->Close();
    }
    // The question about the room may be answered when the hub is gone, hence the handle.
    const auto leave = [hub = Handle(this)] {
        if (!hub) return;
        hub->Logout();
        hub->Hide();
    };
    if (!RoomClient::Instance->room()) return leave();
    Dialogs::ShowConfirmationWindow(Translate("confirmation.leaveRoom"), leave);
}

bool Hub::HoldsEscape() const {
    return MultiplayerChat::instance->message_inputfield.focused() && Input::WasPressed(KeyCode::Escape);
}

// --- Screens

template <typename Screen>
void Hub::ShowOnly() {
    // Also refreshes the buttons for the account, so they follow the login at each change of
    // screen.
    HideAll();
    screens_->Find<Screen>()->Open();
}

void Hub::ShowLogin() {
    ShowOnly<LoginMenu>();
}
void Hub::ShowRegister() {
    ShowOnly<RegisterMenu>();
}
void Hub::ShowEmailVerification() {
    ShowOnly<EmailVerificationMenu>();
}
void Hub::ShowPasswordReset() {
    ShowOnly<ForgotPasswordMenu>();
}
void Hub::ShowMultiplayerGames(RoomClient::Return how) {
    ShowOnly<MultiplayerGamesMenu>();
    auto& games = *screens_->Find<MultiplayerGamesMenu>();
    // Emptied before it is run, so it happens once even if it leads back here. The same holds for
    // the war below.
    if (const auto next = std::exchange(next_, {})) next();
    if (const auto war = std::exchange(war_, {})) games.GoOnWithFriends(*war, how);
}
void Hub::ShowLocalUser() {
    // Opened without hiding the others, so the screen beneath is there again when this one closes.
    screens_->Find<LocalUserMenu>()->Open();
}
void Hub::ShowChangePassword() {
    screens_->Find<ChangePasswordMenu>()->Open();
}
void Hub::ShowAccountDeletion() {
    screens_->Find<AccountDeletionMenu>()->Open();
}
void Hub::ShowUserProfileForPlayer(const ServerDTOs::UserProfileResponse& profile) {
    screens_->Find<UserProfileMenu>()->OpenForPlayer(profile);
}

void Hub::HideAll() {
    for (const Handle<Component>& screen : screens_->childComponents()) screen->Hide();
    RefreshControlButtons();
}

void Hub::RefreshControlButtons() {
    const bool isLoggedIn = Server::IsUserAuthenticated();
    accountSettings_button.SetVisible(isLoggedIn);
    chat_button.SetVisible(isLoggedIn);
    logout_button.SetVisible(isLoggedIn);
    avatar.SetVisible(isLoggedIn);
    username_text.SetVisible(isLoggedIn);
    username_text = Markup::Escape(PlayerSettings::Instance().Username);
}

// --- The player's account

// The logout goes on when the menu is closed, and when another account logs in before the service has
// answered.
void Hub::Logout() {
    // Plans and the room end at once, without waiting for the service.
    Find<Meeting>()->ForgetPlans();
    RoomClient::Instance->HangUp();
    loggedOut_ = Server::Instance->login();
    // The login is copied into the errand, because loggedOut_ may name another one by the time the
    // answer comes. The hub is held by a handle, since it may be gone by then.
    Server::Instance->errands.Run([hub = Handle(this), login = loggedOut_]() -> Later<void> {
        try {
            Later<bool> done = Server::AuthService().Logout();
            co_await done;
        } catch (const WebFailure&) {  // a player who leaves needs no answer
        }
        // Ends the login this errand was started for. If that is refused, the line and the screens
        // are left to whoever is logged in now.
        if (!Server::Instance->EndLogin(login)) co_return;
        RoomClient::Instance->HangUp();  // the list of rooms may have opened the line anew meanwhile
        if (!hub) co_return;
        // If the hub is open without the games, the player is already at one of the screens for
        // signing in. Showing the login would take that screen away, so only the buttons are
        // refreshed.
        const bool isLoggingInAgain = hub->shown() && !hub->Find<MultiplayerGamesMenu>()->shown();
        isLoggingInAgain ? hub->RefreshControlButtons() : hub->ShowLogin();
    });
}

QObject* Hub::chatNews() const {
    return &MultiplayerChat::instance->notification;
}

void Hub::ClearLoginCredentials() {
    screens_->Find<LoginMenu>()->ClearCredentials();
}

void Hub::LoadAvatar() {
    const QByteArray& jpeg = PlayerSettings::Instance().AvatarData;
    const bool isThere = ServerUtils::LooksLikeJpeg(jpeg);
    const QImage picture = isThere ? QImage::fromData(jpeg, "JPEG") : QImage();
    // Bytes that look like a JPEG but can't be decoded end with a message, before a path is
    // changed. Bytes that don't look like one pass with a null picture, which clears the avatar.
    if (isThere && picture.isNull()) {  // the last picture stays
        Log::Error("The player's avatar can't be read");
        return Dialogs::ShowMessage(Translate("error-failed to decode avatar"), 2);
    }
    avatar.SetPath(AvatarAddress(picture));
    // The account screen shows the same picture and is given the finished path, so it is encoded
    // only once.
    screens_->Find<LocalUserMenu>()->avatar.SetPath(avatar.path());
}
