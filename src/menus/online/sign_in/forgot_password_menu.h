// A new password, for a player who can read the account's mail.
#pragma once

#include "menus/online/sign_in/mail_screen.h"

class ForgotPasswordMenu : public MailScreen {
    Q_OBJECT
    CONTROL(Label, withoutMail_text)  // where else the code is, in place of the instructions
    CONTROL(TextField, verificationCode_inputfield)
    CONTROL(PasswordInputfieldUI, newPassword_inputfield)
    CONTROL(Button, setNewPassword_button)

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void SendResetMail();
    void SetNewPassword();

    bool isSettingPassword_ = false;
};
