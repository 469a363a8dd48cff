/*
 * Deletes the player's account once a dialog has been answered with yes, sending the typed
 * password along. Only after the service has agreed is the account cleared from this device:
 * picture, remembered password and credentials go, the settings are kept and the room connection
 * is ended. The hub then goes back to its login screen.
 */
#include "menus/online/account/account_deletion_menu.h"

#include "core/settings/player_settings.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/settings_menu.h"
#include "online/client/account_password.h"
#include "online/client/server.h"
#include "ports/dialogs.h"
#include "realtime/room_client.h"

void AccountDeletionMenu::OnCreate() {
    Localize(password_inputfield, "input-current password");
    Localize(deleteAccount_button, "btn-confirm delete account");
    close_button.onClick = WithClick([this] { Close(); });
    deleteAccount_button.onClick = WithClick([this] {
        Dialogs::AskToDestroy(Translate("info-confirm account deletion"), [self = Handle(this)] {
            if (self) self->OnClick_ConfirmDeleteAccount();
        });
    });
}

void AccountDeletionMenu::OnClick_ConfirmDeleteAccount() {
    Begin(isDeletingAccount_, [this]() -> Later<void> {
        Later<bool> deleted = Server::UsersService().DeleteAccount(password_inputfield.value());
        // A refusal ends here, with the settings, the login and the typed password untouched.
        if (!co_await deleted) co_return;
        password_inputfield.SetValueWithoutNotify("");
        PlayerSettings& settings = PlayerSettings::Instance();
        settings.AvatarData = QByteArray();
        AccountPassword::Forget();
        settings.ClearCredentials();
        KeepSettings();
        RoomClient::Instance->HangUp();
        MultiplayerMenuManager& hub = *MultiplayerMenuManager::Instance;
        hub.ShowLogin();
        // Reads AvatarData, so it has to come after the line that empties it.
        hub.LoadAvatar();
        hub.ClearLoginCredentials();
    });
}
