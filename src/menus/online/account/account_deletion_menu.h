// The end of an account, confirmed twice: with the password and with a yes.
#pragma once

#include "menus/online/online_screen.h"

class AccountDeletionMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(PasswordInputfieldUI, password_inputfield)
    CONTROL(Button, deleteAccount_button)
    CONTROL(Button, close_button)

  protected:
    void OnCreate() override;

  private:
    void OnClick_ConfirmDeleteAccount();

    bool isDeletingAccount_ = false;
};
