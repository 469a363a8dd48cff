// The routes of the online service, below "/v1" but for the health check.
//
//     Routes::Api(Routes::Format(Routes::Users::Profile, userName))
#pragma once

#include <QString>
#include <QUuid>

namespace Routes {

inline constexpr char Version[] = "v1";
inline constexpr char ApiPrefix[] = "/v1";
inline constexpr char Health[] = "/health";

namespace Auth {
inline constexpr char Login[] = "/auth/login";
inline constexpr char Register[] = "/auth/register";
inline constexpr char ResendMailConfirmation[] = "/auth/resend-email-confirm";
inline constexpr char Logout[] = "/auth/logout";
inline constexpr char RefreshAccessToken[] = "/auth/refresh-access-token";
inline constexpr char ForgotPassword[] = "/auth/forgot-password";
inline constexpr char SetPassword[] = "/auth/set-password";
}  // namespace Auth

namespace Users {
inline constexpr char Profile[] = "/users/profile/{username}";
inline constexpr char Avatar[] = "/users/profile/avatar/{username}";
namespace Me {
inline constexpr char Language[] = "/users/me/change-language";
inline constexpr char Bio[] = "/users/me/change-bio";
inline constexpr char Avatar[] = "/users/me/change-avatar";
inline constexpr char Password[] = "/users/me/change-password";
inline constexpr char Delete[] = "/users/me/delete-account";
}  // namespace Me
}  // namespace Users

namespace Games {
inline constexpr char Base[] = "/games";
inline constexpr char Fetch[] = "/games/fetch";
inline constexpr char Details[] = "/games/details/{id:guid}";  // "?password=" may follow
inline constexpr char Host[] = "/games/host";                  // "?id=" may follow: of the new session
inline constexpr char Join[] = "/games/join";
inline constexpr char Leave[] = "/games/leave";
inline constexpr char Kick[] = "/games/kick";  // "?player=": the player's account, if he is still there
inline constexpr char Forfeit[] = "/games/forfeit";
inline constexpr char End[] = "/games/end/{id:guid}";
inline constexpr char Delete[] = "/games/delete/{id:guid}";  // "?state=": in which the host has seen it
namespace Turns {
inline constexpr char Base[] = "/games/turns";
inline constexpr char Start[] = "/games/turns/start/{id:guid}";
inline constexpr char End[] = "/games/turns/end/{id:guid}";
inline constexpr char KnownHeader[] = "X-Turn-Known";  // of its reply: that turn had arrived before
}  // namespace Turns
}  // namespace Games

QString Join(const QString& first, const QString& second);  // with one slash between them
QString Api(const QString& route);
QString Format(QString route, const QUuid& id);
QString Format(QString route, const QString& userName);
QString Escape(const QString& text);  // every character but A-Z a-z 0-9 - . _ ~

}  // namespace Routes
