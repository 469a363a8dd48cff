// Asks for the password of a game.
#pragma once

#include "menus/online/online_screen.h"
#include "online/records/session_records.h"

class SessionPasswordMenu : public OnlineScreen {
    Q_OBJECT
    CONTROL(PasswordInputfieldUI, password_inputfield)
    CONTROL(Button, verify_button)
    CONTROL(Button, close_button)

  public:
    using Verified =
        std::function<void(QUuid id, const QString& password, const ServerDTOs::GameSessionDetails& session)>;

    void OpenForSession(QUuid id, Verified onVerified);

  protected:
    void OnCreate() override;

  private:
    void OnClick_VerifySessionPassword();

    QUuid currentSessionId_;
    Verified onVerifiedSession_;
    bool isVerifying_ = false;
};
