// What client and service tell each other about accounts. Members are the keys of their JSON (json.h).
#pragma once

#include "base/date.h"

#include <QByteArray>
#include <QString>
#include <QUuid>

#include <optional>

class RecordType;

namespace ServerDTOs {

// The body of a refusal (RFC 7807). The title is the key of a text: "server.problems.username_taken".
struct ProblemDetails {
    static const RecordType& record();
    QString type;
    QString title;
    int32_t status = 0;
    QString detail;
    QString instance;
};

struct LoginRequest {
    static const RecordType& record();
    QString username;
    QString password;
};
struct LoginResponse {
    static const RecordType& record();
    QUuid userId;
    QString username;
    QString accessToken;
    Date expiresAtUtc;
};

struct RegisterRequest {
    static const RecordType& record();
    QString username;
    QString password;
    QString email;
    QString language;  // the name of a GameLanguages: "EN"
};
struct RegisterResponse {
    static const RecordType& record();
    bool isConfirmed = false;  // the account can be used at once: no mail is sent
};
struct ResendMailConfirmationRequest {
    static const RecordType& record();
    QString email;
};

struct RefreshRequest {
    static const RecordType& record();
    QString token;
};
struct RefreshAccessResponse {
    static const RecordType& record();
    QString accessToken;
    Date expiresAtUtc;
};

struct ForgotPasswordRequest {
    static const RecordType& record();
    QString email;
};
struct ForgotPasswordResponse {
    static const RecordType& record();
    bool isMailed = true;  // else the code lies where the service keeps its data
};
struct SetPasswordRequest {
    static const RecordType& record();
    QString email;
    QString pinCode;
    QString newPassword;
};

struct UserProfileResponse {
    static const RecordType& record();
    QString username;
    QString language;
    QString bio;
    int32_t gamesWon = 0;
    int32_t gamesLost = 0;
    int32_t gamesForfeited = 0;
    int32_t turnsPlayed = 0;
    std::optional<Date> lastLoginUtc;
    Date createdAtUtc;
    bool banned = false;
};

struct ChangeAccountLanguageRequest {
    static const RecordType& record();
    QString language;
};
struct ChangeBioRequest {
    static const RecordType& record();
    QString bio;
};
struct ChangeAvatarRequest {
    static const RecordType& record();
    QByteArray avatarData;
};
struct ChangePasswordRequest {
    static const RecordType& record();
    QString currentPassword;
    QString newPassword;
};
struct DeleteAccountRequest {
    static const RecordType& record();
    QString password;
};

}  // namespace ServerDTOs
