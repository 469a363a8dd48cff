/*
 * Sends the current password, the new one and its confirmation to the service in one request.
 * After a success it empties the three fields, logs the player out through the hub and clears the
 * login form.
 */
#include "menus/online/account/change_password_menu.h"

#include "i18n/scene_translator.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "online/client/server.h"
#include "ports/sounds.h"

void ChangePasswordMenu::OnCreate() {
    Localize(currentPassword_inputfield, "input-current password");
    Localize(newPassword_inputfield, "input-new password");
    Localize(confirmPassword_inputfield, "input-new password confirmation");
    LocalizeTooltip(newPassword_inputfield, "tooltip-password format");
    Localize(changePassword_button, "btn-change password");
    close_button.onClick = WithClick([this] { Close(); });
    // Enter in the last field presses the button, so both ways share one handler and its guard
    // against a second request.
    confirmPassword_inputfield.onSubmit = [this](const QString&) { changePassword_button.Click(); };
    changePassword_button.onClick = [this] {
        Begin(isChangingPassword_, [this]() -> Later<void> {
            Sounds::PlayUISound("Click");
            Later<bool> changed = Server::UsersService().ChangePassword(currentPassword_inputfield.value(),
                                                                        newPassword_inputfield.value(),
                                                                        confirmPassword_inputfield.value());
            // After a refusal the fields keep their text, and the player stays logged in.
            if (!co_await changed) co_return;
            for (TextField* field : std::initializer_list<TextField*>{
                     &currentPassword_inputfield, &newPassword_inputfield, &confirmPassword_inputfield}) {
                field->SetValueWithoutNotify("");
            }
            // Logout returns without waiting for the service's answer, so the login form is
            // cleared right after it.
            MultiplayerMenuManager::Instance->Logout();
            MultiplayerMenuManager::Instance->ClearLoginCredentials();
        });
    };
}
