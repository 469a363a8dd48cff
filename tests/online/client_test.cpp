// Accounts, as the client asks for them and takes the answers.
#include "i18n/translate.h"
#include "online.h"
#include "online/client/account_password.h"
#include "online/client/server_error_handler.h"
#include "online/client/server_utils.h"
#include "online/records/routes.h"

using namespace ServerDTOs;

namespace {

// The client's own services run here without a service behind them. What they send lands in sent,
// and the test plays the other side with Reply, Refuse or Lose. Reading said() also empties it, so
// a test calls it to drop older messages.
class Client : public OnlineTest {
  protected:
    Client() {
        errors.Expect("[");  // refusals are lines of the log
    }
    ServerAuthService& auth = Server::AuthService();
    ServerUsersService& users = Server::UsersService();
};

}  // namespace

TEST_F(Client, ARefusalIsToldByTheFirstRuleThatApplies) {
    // The status is looked at before the body for 503 and 429: the first is told as a 500 in spite
    // of its title, the second needs no readable body. After that a title wins, unless it is
    // blank. Without one, 401 and 403 have texts of their own, and the rest get the general text
    // with their number.
    const struct {
        int status;
        const char* body;
        const char* text;
    } kCases[] = {
        {503, R"({"title":"server.problems.too_many_requests"})", "error-server 500"},
        {429, "anything", "error-server 429"},
        {401, R"({"title":"server.problems.invalid_token"})", "server.problems.invalid_token"},
        {401, "", "error-server 401"},
        {403, R"({"title":" "})", "error-server 403"},
        {404, "no page", "[404] - An unexpected error"},
        {400, "[1]", "[400] - An unexpected error"},
        {409, R"({"title":"<b>new</b>"})", "new"},
    };
    for (const auto& one : kCases) {
        const WebReply reply{one.status, ReasonOf(one.status), {}, one.body};
        ServerErrorHandler::HandleErrorResponse(&reply, "GET", "/v1/x?password=secret");
        const QString text = said();
        EXPECT_TRUE(text.contains(Translate(one.text))) << one.status << ' ' << text.toStdString();
        EXPECT_FALSE(text.contains("<b>")) << "a foreign text is no markup";
    }
}

TEST_F(Client, InputIsCheckedBeforeItIsSent) {
    using namespace ServerUtils;
    // Three characters that are seen as one letter. Names are measured in such letters: 16 of them
    // make 48 characters and pass, while 17 plain ones are too long and a single one is too short.
    const QString accent = QString("a") + QChar(0x0323) + QChar(0x0301);  // no single letter for it
    // Both ends of the range, 8 and 32, are still allowed. One less, one more or a space inside is
    // refused.
    EXPECT_TRUE(IsValidPassword("12345678") && IsValidPassword(QString(32, 'x')));
    EXPECT_FALSE(IsValidPassword("1234567") || IsValidPassword(QString(33, 'x')) ||
                 IsValidPassword("1234 5678"));
    EXPECT_TRUE(IsValidUsername("Äå") && IsValidUsername(accent.repeated(16)) && IsValidUsername("a_1-\n"));
    EXPECT_FALSE(IsValidUsername("a") || IsValidUsername("a.b") || IsValidUsername(QString(17, 'x')) ||
                 IsValidUsername(accent) || IsValidUsername({}));
    EXPECT_TRUE(IsValidSessionName(QString(100, 'x')) && IsValidSessionDescription(""));
    EXPECT_FALSE(IsValidSessionName("x") || IsValidSessionName("a\nb") ||
                 IsValidSessionName(QString(101, 'x')));
    // A null description is refused although an empty one passes, so the two must not be treated
    // alike.
    EXPECT_FALSE(IsValidSessionDescription({}) || IsValidSessionDescription(QString(51, 'x')));
    EXPECT_TRUE(IsValidEmail("ada@example.org") && IsValidEmail("Ada L <ada@example.org>"));
    // In the last one the line break would begin a new header line in a mail.
    for (const char* wrong : {"", "ada", "@example.org", "ada@", "a b@example.org", "ada@x..org",
                              "ada@VARDENHOLD.example", "ada@example.org\r\nBcc: all"}) {
        EXPECT_FALSE(IsValidEmail(wrong)) << wrong;
    }
    // The three bytes that begin a JPEG and 131069 more make 131072, which is 128 * 1024 and the
    // largest size that passes. One byte more is refused, and so are two of the three first bytes
    // alone.
    const QByteArray jpeg = QByteArray("\xff\xd8\xff") + QByteArray(131069, 'x');
    EXPECT_TRUE(IsValidAvatar(jpeg));
    EXPECT_FALSE(IsValidAvatar(jpeg + 'x') || IsValidAvatar("\xff\xd8") || IsValidAvatar({}));
    EXPECT_TRUE(VerifySha256Base64("abc", Sha256Base64("abc")));
    // A hash that lacks its last character and a text that is no Base64 both count as a mismatch.
    EXPECT_FALSE(VerifySha256Base64("abc", Sha256Base64("abc").chopped(1)) || VerifySha256Base64("abc", "$"));
}

