// The first screen of the online menu.
#pragma once

#include "menus/online/online_screen.h"

class LoginMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(TextField, username_inputfield)
    CONTROL(PasswordInputfieldUI, password_inputfield)
    CONTROL(Button, login_button)
    CONTROL(Button, forgotPassword_button)
    CONTROL(Button, register_button)
    CONTROL(Button, hotSeat_button)  // to scenarios that friends play at one device

  public:
    void PrefillCredentials(const QString& userName, const QString& password);
    void ClearCredentials() { PrefillCredentials({}, {}); }

  protected:
    void OnCreate() override;
    void OnShow() override;

  private:
    Later<void> Login(QString userName, QString password);

    bool isLoggingIn_ = false;
};
