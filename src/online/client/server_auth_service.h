// Logging in and out, registering, and lost passwords. Each call tells the player why it was refused and
// gives whether the service agreed.
#pragma once

#include "i18n/game_languages.h"
#include "online/client/access_token.h"
#include "online/client/service_base.h"

class ServerAuthService : public ServiceBase {
  public:
    using ServiceBase::ServiceBase;

    Later<bool> Login(QString userName, QString password);
    Later<bool> LogInAgain();  // by the password that is kept, unless the player is still logged in
    Later<bool> Register(QString userName, QString password, QString email, GameLanguages language);
    Later<bool> ResendMailConfirmation(QString email);
    Later<bool> Logout();
    Later<bool> RefreshAccessToken(std::optional<AccessToken> token);
    Later<bool> SendPasswordRecoveryCode(QString email);
    Later<bool> SetNewPassword(QString email, QString verificationCode, QString newPassword);

    bool IsRefreshingAccess() const { return isRefreshingAccess_; }
    // The account's email address isn't confirmed yet: it is new, or the last login was refused for that.
    bool NeedsEmailVerification() const { return needsEmailVerification_; }
    // Without mails a code for a new password has to be asked of the people who run the service.
    bool SendsMails() const { return sendsMails_; }

  private:
    bool sendsMails_ = true;
    bool isRefreshingAccess_ = false;
    bool needsEmailVerification_ = false;
};

QString LanguageCode(GameLanguages language);  // as the service knows it: "EN"
