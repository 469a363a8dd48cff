/*
 * Runs the account calls as coroutines of much the same shape: IsRefused tests login and input
 * before anything is sent, Ask sends the request and tells the player of a refusal, and the
 * reply's status decides the result. The stored password, the avatar and the access token change
 * only after the service has agreed. Refusals come back as false, null or nullopt, while a request
 * that got no reply makes SendRequest throw WebFailure. The reasons given to IsRefused are ranked:
 * the first that holds is the one told.
 */
#include "online/client/server_users_service.h"

#include "base/log.h"
#include "core/settings/player_settings.h"
#include "online/client/account_password.h"
#include "online/client/server.h"
#include "online/client/server_utils.h"
#include "online/records/routes.h"

using namespace ServerDTOs;

Later<std::optional<UserProfileResponse>> ServerUsersService::GetProfile(QString userName) {
    if (IsRefused("GetProfile",
                  {NotLoggedIn(),
                   {ServerUtils::IsBlank(userName), "Username is required.", "error-username required"}}))
        co_return std::nullopt;
    // Ask has told the player about a bad status by the time it returns, so the code below only
    // has to end the call.
    Later<WebReply> asked = Ask("GET", Routes::Format(Routes::Users::Profile, userName));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return std::nullopt;
    const auto profile = ReadReply<UserProfileResponse>(reply);
    Log::Info("[GetProfile] Retrieved profile for " + profile.username);
    co_return profile;
}

Later<bool> ServerUsersService::ChangeLanguage(GameLanguages language) {
    if (IsRefused("ChangeLanguage", {NotLoggedIn()})) co_return false;
    const ChangeAccountLanguageRequest request{LanguageCode(language)};
    Later<WebReply> asked = Ask("PATCH", Routes::Users::Me::Language, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) Log::Info("[ChangeLanguage] New account language: " + request.language);
    co_return reply.isSuccess();
}

// A null bio has size 0 and so passes the check, which lets the request that removes the bio
// through.
Later<bool> ServerUsersService::UpdateBio(QString bio) {
    if (IsRefused("UpdateBio",
                  {NotLoggedIn(),
                   {!ServerUtils::IsValidBio(bio), "Invalid bio format.", "error-invalid bio format"}}))
        co_return false;
    const ChangeBioRequest request{bio};
    Later<WebReply> asked = Ask("PATCH", Routes::Users::Me::Bio, ToJson(request));
    const WebReply reply = co_await asked;
    if (reply.isSuccess()) Log::Info("[UpdateBio] New bio: " + bio);
    co_return reply.isSuccess();
}

// The check looks at the size, at most 131072 bytes, and at the first three bytes; the picture
// isn't decoded before it is sent.
Later<bool> ServerUsersService::ChangeAvatar(QByteArray jpeg) {
    if (IsRefused("ChangeAvatar",
                  {NotLoggedIn(),
                   {!ServerUtils::IsValidAvatar(jpeg), "Invalid avatar data.", "error-invalid avatar"}}))
        co_return false;
    const ChangeAvatarRequest request{jpeg};
    Later<WebReply> asked = Ask("POST", Routes::Users::Me::Avatar, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    Log::Info(QString("[ChangeAvatar] New avatar uploaded (%1 bytes).").arg(jpeg.size()));
    // Set after the status check, so a refused upload leaves the local picture as it was.
    PlayerSettings::Instance().AvatarData = jpeg;
    co_return true;
}

Later<QByteArray> ServerUsersService::GetAvatar(QString userName) {
    if (IsRefused("GetAvatar",
                  {NotLoggedIn(),
                   {ServerUtils::IsBlank(userName), "Username is required.", "error-username required"}}))
        co_return QByteArray();
    Later<WebReply> asked = Ask("GET", Routes::Format(Routes::Users::Avatar, userName));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return QByteArray();
    // 204 is a success without content. The null result is what GetAvatarPicture tests for; a
    // failed call gives the same, so callers can't tell the two apart.
    if (reply.status == 204) {
        Log::Info("[GetAvatar] User '" + userName + "' has no avatar.");
        co_return QByteArray();
    }
    Log::Info(QString("[GetAvatar] Retrieved avatar for user '%1' (%2 bytes).")
                  .arg(userName)
                  .arg(reply.body.size()));
    co_return reply.body;
}

Later<QImage> ServerUsersService::GetAvatarPicture(QString userName) {
    Later<QByteArray> got = GetAvatar(userName);
    const QByteArray jpeg = co_await got;
    // No avatar and a failed call end here without a further message. An array that is empty but
    // not null goes on to the decoder and is reported as unreadable.
    if (jpeg.isNull()) co_return QImage();
    const QImage picture = QImage::fromData(jpeg, "JPEG");
    // The condition is a constant true: IsRefused serves here just to log and show the message,
    // and its result isn't needed, as the null picture already tells the caller.
    if (picture.isNull())
        IsRefused("GetAvatar", {{true, "Failed to decode JPEG bytes.", "error-failed to decode avatar"}});
    co_return picture;
}

// The new password is compared with the stored one, not with what was typed as current, which is
// only checked for being blank. Order matters for the message: with "abc" and "abd" as the new
// password and its confirmation, the player hears of the mismatch, not of the length, though 3 is
// below the minimum of 8.
Later<bool> ServerUsersService::ChangePassword(QString current, QString fresh, QString freshAgain) {
    if (IsRefused("ChangePassword",
                  {NotLoggedIn(),
                   {ServerUtils::IsBlank(current), "Current password is required.",
                    "error-current password required"},
                   {fresh == AccountPassword::Get(), "", "error-new password same as current"},
                   {fresh != freshAgain, "New password and confirmation do not match.",
                    "error-passwords do not match"},
                   {!ServerUtils::IsValidPassword(fresh), "Invalid new password format.",
                    "error-invalid password format"}}))
        co_return false;
    const ChangePasswordRequest request{current, fresh};
    Later<WebReply> asked = Ask("POST", Routes::Users::Me::Password, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    // Replaced only once the service has accepted the change; the next call compares its new
    // password with this one.
    AccountPassword::Set(fresh);
    PlayerSettings::Save();
    Log::Info("[ChangePassword] Changed password successfully.");
    co_return true;
}

Later<bool> ServerUsersService::DeleteAccount(QString password) {
    if (IsRefused("DeleteAccount",
                  {NotLoggedIn(),
                   {ServerUtils::IsBlank(password), "Password is required.", "error-password required"}}))
        co_return false;
    const DeleteAccountRequest request{password};
    Later<WebReply> asked = Ask("POST", Routes::Users::Me::Delete, ToJson(request));
    const WebReply reply = co_await asked;
    if (!reply.isSuccess()) co_return false;
    // A refused deletion returns above, so the player keeps the token and stays logged in.
    Server::Instance->ClearAccessToken();
    Log::Info("[DeleteAccount] " + Outcome(reply));
    co_return true;
}
