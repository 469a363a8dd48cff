// The account is there; its email address waits to be confirmed.
#pragma once

#include "menus/online/sign_in/mail_screen.h"

class EmailVerificationMenu : public MailScreen {
    Q_OBJECT

  protected:
    void OnCreate() override;
    void OnShow() override;
};
