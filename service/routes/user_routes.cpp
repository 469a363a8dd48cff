// Profiles, and what a player changes of his own.
#include "online/records/routes.h"
#include "service/routes/call.h"
#include "service/routes/fields.h"
#include "service/routes/session_change.h"
#include "service/store/passwords.h"

using namespace ServerDTOs;

namespace {

WebReply GetProfile(Call& call) {
    const std::optional<StoredAccount> account = call.store.FindAccountNamed(call.argument);
    if (!account) throw Problem{404, "user_not_found"};
    return JsonReply(account->profile);
}

WebReply GetAvatar(Call& call) {
    const std::optional<QByteArray> avatar = call.store.FindAvatar(call.argument);
    if (!avatar) throw Problem{404, "user_not_found"};
    if (avatar->isEmpty()) return {.status = 204};
    WebReply reply{.status = 200, .body = *avatar};
    reply.headers.set("Content-Type", "image/jpeg");
    return reply;
}

WebReply ChangeLanguage(Call& call) {
    const QString language = call.Read<ChangeAccountLanguageRequest>().language;
    if (!Fields::IsLanguage(language)) throw Problem{400, "invalid_language"};
    call.store.SetLanguage(call.caller.id, language);
    return {.status = 204};
}

WebReply ChangeBio(Call& call) {
    const QString bio = call.Read<ChangeBioRequest>().bio;
    constexpr int kLongest = 100;
    if (bio.size() > kLongest) throw Problem{400, "invalid_bio"};
    call.store.SetBio(call.caller.id, bio);
    return {.status = 204};
}

WebReply ChangeAvatar(Call& call) {
    const QByteArray avatar = call.Read<ChangeAvatarRequest>().avatarData;
    if (!Fields::IsAvatar(avatar)) throw Problem{400, "invalid_avatar"};
    call.store.SetAvatar(call.caller.id, avatar);
    return {.status = 204};
}

// Some changes need the password besides the login's token, which may be stolen.
void CheckPassword(Call& call, const QString& password) {
    call.CountGuess("login", Store::KeyOf(call.caller.name));
    const std::optional<StoredAccount> account = call.store.FindAccount(call.caller.id);
    if (!account || !IsPassword(password, account->password)) throw Problem{403, "invalid_password"};
}

WebReply ChangePassword(Call& call) {
    const auto request = call.Read<ChangePasswordRequest>();
    if (!Fields::IsPassword(request.newPassword)) throw Problem{400, "invalid_password"};
    CheckPassword(call, request.currentPassword);
    if (request.newPassword == request.currentPassword) throw Problem{400, "password_is_identical"};
    // All logins end but the caller's, which his program still needs to log out.
    call.store.SetPassword(call.caller.id, HashPassword(request.newPassword), call.token);
    return {.status = 204};
}

WebReply DeleteAccount(Call& call) {
    CheckPassword(call, call.Read<DeleteAccountRequest>().password);
    LeaveAllSessions(call);
    call.store.RemoveAccount(call.caller.id);
    call.service.letters.RemoveCode(call.caller.name);
    return {.status = 204};
}

constexpr Route kUserRoutes[] = {
    {"GET", Routes::Users::Profile, GetProfile},
    {"GET", Routes::Users::Avatar, GetAvatar},
    {"PATCH", Routes::Users::Me::Language, ChangeLanguage},
    {"PATCH", Routes::Users::Me::Bio, ChangeBio},
    {"POST", Routes::Users::Me::Avatar, ChangeAvatar},
    {"POST", Routes::Users::Me::Password, ChangePassword},
    {"POST", Routes::Users::Me::Delete, DeleteAccount, Route::SignedIn, Route::ReadsGame},
};

}  // namespace

std::span<const Route> UserRoutes() {
    return kUserRoutes;
}
