/*
 * Leads from an email address through a mailed code to a new password. Showing the screen requests
 * a code at once if the address is valid; the button requests another. Code, address and new
 * password then go to the service together, and success leads back to the login.
 */
#include "menus/online/sign_in/forgot_password_menu.h"

#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "ports/sounds.h"

void ForgotPasswordMenu::OnCreate() {
    MailScreen::OnCreate();
    Localize(verificationCode_inputfield, "txt-verification code");
    Localize(newPassword_inputfield, "input-new password");
    LocalizeTooltip(newPassword_inputfield, "tooltip-password format");
    Localize(resendMail_button, "btn-request code");
    Localize(setNewPassword_button, "btn-set new password");
    resendMail_button.onClick = [this] { SendResetMail(); };
    setNewPassword_button.onClick = [this] { SetNewPassword(); };
    newPassword_inputfield.onSubmit = [this](const QString&) { setNewPassword_button.Click(); };
}

void ForgotPasswordMenu::OnShow() {
    // This fills in the stored address, which the check at the end of the method reads.
    MailScreen::OnShow();
    verificationCode_inputfield.SetValueWithoutNotify("");
    newPassword_inputfield.SetValueWithoutNotify("");
    withoutMail_text = QString();
    if (ServerUtils::IsValidEmail(email_inputfield.value())) SendResetMail();
}

void ForgotPasswordMenu::SendResetMail() {
    Begin(isSendingEmail_, [this]() -> Later<void> {
        Sounds::PlayUISound("Click");
        Later<bool> sent = Server::AuthService().SendPasswordRecoveryCode(email_inputfield.value());
        // After a failure no countdown starts, so the player can try again at once.
        if (!co_await sent) co_return;
        const bool isMailed = Server::AuthService().SendsMails();
        // A service that sends no mails gets a text on where else to find the code. An empty text
        // takes back an earlier one.
        withoutMail_text = isMailed ? QString() : Translate("info-code without mail");
        // The wait is only for mails; without them the button stays usable.
        if (isMailed) StartCooldown();
    });
}

void ForgotPasswordMenu::SetNewPassword() {
    Begin(isSettingPassword_, [this]() -> Later<void> {
        Sounds::PlayUISound("Click");
        Later<bool> set = Server::AuthService().SetNewPassword(
            email_inputfield.value(), verificationCode_inputfield.value(), newPassword_inputfield.value());
        // If the service refuses, the screen and the typed values stay for another try.
        if (co_await set) MultiplayerMenuManager::Instance->ShowLogin();
    });
}
