/*
 * The common part of the screens that send mails: the address field, the way back to the login and
 * the countdown that locks the resend button. Derived screens start the countdown; hiding the
 * screen ends it.
 */
#include "menus/online/sign_in/mail_screen.h"

#include "core/settings/player_settings.h"
#include "host/clock.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "menus/online/multiplayer_menu_manager.h"

void MailScreen::OnCreate() {
    Localize(email_inputfield, "inpt-enter email");
    Localize(back_button, "btn-back");
    back_button.onClick = WithClick([] { MultiplayerMenuManager::Instance->ShowLogin(); });
}

void MailScreen::OnShow() {
    OnlineScreen::OnShow();
    const QString& email = PlayerSettings::Instance().Email;
    email_inputfield.SetValueWithoutNotify(email.trimmed().isEmpty() ? "" : email);
}

void MailScreen::OnHide() {
    OnlineScreen::OnHide();
    EndCooldown();
}

void MailScreen::StartCooldown(float seconds) {
    // An older countdown must end first, or two routines would write the text and unlock the
    // button at different times.
    cooldown_.Stop();
    cooldown_ = StartRoutine(CR_UpdateResendMailButtonCooldown(seconds));
}
void MailScreen::EndCooldown() {
    cooldown_.Stop();
    // A routine stopped midway never reaches its last lines, so the text and the button are put
    // back here.
    info_text = QString();
    resendMail_button.SetInteractable(true);
}

Routine MailScreen::CR_UpdateResendMailButtonCooldown(float seconds) {
    resendMail_button.SetInteractable(false);
    for (float left = seconds; left > 0; left -= Clock::RealFrameTime()) {
        // Rounded up, so 59.2 seconds left read as 60 and 0.4 as 1: no 0 appears while the button
        // is still locked.
        info_text = Translate("txt-resend email cooldown") + QString::number(int(std::ceil(left))) + 's';
        co_await NextFrame();
    }
    info_text = QString();
    resendMail_button.SetInteractable(true);
}
