/*
 * Lets the player ask again for the confirmation mail, with the countdown of MailScreen between
 * two requests.
 */
#include "menus/online/sign_in/email_verification_menu.h"

#include "i18n/scene_translator.h"
#include "online/client/server.h"
#include "ports/sounds.h"

void EmailVerificationMenu::OnCreate() {
    // The base goes first: it labels the back button too, and its caption would otherwise replace
    // the one set below.
    MailScreen::OnCreate();
    Localize(back_button, "btn-login");
    Localize(resendMail_button, "btn-resend verification email");
    resendMail_button.onClick = [this] {
        Begin(isSendingEmail_, [this]() -> Later<void> {
            Sounds::PlayUISound("Click");
            StartCooldown();
            Later<bool> sent = Server::AuthService().ResendMailConfirmation(email_inputfield.value());
            co_await sent;
        });
    };
}

void EmailVerificationMenu::OnShow() {
    MailScreen::OnShow();
    StartCooldown();  // a mail has just been sent
}