TEST_F(Client, ALoginKeepsTheServicesNameAndItsTokenLivesOnThisClock) {
    // Taken before the login, so that the end of the token can be enclosed between two readings of
    // this clock.
    const Date before = UtcNow();
    const auto isIn = Ask(auth.Login("mika", "password"));
    EXPECT_EQ(sent.back().body, R"({"username":"mika","password":"password"})");
    EXPECT_EQ(sent.back().headers.value("game-version"), Device::ProgramVersion().toUtf8());
    WebHeaders headers;
    // The service's clock says 12:00 and its token ends at 12:15, years before this device's time.
    // Taken literally it would have expired long ago, so the client must reckon with the 15
    // minutes between the two and add them to its own time.
    headers.set("Date", "Sun, 01 Mar 2020 12:00:00 GMT");
    Reply(200, R"({"userId":"67c8770b-44f1-410a-ab9a-f9b5446f13ee","username":"Mika","accessToken":"t1",
                   "expiresAtUtc":"2020-03-01T12:15:00Z"})",
          headers);
    EXPECT_EQ(*isIn, true);
    EXPECT_EQ(PlayerSettings::Instance().Username, "Mika");
    EXPECT_EQ(AccountPassword::Get(), "password");
    const Date end = Server::Instance->token()->ExpirationUtc;
    EXPECT_TRUE(before.addSeconds(15 * 60) <= end && end <= UtcNow().addSeconds(15 * 60)) << end.ticks();

    // A token is still held, so it travels with the second login too.
    const auto again = Ask(auth.Login("Mika", "password"));
    EXPECT_EQ(sent.back().headers.value("Authorization"), "Bearer t1");
    Refuse(403, "email_verification_required");
    EXPECT_EQ(*again, false);
    EXPECT_TRUE(auth.NeedsEmailVerification());
    said();
    // Both fields are blank and thus both at fault. The attempt also clears the mark that the
    // refusal before it has left.
    Ask(auth.Login(" ", " "));
    EXPECT_EQ(said().count('\n'), 0) << "only the first fault is told";
    EXPECT_FALSE(auth.NeedsEmailVerification());
    // The comparison below is true for the empty reply, whose first character is the closing zero.
    // So a bare 201 means that a mail is awaited, and isConfirmed means that it isn't.
    for (const char* reply : {"", R"({"isConfirmed":true})"}) {
        Ask(auth.Register("Mika", "password", "mika@example.org", GameLanguages::EN));
        Reply(201, reply);
        EXPECT_EQ(auth.NeedsEmailVerification(), *reply == 0) << "a service without mail has sent none";
    }
}

