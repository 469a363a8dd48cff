// A new account. It needs the player's consent to the terms, given where they can be read.
#pragma once

#include "menus/online/online_screen.h"

class RegisterMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(TextField, username_inputfield)
    CONTROL(TextField, email_inputfield)
    CONTROL(PasswordInputfieldUI, password_inputfield)
    CONTROL(PasswordInputfieldUI, passwordConfirmation_inputfield)
    CONTROL(Toggle, eula_toggle)
    CONTROL(Control, eula_container)  // the terms are open
    CONTROL(Button, acceptEULA_button)
    CONTROL(Button, disagreeEULA_button)
    CONTROL(Button, register_button)
    CONTROL(Button, resend_mail_button)
    CONTROL(Button, back_button)

  public:
    void ClearForm();

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    void DecideEULA(bool isAccepted);
    void Register();

    bool isRegistering_ = false;
    bool isSendingEmail_ = false;
};
