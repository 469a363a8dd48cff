// Making an account, logging in and out, and a new password in place of a forgotten one.
#include "online/records/routes.h"
#include "service/routes/call.h"
#include "service/routes/fields.h"
#include "service/store/passwords.h"

using namespace ServerDTOs;

namespace {

// The kind goes to the store along with each code, and look-ups name it again. A confirmation link
// therefore can't be used to set a password, nor a recovery code to confirm an address.
constexpr char kRecovery[] = "recovery", kConfirmation[] = "confirmation";
constexpr int kMinute = 60, kHour = 3600, kDay = 86'400;
constexpr int kTokenSeconds = 7 * kDay;  // long: the client renews it by the game's clock, which a menu stops
constexpr int kCodeSeconds = 15 * kMinute, kCodeTries = 5;
// Used twice: as the life of the link, and in Register as the age at which unconfirmed accounts
// are removed. With one value for both, an account isn't cleared away while its first link still
// works.
constexpr int kConfirmationSeconds = 2 * kDay;
constexpr int kSecondsBetweenMails = 50;  // the client offers another after 60
constexpr int kCodeStays = 5 * kMinute;   // a code that has tries left isn't replaced for so long

// The store keeps only the digest, and the token itself goes out in the mail alone. ConfirmEmail
// digests what the link brings and looks for the same value. The code is stored before the mail is
// sent, so no link can arrive that the store doesn't know yet.
void SendConfirmation(Call& call, const StoredAccount& account) {
    const QString token = NewToken();
    call.store.SetCode(account.id, kConfirmation, Digest(token), call.now().addSeconds(kConfirmationSeconds));
    call.service.letters.SendConfirmation(account.email, token);
}

// Whether an account is banned or unconfirmed is told only after the password has proved right.
// Anybody else gets the same 401 for an unknown name and for a wrong password.
WebReply Login(Call& call) {
    const auto request = call.Read<LoginRequest>();
    // Counted before the look-up, so that tries at names that don't exist use up the limit too.
    call.CountGuess("login", Store::KeyOf(request.username));
    const std::optional<StoredAccount> account = call.store.FindAccountNamed(request.username);
    if (account) call.caller.name = account->profile.username;  // for the log
    // Without an account the password is compared with an empty string, and that has to fail: the
    // lines below read the account without asking again whether there is one.
    if (!IsPassword(request.password, account ? account->password : QString())) {
        throw Problem{401, "invalid_credentials"};
    }
    if (account->profile.banned) throw Problem{403, "user_banned"};
    if (!account->isConfirmed) throw Problem{403, "email_verification_required"};
    const Date until = call.now().addSeconds(kTokenSeconds);
    const QString token = NewToken();
    // The token is sent only if the store accepts the login. A refusal here looks to the client
    // like a wrong password.
    if (!call.store.LogIn(*account, Digest(token), call.now(), until)) {
        throw Problem{401, "invalid_credentials"};
    }
    // The limit lies a day back, so a token that ended an hour ago can still be found, and
    // RefreshToken answers token_expired instead of invalid_token.
    call.store.RemoveTokensBefore(call.now().addSeconds(-kDay));
    call.store.ForgetFuture(call.now());
    return JsonReply(LoginResponse{account->id, account->profile.username, token, until});
}

WebReply Register(Call& call) {
    const auto request = call.Read<RegisterRequest>();
    const QString email = Fields::BareEmail(request.email);
    if (email.isEmpty()) throw Problem{400, "invalid_email"};
    if (!Fields::IsUserName(request.username)) throw Problem{400, "invalid_username"};
    if (!Fields::IsPassword(request.password)) throw Problem{400, "invalid_password"};
    if (!Fields::IsLanguage(request.language)) throw Problem{400, "invalid_language"};
    // Has to come before the look-ups below, so that names and addresses of accounts that were
    // never confirmed are free again.
    call.store.RemoveUnconfirmedBefore(call.now().addSeconds(-kConfirmationSeconds));
    const auto refuseTaken = [&] {
        if (call.store.FindAccountNamed(request.username)) throw Problem{409, "username_taken"};
        if (call.store.FindAccountWithEmail(email)) throw Problem{409, "email_taken"};
    };
    call.Count("name", call.settings().loginsAMinute,
               kMinute);  // else one could find out which addresses are known
    refuseTaken();
    // Counted only once name and address are known to be free. Somebody who tries several taken
    // names uses up the count by the minute, not the smaller stock of registrations by the hour.
    call.Count("registration", call.settings().registrationsAnHour, kHour);
    // When the service sends no mail, nobody could open a link, so the account is confirmed from
    // the start. The name is stored in composed form, the one in which Fields::IsUserName matches
    // it: "e" and a combining accent become a single "é".
    const StoredAccount account{
        .id = QUuid::createUuid(),
        .email = email,
        .password = HashPassword(request.password),
        .isConfirmed = !call.service.letters.AreSent(),
        .profile = {.username = request.username.normalized(QString::NormalizationForm_C),
                    .language = request.language,
                    .createdAtUtc = call.now()}};
    if (!call.store.AddAccount(account)) {  // the name was taken at the same moment
        refuseTaken();
        // Reached when the store refused the account, yet neither its name nor its address is
        // found any more.
        throw Problem{409, "concurrency_conflict"};
    }
    call.caller.name = account.profile.username;
    if (!account.isConfirmed) SendConfirmation(call, account);
    return JsonReply(RegisterResponse{account.isConfirmed}, 201);
}

// The account for which anybody may ask for a mail, by its address.
std::optional<StoredAccount> FindReceiver(Call& call, const QString& address) {
    const QString email = Fields::BareEmail(address);
    if (email.isEmpty()) throw Problem{400, "invalid_email"};
    // ResendConfirmation and ForgotPassword share this count. It comes before the look-up, so
    // asking for unknown addresses uses it up as well.
    call.Count("mail", call.settings().loginsAMinute, kMinute);
    return call.store.FindAccountWithEmail(email);
}

// Whether a code that lasts for so many seconds was just sent. One that lasts longer is from before the clock
// was set back.
bool IsOnItsWay(Call& call, const char* code, int seconds, const StoredAccount& receiver) {
    // The age of a code follows from its end. A recovery code lasts 900 seconds: sent at second
    // 1000, it ends at 1900. At 1040 the first window is 1890 to 1940 and holds that end, so the
    // code is on its way. At 1100 that window is 1950 to 2000 and misses it, but the longer one,
    // 1700 to 2000, still finds it if tries are left.
    const Date latest = call.now().addSeconds(seconds);
    const auto isYounger = [&](int age, int mostTries) {
        return call.store.HasCode(receiver.id, code, latest.addSeconds(-age), latest, mostTries);
    };
    // In the first 50 seconds the tries don't matter. After that, somebody who has used up all
    // five can have a new code at once, while one with tries left keeps his for five minutes.
    return isYounger(kSecondsBetweenMails, INT_MAX) || isYounger(kCodeStays, kCodeTries);
}

WebReply ResendConfirmation(Call& call) {
    const auto account = FindReceiver(call, call.Read<ResendMailConfirmationRequest>().email);
    if (account && account->isConfirmed) throw Problem{409, "email_already_verified"};
    // An address without an account gets the same 204 as one whose mail has just gone out.
    if (account && !IsOnItsWay(call, kConfirmation, kConfirmationSeconds, *account))
        SendConfirmation(call, *account);
    return {.status = 204};
}

// Opened by a browser, from the link in a mail.
WebReply ConfirmEmail(Call& call) {
    const auto owner = call.store.FindCodeOwner(kConfirmation, Digest(call.argument), call.now());
    if (owner) {
        // Confirming comes first: if the code's removal fails, the link still works. Once the code
        // is gone, opening the link again gives the 404 text.
        call.store.SetConfirmed(*owner);
        call.store.RemoveCode(*owner, kConfirmation);
    }
    WebReply reply{.status = owner ? 200 : 404,
                   .body = owner ? "Your email address is confirmed. You can log in now."
                                 : "This link is too old, or was opened before. Try to log in."};
    reply.headers.set("Content-Type", "text/plain; charset=utf-8");
    return reply;
}

WebReply Logout(Call& call) {
    // The call already holds the digest of the token, so it isn't digested again.
    call.store.RemoveToken(call.token);
    return {.status = 204};
}

WebReply RefreshToken(Call& call) {
    const QString old = Digest(call.Read<RefreshRequest>().token);
    // The route is open to anybody, since the token comes in the body. Whether it is known, still
    // lasts and belongs to an account that isn't banned is therefore checked here.
    const std::optional<TokenHolder> caller = call.store.FindToken(old);
    if (!caller) throw Problem{401, "invalid_token"};
    call.caller.name = caller->name;
    if (caller->until <= call.now()) throw Problem{401, "token_expired"};
    if (caller->isBanned) throw Problem{403, "user_banned"};
    call.Count("refresh", caller->id.toString(), call.settings().loginsAMinute, kMinute);
    // Seven days from now, however much time the old token had left.
    const Date until = call.now().addSeconds(kTokenSeconds);
    const QString token = NewToken();
    if (!call.store.RenewToken(caller->id, old, Digest(token), until)) throw Problem{401, "invalid_token"};
    // The old token still serves for a minute: if the reply gets lost, the client asks again.
    call.store.EndTokenAt(old, call.now().addSeconds(kMinute));
    return JsonReply(RefreshAccessResponse{token, until});
}

// Says the same whether or not there is such an account.
WebReply ForgotPassword(Call& call) {
    const auto account = FindReceiver(call, call.Read<ForgotPasswordRequest>().email);
    if (account && !IsOnItsWay(call, kRecovery, kCodeSeconds, *account)) {
        const QString code = NewCode();
        call.store.SetCode(account->id, kRecovery, Digest(code), call.now().addSeconds(kCodeSeconds));
        call.service.letters.SendCode(account->email, account->profile.username, code);
    }
    // Tells whether the service sends mail at all, not whether this request caused any.
    return JsonReply(ForgotPasswordResponse{call.service.letters.AreSent()});
}

WebReply SetNewPassword(Call& call) {
    const auto request = call.Read<SetPasswordRequest>();
    // Checked before anything is counted, so a new password that breaks the rules costs no try at
    // the code.
    if (!Fields::IsPassword(request.newPassword)) throw Problem{400, "invalid_password"};
    const QString email = Fields::BareEmail(request.email);
    call.CountGuess("code", Store::KeyOf(email));
    const std::optional<StoredAccount> account = call.store.FindAccountWithEmail(email);
    // An unknown address, a wrong code, one that has ended and one without tries left all lead to
    // the same answer. White space copied along with the code is cut off.
    const bool isRight =
        account &&
        call.store.TryCode(account->id, kRecovery, Digest(request.pinCode.trimmed()), call.now(), kCodeTries);
    if (!isRight) throw Problem{400, "invalid_verification_code"};
    call.caller.name = account->profile.username;
    call.store.SetPassword(account->id, HashPassword(request.newPassword));
    call.store.SetConfirmed(account->id);  // the code came to that address
    // Removed after the password is stored: if storing fails, the same code can be sent again.
    call.store.RemoveCode(account->id, kRecovery);
    call.service.letters.RemoveCode(account->profile.username);
    return {.status = 204};
}

// Logout alone leaves the rights out and so gets SignedIn. The others serve callers without a
// valid login, which is why several of them set the caller's name themselves once they know it.
constexpr Route kAccountRoutes[] = {
    {"POST", Routes::Auth::Login, Login, Route::Anybody},
    {"POST", Routes::Auth::Register, Register, Route::Anybody},
    {"POST", Routes::Auth::ResendMailConfirmation, ResendConfirmation, Route::Anybody},
    {"GET", "/auth/confirm-email/{token}", ConfirmEmail, Route::Anybody},
    {"POST", Routes::Auth::Logout, Logout},
    {"POST", Routes::Auth::RefreshAccessToken, RefreshToken, Route::Anybody},
    {"POST", Routes::Auth::ForgotPassword, ForgotPassword, Route::Anybody},
    {"POST", Routes::Auth::SetPassword, SetNewPassword, Route::Anybody},
};

}  // namespace

std::span<const Route> AccountRoutes() {
    return kAccountRoutes;
}
