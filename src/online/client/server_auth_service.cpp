/*
 * Sends the requests about accounts and carries their results into the token at Server, the name
 * in PlayerSettings and the kept password. Each call that talks to the service first checks its
 * input with IsRefused, then waits for the reply, and changes these three only as the reply
 * allows. Register and SetNewPassword remove the token, so a login has to follow them. Logout and
 * RefreshAccessToken note the login's number before they wait, and act on that login alone.
 */
#include "online/client/server_auth_service.h"

#include "base/log.h"
#include "core/settings/player_settings.h"
#include "online/client/account_password.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "online/records/account_records.h"
#include "online/records/routes.h"
#include "online/records/utc.h"

#include <QLocale>
#include <QTimeZone>

using namespace ServerDTOs;
using namespace ServerUtils;

namespace {

constexpr auto kWarning = Log::Level::Warning;

// The service's moment on this device's clock, however wrong that may go.
AccessToken TokenOf(const QString& value, Date expires, const WebReply& reply) {
    // The C locale reads the English names of days and months whatever language the device has.
    const QDateTime sent = QLocale::c().toDateTime(QString::fromLatin1(reply.headers.value("Date")),
                                                   "ddd, dd MMM yyyy HH:mm:ss 'GMT'");
    if (sent.isValid()) {
        // The quoted GMT is matched as mere letters, so the parsed moment passes for local time.
        // Its date and time are therefore taken over as UTC.
        const Date there = ToUtc(QDateTime(sent.date(), sent.time(), QTimeZone::utc()));
        // Keeps the time that is left, not the hour. Sent at 10:00 and valid until 11:00, with
        // this device showing 10:07, the token expires at 11:07 here. Without a readable header
        // the service's own moment stays.
        expires = Date(UtcNow().ticks() + expires.ticks() - there.ticks(), Date::Utc);
    }
    return {.Value = value, .ExpirationUtc = expires};
}

}  // namespace

QString LanguageCode(GameLanguages language) {
    return ValueTypeOf<GameLanguages>().text(&language);
}

// The texts are taken by value, because the coroutine goes on after the caller's own may be gone.
Later<bool> ServerAuthService::Login(QString userName, QString password) {
    // Cleared at the start, so that an earlier refusal doesn't speak for this attempt.
    needsEmailVerification_ = false;
    if (IsRefused("Login", {NotConnected(),
                            {IsBlank(userName), "Invalid username.", "error-invalid username"},
                            {IsBlank(password), "Invalid password.", "error-invalid password"}})) {
        co_return false;
    }
    const LoginRequest request{userName, password};
    // Send leaves a refusal to this function, which looks into the body before TellRefusal shows
    // it. The other calls here use Ask and show nothing themselves.
    Later<WebReply> sent = Send("POST", Routes::Auth::Login, ToJson(request));
    const WebReply reply = co_await sent;
    if (!reply.isSuccess()) {
        needsEmailVerification_ = reply.body.contains("email_verification_required");
        // The game would try the kept password again by itself, and tell the player so each time.
        const bool isKept =
            userName == PlayerSettings::Instance().Username && password == AccountPassword::Get();
        // Forgotten only if the very pair that is kept was refused as wrong. A slip while typing
        // another account, or trouble at the service, leaves the password for the next start.
        if (isKept && reply.body.contains("invalid_credentials")) AccountPassword::Forget();
        TellRefusal(reply, "POST", Routes::Auth::Login);
        co_return false;
    }
    const auto login = ReadReply<LoginResponse>(reply);
    // Begins a new login number, so replies still on their way to an earlier login lose their
    // effect.
    Server::Instance->ApplyToken(TokenOf(login.accessToken, login.expiresAtUtc, reply));
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.UserId = login.userId;
    // The name as the service spells it, not as it was typed: the names of open turns are compared
    // with it.
    settings.Username = login.username;
    AccountPassword::Set(password);
    Log::Info("[Login] OK.");
    co_return true;
}

Later<bool> ServerAuthService::LogInAgain() {
    if (Server::IsUserAuthenticated()) co_return true;
    // Without a kept password this ends quietly, with neither a request nor a message.
    if (AccountPassword::Get().isEmpty()) co_return false;
    Later<bool> login = Login(PlayerSettings::Instance().Username, AccountPassword::Get());
    co_return co_await login;
}

