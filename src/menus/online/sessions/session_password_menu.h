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
    // For a room of people who play at the same time. Once the password was right, the caller calls Close.
    void OpenForRoom(std::function<void(const QString& password)> onTyped);

  protected:
    void OnCreate() override;

  private:
    void Ask();
    void OnClick_VerifySessionPassword();

    QUuid currentSessionId_;
    Verified onVerifiedSession_;
    std::function<void(const QString&)> onTypedForRoom_;
    bool isVerifying_ = false;
};