TEST_F(Client, ATokenIsRenewedInItsLastMinuteOnceAtATime) {
    LogIn();
    // After 20 seconds 70 are left, more than the last minute, so nothing is sent yet.
    Server::Instance->ApplyToken({.Value = "old", .ExpirationUtc = In(90)});
    Host::RunFor(20);
    EXPECT_TRUE(sent.empty());
    // Already within the last minute. The client goes on looking during these 25 seconds but must
    // not ask again while an answer is due.
    Server::Instance->ApplyToken({.Value = "old", .ExpirationUtc = In(55)});
    Host::RunFor(25);
    ASSERT_EQ(sent.size(), 1u) << "the first answer is still awaited";
    Lose();
    EXPECT_EQ(said(), "") << "there is another try";
    // Of the 55 seconds 19 are left by now, so the second try still comes in time.
    Host::RunFor(11);
    ASSERT_EQ(sent.size(), 2u);
    Reply(200, ToJson(RefreshAccessResponse{"new", In(3600)}));
    EXPECT_EQ(Server::Instance->token()->Value, "new");

    // Nothing can be renewed with a token that is over: the player is logged out and told, and no
    // third request goes out.
    Server::Instance->ApplyToken({.Value = "old", .ExpirationUtc = In(0)});
    Host::RunFor(1);
    EXPECT_FALSE(Server::IsUserAuthenticated());
    EXPECT_TRUE(said().contains("expired"));
    EXPECT_EQ(sent.size(), 2u) << "an expired one isn't renewed";
}

TEST_F(Client, WithoutAnAnswerTheCallEndsAndThePlayerKnows) {
    LogIn();
    // The space has to be encoded, or the path would break in two.
    const auto profile = Ask(users.GetProfile("a b"));
    EXPECT_EQ(sent.back().path, "/v1/users/profile/a%20b");
    Lose();
    EXPECT_FALSE(*profile);
    EXPECT_TRUE(said().contains(Translate("error-cannot reach server")));

    Errands screen;
    bool isThere = false;
    bool isBusy = false;
    // Busy lives inside the task, so cancelling must destroy the waiting task for isBusy to fall
    // back. The flags stand outside because they are read after that.
    screen.Run([&]() -> Later<void> {
        const Busy busy(isBusy);
        Later<QByteArray> avatar = users.GetAvatar("Mika");
        co_await avatar;
        isThere = true;
    });
    EXPECT_TRUE(isBusy);
    screen.Cancel();
    EXPECT_FALSE(isBusy);
    EXPECT_EQ(abandoned, 1);
    // The answer comes after the cancelling and must not wake the task, which would set isThere.
    Reply(204);
    EXPECT_FALSE(isThere);
}

TEST_F(Client, ThePasswordIsChangedOnlyToAnotherOne) {
    LogIn();
    AccountPassword::Set("password");
    // Gives the text between the first two quotation marks of the message, which is the translated
    // reason.
    const auto refusal = [&](const char* current, const char* fresh, const char* again) {
        Ask(users.ChangePassword(current, fresh, again));
        return said().section('"', 1, 1);
    };
    // These calls have more than one fault each, so they fix the order of the checks: a missing
    // current password, then a new one that equals the kept one, then the repetition, and the
    // format last. The fourth call has the bad format alone.
    EXPECT_EQ(refusal("", "password", "x"), Translate("error-current password required"));
    EXPECT_EQ(refusal("wrong", "password", "x"), Translate("error-new password same as current"));
    EXPECT_EQ(refusal("password", "short", "shorter"), Translate("error-passwords do not match"));
    EXPECT_EQ(refusal("password", "short", "short"), Translate("error-invalid password format"));
    EXPECT_TRUE(sent.empty());
    const auto isChanged = Ask(users.ChangePassword("password", "password2", "password2"));
    Reply(200);
    EXPECT_EQ(*isChanged, true);
    EXPECT_EQ(AccountPassword::Get(), "password2");
    // The new password is kept elsewhere and must not show up in the settings file.
    EXPECT_FALSE(Files::Read(PlayerSettings::filePath()).contains("password2"));
}

TEST_F(Client, AnAvatarMayBeMissingButNotDamaged) {
    LogIn();
    const auto none = Ask(users.GetAvatarPicture("Mika"));
    // No content means that the player has no picture. The call succeeds with a null one and says
    // nothing.
    Reply(204);
    EXPECT_TRUE((*none)->isNull());
    EXPECT_EQ(said(), "");
    Ask(users.GetAvatarPicture("Mika"));
    // Begins like a JPEG but holds no picture, so it fails only when it is decoded.
    Reply(200, "\xff\xd8\xff");
    EXPECT_TRUE(said().contains("damaged"));
}
