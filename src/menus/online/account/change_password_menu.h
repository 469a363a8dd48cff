// Another password for the account. The player logs in anew with it.
#pragma once

#include "menus/online/online_screen.h"

class ChangePasswordMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(PasswordInputfieldUI, currentPassword_inputfield)
    CONTROL(PasswordInputfieldUI, newPassword_inputfield)
    CONTROL(PasswordInputfieldUI, confirmPassword_inputfield)
    CONTROL(Button, changePassword_button)
    CONTROL(Button, close_button)

  protected:
    void OnCreate() override;

  private:
    bool isChangingPassword_ = false;
};
