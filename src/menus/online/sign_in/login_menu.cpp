/*
 * Signs the player in and prepares what the online menu needs afterwards. The fields are filled
 * from the stored name and password at each showing. A successful login keeps the settings,
 * fetches the avatar, opens the list of games and then turns to the turns played earlier; a
 * refused one leaves the screen open or leads to the email confirmation.
 */
#include "menus/online/sign_in/login_menu.h"

#include "core/settings/player_settings.h"
#include "i18n/scene_translator.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/settings_menu.h"
#include "menus/standalone_scenarios.h"
#include "online/client/account_password.h"
#include "online/client/server.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

using Hub = MultiplayerMenuManager;

void LoginMenu::OnCreate() {
    Localize(username_inputfield, "inpt-enter username");
    username_inputfield.removesWhiteSpace = true;
    Localize(password_inputfield, "inpt-enter password");
    Localize(login_button, "btn-login");
    Localize(forgotPassword_button, "btn-forgot password");
    Localize(register_button, "btn-register now");
    Localize(hotSeat_button, "txt-hot seat");
    LocalizeTooltip(hotSeat_button, "tooltip-offline multiplayer");
    // Enter leads from the name to the password, and from there to the login button, so both ways
    // run the same handler.
    username_inputfield.onSubmit = [this](const QString&) { password_inputfield.SetFocused(true); };
    password_inputfield.onSubmit = [this](const QString&) { login_button.Click(); };
    login_button.onClick = [this] {
        Begin(isLoggingIn_, [this] {
            Sounds::PlayUISound("Click");
            return Login(username_inputfield.value(), password_inputfield.value());
        });
    };
    forgotPassword_button.onClick = [] { Hub::Instance->ShowPasswordReset(); };
    register_button.onClick = [] { Hub::Instance->ShowRegister(); };
    hotSeat_button.onClick = WithClick([] { StandaloneScenariosMenu::instance->ShowTakingTurns(); });
}

void LoginMenu::OnShow() {
    OnlineScreen::OnShow();
    PrefillCredentials(PlayerSettings::Instance().Username, AccountPassword::Get());
}

void LoginMenu::PrefillCredentials(const QString& userName, const QString& password) {
    // A value of spaces alone leaves the field empty; any other is put in unchanged.
    username_inputfield.SetValueWithoutNotify(userName.trimmed().isEmpty() ? "" : userName);
    password_inputfield.SetValueWithoutNotify(password.trimmed().isEmpty() ? "" : password);
}

// Both texts are taken by value: the coroutine goes on after its caller has returned, when
// references to temporaries would no longer hold.
Later<void> LoginMenu::Login(QString userName, QString password) {
    Hub& hub = *Hub::Instance;
    Later<bool> login = Server::AuthService().Login(userName, password);
    if (!co_await login) {
        if (Server::AuthService().NeedsEmailVerification()) hub.ShowEmailVerification();
        co_return;
    }
    // Kept before the avatar is asked for, so the login is stored even if that takes long; the
    // second call below adds the picture.
    KeepSettings();
    PlayerSettings& settings = PlayerSettings::Instance();
    try {
        // A WebFailure here doesn't undo the login: the rest runs with the picture already in the
        // settings.
        Later<QByteArray> avatar = Server::UsersService().GetAvatar(settings.Username);
        settings.AvatarData = co_await avatar;
    } catch (const WebFailure&) {  // the last picture stays
    }
    hub.ShowMultiplayerGames();
    hub.LoadAvatar();
    KeepSettings();
    Server::Turns().OfferUnsent();
    // Login doesn't wait for this search; it runs among the server's errands.
    Server::Instance->errands.Run([] { return Server::Turns().LookForEnds(); });
}
