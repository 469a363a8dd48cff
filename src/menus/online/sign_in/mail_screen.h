// A screen that has a mail sent to the player, once a minute at most.
#pragma once

#include "menus/online/online_screen.h"

class MailScreen : public OnlineScreen {
    Q_OBJECT
    CONTROL(Label, info_text)  // how long until the next mail can be sent
    CONTROL(TextField, email_inputfield)
    CONTROL(Button, resendMail_button)
    CONTROL(Button, back_button)

  protected:
    static constexpr float kCooldown = 60;  // seconds

    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

    void StartCooldown(float seconds = kCooldown);
    void EndCooldown();

    bool isSendingEmail_ = false;

  private:
    Routine CR_UpdateResendMailButtonCooldown(float seconds);

    RunningRoutine cooldown_;
};
