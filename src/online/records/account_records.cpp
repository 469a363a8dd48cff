/*
 * Describes the account records by pairing each JSON key with a pointer to the member that holds
 * its value. Each description is a local static: it is built on the first call, once even if
 * threads race for it, and the returned reference stays valid afterwards. A new member needs a
 * Field here, or the description doesn't know it. A changed key has to change at both ends.
 */
#include "online/records/account_records.h"

#include "core/persistence/record.h"

namespace ServerDTOs {

// The keys are those of RFC 7807, so they can't be renamed freely. RefusalForGood decides by the
// title alone, not by status or detail.
const RecordType& ProblemDetails::record() {
    static const RecordType type =
        RecordType::of<ProblemDetails>("ProblemDetails", RecordType::Structure,
                                       {
                                           Field("type", &ProblemDetails::type),
                                           Field("title", &ProblemDetails::title),
                                           Field("status", &ProblemDetails::status),
                                           Field("detail", &ProblemDetails::detail),
                                           Field("instance", &ProblemDetails::instance),
                                       });
    return type;
}

// The account is named by its username here; ForgotPasswordRequest and SetPasswordRequest name it
// by the mail address.
const RecordType& LoginRequest::record() {
    static const RecordType type =
        RecordType::of<LoginRequest>("LoginRequest", RecordType::Structure,
                                     {
                                         Field("username", &LoginRequest::username),
                                         Field("password", &LoginRequest::password),
                                     });
    return type;
}

// The token and its expiry come again in RefreshAccessResponse, but userId and username don't, so
// a client has to keep those from here.
const RecordType& LoginResponse::record() {
    static const RecordType type =
        RecordType::of<LoginResponse>("LoginResponse", RecordType::Structure,
                                      {
                                          Field("userId", &LoginResponse::userId),
                                          Field("username", &LoginResponse::username),
                                          Field("accessToken", &LoginResponse::accessToken),
                                          Field("expiresAtUtc", &LoginResponse::expiresAtUtc),
                                      });
    return type;
}

// The language travels as a name such as "EN", not as a number, so it is a text like the other
// three.
const RecordType& RegisterRequest::record() {
    static const RecordType type =
        RecordType::of<RegisterRequest>("RegisterRequest", RecordType::Structure,
                                        {
                                            Field("username", &RegisterRequest::username),
                                            Field("password", &RegisterRequest::password),
                                            Field("email", &RegisterRequest::email),
                                            Field("language", &RegisterRequest::language),
                                        });
    return type;
}

// A fresh record starts with isConfirmed false, so ReadReply shows an account as usable only if
// the body says so.
const RecordType& RegisterResponse::record() {
    static const RecordType type =
        RecordType::of<RegisterResponse>("RegisterResponse", RecordType::Structure,
                                         {
                                             Field("isConfirmed", &RegisterResponse::isConfirmed),
                                         });
    return type;
}

// Has the same single key as ForgotPasswordRequest but a type of its own, so a change to one
// doesn't touch the other.
const RecordType& ResendMailConfirmationRequest::record() {
    static const RecordType type = RecordType::of<ResendMailConfirmationRequest>(
        "ResendMailConfirmationRequest", RecordType::Structure,
        {
            Field("email", &ResendMailConfirmationRequest::email),
        });
    return type;
}

// The key is "token" here, while both responses that hand one out say "accessToken"; the spelling
// matters in the JSON.
const RecordType& RefreshRequest::record() {
    static const RecordType type = RecordType::of<RefreshRequest>("RefreshRequest", RecordType::Structure,
                                                                  {
                                                                      Field("token", &RefreshRequest::token),
                                                                  });
    return type;
}

// A refresh gives a token and the time it ends, but no identity: there is nothing in it to tell
// whose token it is.
const RecordType& RefreshAccessResponse::record() {
    static const RecordType type =
        RecordType::of<RefreshAccessResponse>("RefreshAccessResponse", RecordType::Structure,
                                              {
                                                  Field("accessToken", &RefreshAccessResponse::accessToken),
                                                  Field("expiresAtUtc", &RefreshAccessResponse::expiresAtUtc),
                                              });
    return type;
}

// The first of two steps: this asks for a code, and SetPasswordRequest brings it back as pinCode.
const RecordType& ForgotPasswordRequest::record() {
    static const RecordType type =
        RecordType::of<ForgotPasswordRequest>("ForgotPasswordRequest", RecordType::Structure,
                                              {
                                                  Field("email", &ForgotPasswordRequest::email),
                                              });
    return type;
}

// isMailed starts as true, unlike isConfirmed in RegisterResponse, so it takes a false in the body
// to show that the code wasn't mailed.
const RecordType& ForgotPasswordResponse::record() {
    static const RecordType type =
        RecordType::of<ForgotPasswordResponse>("ForgotPasswordResponse", RecordType::Structure,
                                               {
                                                   Field("isMailed", &ForgotPasswordResponse::isMailed),
                                               });
    return type;
}

// For a player without his old password: the address and pinCode stand where ChangePasswordRequest
// has currentPassword. The key newPassword is the same in both.
const RecordType& SetPasswordRequest::record() {
    static const RecordType type =
        RecordType::of<SetPasswordRequest>("SetPasswordRequest", RecordType::Structure,
                                           {
                                               Field("email", &SetPasswordRequest::email),
                                               Field("pinCode", &SetPasswordRequest::pinCode),
                                               Field("newPassword", &SetPasswordRequest::newPassword),
                                           });
    return type;
}

// lastLoginUtc is the only optional member, so a missing last login can be told from a date, while
// createdAtUtc is a plain Date. The four counters start at 0.
const RecordType& UserProfileResponse::record() {
    static const RecordType type =
        RecordType::of<UserProfileResponse>("UserProfileResponse", RecordType::Structure,
                                            {
                                                Field("username", &UserProfileResponse::username),
                                                Field("language", &UserProfileResponse::language),
                                                Field("bio", &UserProfileResponse::bio),
                                                Field("gamesWon", &UserProfileResponse::gamesWon),
                                                Field("gamesLost", &UserProfileResponse::gamesLost),
                                                Field("gamesForfeited", &UserProfileResponse::gamesForfeited),
                                                Field("turnsPlayed", &UserProfileResponse::turnsPlayed),
                                                Field("lastLoginUtc", &UserProfileResponse::lastLoginUtc),
                                                Field("createdAtUtc", &UserProfileResponse::createdAtUtc),
                                                Field("banned", &UserProfileResponse::banned),
                                            });
    return type;
}

// The body doesn't say whose language changes, so the account has to follow from the rest of the
// request. The same holds for the requests below.
const RecordType& ChangeAccountLanguageRequest::record() {
    static const RecordType type = RecordType::of<ChangeAccountLanguageRequest>(
        "ChangeAccountLanguageRequest", RecordType::Structure,
        {
            Field("language", &ChangeAccountLanguageRequest::language),
        });
    return type;
}

// The bio has a request of its own, so changing it doesn't send the rest of the profile along.
const RecordType& ChangeBioRequest::record() {
    static const RecordType type = RecordType::of<ChangeBioRequest>("ChangeBioRequest", RecordType::Structure,
                                                                    {
                                                                        Field("bio", &ChangeBioRequest::bio),
                                                                    });
    return type;
}

// avatarData is the only member of these records that holds bytes instead of text; a change to
// QString could change its form in the JSON.
const RecordType& ChangeAvatarRequest::record() {
    static const RecordType type =
        RecordType::of<ChangeAvatarRequest>("ChangeAvatarRequest", RecordType::Structure,
                                            {
                                                Field("avatarData", &ChangeAvatarRequest::avatarData),
                                            });
    return type;
}

// Both members are QStrings, so a swapped pair of pointers would still compile, and the old
// password would be read as the new one.
const RecordType& ChangePasswordRequest::record() {
    static const RecordType type = RecordType::of<ChangePasswordRequest>(
        "ChangePasswordRequest", RecordType::Structure,
        {
            Field("currentPassword", &ChangePasswordRequest::currentPassword),
            Field("newPassword", &ChangePasswordRequest::newPassword),
        });
    return type;
}

// The key is "password", as in LoginRequest, and not "currentPassword" as in the request above.
const RecordType& DeleteAccountRequest::record() {
    static const RecordType type =
        RecordType::of<DeleteAccountRequest>("DeleteAccountRequest", RecordType::Structure,
                                             {
                                                 Field("password", &DeleteAccountRequest::password),
                                             });
    return type;
}

}  // namespace ServerDTOs