Later<bool> ServerAuthService::Register(QString userName, QString password, QString email,
                                        GameLanguages language) {
    if (IsRefused(
            "Register",
            {NotConnected(),
             {!IsValidEmail(email), "Invalid email format.", "error-invalid email"},
             {!IsValidUsername(userName), "Invalid username format.", "error-invalid username format"},
             {!IsValidPassword(password), "Invalid password format.", "error-invalid password format"}})) {
        co_return false;
    }
    const RegisterRequest request{userName, password, email, LanguageCode(language)};
    Later<WebReply> asked = Ask("POST", Routes::Auth::Register, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    Log::Info("[Register] " + Outcome(reply));
    // The settings below name the new account from now on, so a token of the account used before
    // must not stay in the headers.
    Server::Instance->ClearAccessToken();
    PlayerSettings& settings = PlayerSettings::Instance();
    settings.Username = userName;
    settings.Email = email;
    AccountPassword::Set(password);
    RegisterResponse account;
    // A reply that can't be read counts as unconfirmed. Registering doesn't log in; the caller
    // needs Login for that.
    needsEmailVerification_ = !FromJson(reply.body, account) || !account.isConfirmed;
    co_return true;
}

Later<bool> ServerAuthService::ResendMailConfirmation(QString email) {
    if (IsRefused("ResendMailConfirmation",
                  {NotConnected(), {!IsValidEmail(email), "Invalid email format.", "error-invalid email"}})) {
        co_return false;
    }
    const ResendMailConfirmationRequest request{email};
    Later<WebReply> asked = Ask("POST", Routes::Auth::ResendMailConfirmation, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) Log::Info("[ResendMailConfirmation] " + Outcome(reply));
    co_return reply.isSuccess();
}

Later<bool> ServerAuthService::Logout() {
    if (IsRefused("Logout", {{!Server::IsUserAuthenticated(), "Client is not connected", "", kWarning}}))
        co_return false;
    // Noted before the wait. If the player logs in again before the reply comes, EndLogin finds
    // another number and leaves the new login alone.
    const int login = Server::Instance->login();
    Later<WebReply> asked = Ask("POST", Routes::Auth::Logout);
    const WebReply reply = co_await asked;
    // After a refusal the player stays logged in here too, with his token unchanged.
    if (!reply.isSuccess()) co_return false;
    Server::Instance->EndLogin(login);
    Log::Info("[Logout] OK.");
    co_return true;
}

// Works only in the span when the token is about to expire but hasn't yet, and for one request at
// a time.
Later<bool> ServerAuthService::RefreshAccessToken(std::optional<AccessToken> token) {
    if (IsRefused("RefreshAccessToken",
                  {NotConnected(),
                   {!token, "Access token is null", "", kWarning},
                   {token && !token->IsAboutToExpire(), "Access token is valid", "", kWarning},
                   {token && token->IsExpired(), "Access token is expired", "", kWarning},
                   {isRefreshingAccess_, "Already refreshing access token", "", kWarning}})) {
        co_return false;
    }
    // Nothing else here touches the flag. Every way out, an exception from the wait included,
    // relies on this object to release it.
    const Busy busy(isRefreshingAccess_);
    const int login = Server::Instance->login();
    const RefreshRequest request{token->Value};
    Later<WebReply> asked = Ask("POST", Routes::Auth::RefreshAccessToken, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) {
        // A refused renewal ends the login it was asked for. A lost connection leaves as an
        // exception instead and never comes here, so the token stays for another try.
        Server::Instance->EndLogin(login);
        co_return false;
    }
    const auto fresh = ReadReply<RefreshAccessResponse>(reply);
    Server::Instance->RenewToken(login, TokenOf(fresh.accessToken, fresh.expiresAtUtc, reply));
    Log::Info("[RefreshAccessToken] Token refreshed.");
    co_return true;
}

Later<bool> ServerAuthService::SendPasswordRecoveryCode(QString email) {
    if (IsRefused("ForgotPassword",
                  {NotConnected(), {!IsValidEmail(email), "Invalid email.", "error-invalid email"}})) {
        co_return false;
    }
    const ForgotPasswordRequest request{email.trimmed()};
    Later<WebReply> asked = Ask("POST", Routes::Auth::ForgotPassword, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    Log::Info("[ForgotPassword] " + Outcome(reply));
    ForgotPasswordResponse code;
    // Only a readable reply that says otherwise turns this off; in doubt the player is told to
    // expect a mail.
    sendsMails_ = !FromJson(reply.body, code) || code.isMailed;
    co_return true;
}

Later<bool> ServerAuthService::SetNewPassword(QString email, QString verificationCode, QString newPassword) {
    if (IsRefused("SetNewPassword",
                  {NotConnected(),
                   {!IsValidEmail(email), "A valid email is required.", "error-invalid email"},
                   {IsBlank(verificationCode), "A valid verification code is required.",
                    "error-invalid verification code"},
                   {!IsValidPassword(newPassword), "A valid password is required.",
                    "error-invalid password format"}})) {
        co_return false;
    }
    // A code copied from a mail easily brings blanks along. The password is sent as typed, since
    // blanks may belong to it.
    const SetPasswordRequest request{email, verificationCode.trimmed(), newPassword};
    Later<WebReply> asked = Ask("POST", Routes::Auth::SetPassword, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    // LogInAgain would otherwise offer the old password, which the service no longer takes.
    AccountPassword::Set(newPassword);
    Log::Info("[SetNewPassword] " + Outcome(reply));
    Server::Instance->ClearAccessToken();
    co_return true;
}
