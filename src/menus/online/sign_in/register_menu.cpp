/*
 * Creates an account once the player has agreed to the terms and typed the same password twice.
 * The consent runs through DecideEULA, which keeps the toggle, the terms and the register button
 * in step. After a successful registration the register button gives way to the one for resending
 * the mail, and the player goes on to the email confirmation or to the login.
 */
#include "menus/online/sign_in/register_menu.h"

#include "core/settings/player_settings.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/multiplayer_menu_manager.h"
#include "menus/settings_menu.h"
#include "online/client/server.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/with_click.h"

using Hub = MultiplayerMenuManager;

void RegisterMenu::OnCreate() {
    Localize(username_inputfield, "inpt-enter username");
    username_inputfield.removesWhiteSpace = true;
    Localize(email_inputfield, "inpt-enter email");
    Localize(password_inputfield, "inpt-enter password");
    Localize(passwordConfirmation_inputfield, "inpt-confirm password");
    LocalizeTooltip(username_inputfield, "tooltip-username format");
    LocalizeTooltip(password_inputfield, "tooltip-password format");
    Localize(acceptEULA_button, "btn-agree eula");
    Localize(disagreeEULA_button, "btn-disagree eula");
    Localize(register_button, "btn-create account");
    Localize(resend_mail_button, "btn-resend verification email");
    Localize(back_button, "btn-back");

    // Turning the toggle on merely opens the terms. The answer comes from one of the two buttons
    // there, and DecideEULA then sets the toggle to match it.
    eula_toggle.onValueChanged = WithClick([this](bool isOn) {
        // Consent is given in the terms; here it is only taken back.
        if (isOn) {
            eula_container.SetVisible(true);
        } else {
            DecideEULA(false);
        }
    });
    acceptEULA_button.onClick = WithClick([this] { DecideEULA(true); });
    disagreeEULA_button.onClick = WithClick([this] { DecideEULA(false); });
    register_button.onClick = WithClick([this] { Register(); });
    passwordConfirmation_inputfield.onSubmit = [this](const QString&) { register_button.Click(); };
    resend_mail_button.onClick = [this] {
        Begin(isSendingEmail_, [this]() -> Later<void> {
            Sounds::PlayUISound("Click");
            // The address is read at the click, so the mail is requested for what the field holds
            // now.
            Later<bool> sent = Server::AuthService().ResendMailConfirmation(email_inputfield.value());
            co_await sent;
        });
    };
    back_button.onClick = WithClick([] { Hub::Instance->ShowLogin(); });
}

void RegisterMenu::OnShow() {
    OnlineScreen::OnShow();
    ClearForm();
}

// Brings back the state before any registration: empty fields, no consent, and the register button
// in place of the resend button. Since OnShow calls it, nothing typed or agreed to outlasts a
// visit.
void RegisterMenu::ClearForm() {
    for (TextField* field :
         std::initializer_list<TextField*>{&username_inputfield, &email_inputfield, &password_inputfield,
                                           &passwordConfirmation_inputfield}) {
        field->SetValueWithoutNotify("");
    }
    eula_toggle.SetText(Translate("tgl-agree eula"));
    DecideEULA(false);
    register_button.SetVisible(true);
    resend_mail_button.SetVisible(false);
}

void RegisterMenu::DecideEULA(bool isAccepted) {
    eula_container.SetVisible(false);
    // Set without notice, because the toggle's handler would otherwise open the terms again right
    // after the player agreed to them.
    eula_toggle.SetValueWithoutNotify(isAccepted);
    // Without consent the button gets the reason for its refusal; with consent the reason is
    // empty.
    register_button.Refuse(isAccepted ? QString() : Translate("error-no agreements"));
}

void RegisterMenu::Register() {
    // Compared here, before anything is sent: the service receives just the one password and
    // couldn't notice a typing mistake.
    if (password_inputfield.value() != passwordConfirmation_inputfield.value()) {
        return Dialogs::ShowMessage(Translate("error-passwords do not match"), 2);
    }
    Begin(isRegistering_, [this]() -> Later<void> {
        PlayerSettings& settings = PlayerSettings::Instance();
        Later<bool> registered =
            Server::AuthService().Register(username_inputfield.value(), password_inputfield.value(),
                                           email_inputfield.value(), settings.Language);
        // If the service refuses, the form stays as it was filled in, and the player can correct
        // it.
        if (!co_await registered) co_return;
        register_button.SetVisible(false);
        resend_mail_button.SetVisible(true);
        // The settings may still hold the picture of another account, which the new one must not
        // take over. It is emptied before KeepSettings and LoadAvatar, so that both work with the
        // empty one.
        settings.AvatarData = QByteArray();
        KeepSettings();
        Hub::Instance->LoadAvatar();
        // An account that must first be confirmed goes to the screen for that; otherwise the login
        // opens with a text that the account is ready.
        if (Server::AuthService().NeedsEmailVerification()) co_return Hub::Instance->ShowEmailVerification();
        Hub::Instance->ShowLogin();
        ShowText("info-account ready");
    });
}
