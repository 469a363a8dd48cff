/*
 * Sends requests to the account service and compares each answer as short text, such as "409
 * username_taken". An Office holds the service with its folder, settings and clock, and a Guest
 * made with a name has an account and a token from the outset. Tests move office.now by hand, so
 * expiry and limits are reached without waiting. The service is built again after a change to its
 * settings, which also starts its counts afresh. Codes and links are read back from the files the
 * service writes.
 */
#include "players.h"
#include "service/store/passwords.h"

#include <QBuffer>
#include <QDir>
#include <QImage>

using namespace ServerDTOs;

// Without a mail command the code lies in the service's folder.
static QString FindCode(const Office& office, const QString& name) {
    QFile file(office.folder.filePath("codes/" + name + ".txt"));
    if (!file.open(QIODevice::ReadOnly)) return {};
    EXPECT_EQ(file.permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    return QString::fromUtf8(file.readAll()).section("password is ", 1).left(8);
}

TEST(Accounts, NamesAndAddressesBelongToOne) {
    Office office;
    const Guest mika(office, "Mika"), nobody(office);
    const struct {
        RegisterRequest request;
        std::string reply;
    } cases[] = {
        {{"MIKA", "secret-12", "other@example.org", "EN"}, "409 username_taken"},
        {{"\uff2d\uff29\uff2b\uff21", "secret-12", "other@example.org", "EN"}, "409 username_taken"},  // wide
        {{"Other", "secret-12", "Somebody <MIKA@example.org>", "EN"}, "409 email_taken"},
        {{"Other\n", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},
        {{"O", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},
        {{"Other", "secret", "other@example.org", "EN"}, "400 invalid_password"},
        {{"Other", "secret-12\n", "other@example.org", "EN"}, "400 invalid_password"},
        {{"Other", "secret-12", "other@example.org\nBcc: all@example.org", "EN"}, "400 invalid_email"},
        {{"Other", "secret-12", "other@example.org", "XX"}, "400 invalid_language"},
        {{"Mik\u0430", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},  // a Cyrillic a
        {{"\u039cika", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},  // a Greek M
        {{"\u041c\u0438\u043a\u0430-7", "secret-12", "mika7@example.org", "UA"}, "201"},
        {{"Zoe\u0308", "secret-12", "zoe@example.org", "UA"}, "201"},
        {{"Mika\ufe0f", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},  // nothing is seen
        {{"Mika\u3164", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},
        {{"\U0001d5ac\U0001d5c2ka", "secret-12", "other@example.org", "EN"}, "400 invalid_username"},
        {{"\u0e19\u0e49\u0e33\u0e1d\u0e19", "secret-12", "thai@example.org", "EN"}, "201"},
        {{"ZO\u00cb", "secret-12", "zoe2@example.org", "UA"}, "409 username_taken"},  // composed
    };
    // The request's name is printed on failure, since the rows share this one check.
    for (const auto& [request, reply] : cases) {
        EXPECT_EQ(Say(nobody.Post(Routes::Auth::Register, request)), reply) << request.username.toStdString();
    }
}

TEST(Accounts, TokensEndWhenTheyShould) {
    Office office;
    Guest mika(office, "Mika");
    const auto greet = [&] { return Say(mika.Ask("GET", "/users/profile/mika")); };
    EXPECT_EQ(greet(), "200");
    // A guest without a name has no login at all, which is told apart from a token that has
    // expired or isn't known.
    EXPECT_EQ(Say(Guest(office).Ask("GET", "/users/profile/mika")), "401 signin_required");

    // A renewed token replaces the old one, which still serves a client that has missed the reply.
    const QString old = mika.token;
    RefreshAccessResponse renewed;
    ASSERT_TRUE(FromJson(mika.Post(Routes::Auth::RefreshAccessToken, RefreshRequest{old}).body, renewed));
    EXPECT_EQ(greet(), "200");
    // The old token still worked right after the renewal. 61 seconds later its time is over, and
    // the renewed one has to serve alone.
    office.now = office.now.addSeconds(61);
    EXPECT_EQ(greet(), "401 token_expired");
    mika.token = renewed.accessToken;
    EXPECT_EQ(greet(), "200");

    // A new password ends all logins but the one that asked, which still has to log out.
    const QString other = mika.token;
    mika.Login();
    EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Password, ChangePasswordRequest{"wrong", "secret-34"})),
              "403 invalid_password");
    EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Password, ChangePasswordRequest{"secret-12", "secret-34"})),
              "204");
    // That the logout is accepted shows that this login has outlived the change of password.
    // Afterwards its token is unknown, which reads as invalid and not as expired.
    EXPECT_EQ(Say(mika.Ask("POST", Routes::Auth::Logout)), "204");
    EXPECT_EQ(greet(), "401 invalid_token");
    mika.token = other;
    EXPECT_EQ(greet(), "401 invalid_token");
    EXPECT_EQ(Say(mika.Login()), "401 invalid_credentials");
    mika.password = "secret-34";
    EXPECT_EQ(Say(mika.Login()), "200");
    office.now = office.now.addDays(7);
    EXPECT_EQ(greet(), "401 token_expired");

    // Set straight in the store. The password is right, so the answer must name the ban and not
    // the credentials.
    office.service->store().SetBanned(mika.id, true);
    EXPECT_EQ(Say(mika.Login()), "403 user_banned");
}

TEST(Accounts, NoLoginBeginsWhileThePasswordChanges) {
    Office office;
    Guest mika(office, "Mika");
    // A second connection to the same data, so that the account can change behind the service's
    // back.
    Store other(office.settings);
    ServiceSettings settings = office.settings;
    // Sets the very password that the account already has. The guest's password therefore stays
    // right, and a refusal can only come from the service noticing that the account has changed
    // since it read it.
    settings.now = [&] {  // the account changes whenever the service looks at the clock
        other.SetPassword(mika.id, HashPassword(mika.password));
        return office.now;
    };
    // Only now does the service get the changing clock; the guest above has registered and logged
    // in under the usual one.
    office.service = std::make_unique<Service>(settings);
    EXPECT_EQ(Say(mika.Post(Routes::Auth::RefreshAccessToken, RefreshRequest{mika.token})),
              "401 invalid_token");
    EXPECT_EQ(Say(mika.Login()), "401 invalid_credentials");
}

TEST(Accounts, AClockThatIsSetBackLocksNobodyOut) {
    Office office;
    office.settings.loginsAMinute = 3;
    office.service = std::make_unique<Service>(office.settings);
    Guest mika(office, "Mika");
    const auto askForCode = [&] {
        EXPECT_EQ(Say(mika.Post(Routes::Auth::ForgotPassword, ForgotPasswordRequest{"mika@example.org"})),
                  "200");
        return FindCode(office, "Mika");
    };
    const QString code = askForCode();
    // Runs until the first refusal instead of counting to 3, so it doesn't matter how many logins
    // have been used up before.
    while (mika.Login().isSuccess()) {
    }
    EXPECT_EQ(Say(mika.Login()), "429 too_many_requests");
    // Counts and codes now carry times that lie 300 days ahead. If the service waited for those to
    // pass, Mika would be locked out for as long.
    office.now = office.now.addDays(-300);
    EXPECT_EQ(Say(mika.Login()), "200");
    // A repeated request normally brings the same code while it is valid. One that dates from the
    // future must not be kept, so a new one is due.
    EXPECT_NE(askForCode(), code);
}

TEST(Accounts, NoSecretIsStoredAsItIs) {
    Office office;
    const Guest mika(office, "Mika");
    // The service is closed first, so that its files are complete and no longer in use when they
    // are read.
    office.service.reset();
    // Looks at the files that lie directly in the folder, not at those in its subfolders.
    for (const QFileInfo& file : QDir(office.folder.path()).entryInfoList(QDir::Files)) {
        QFile stored(file.filePath());
        ASSERT_TRUE(stored.open(QIODevice::ReadOnly));
        const QByteArray bytes = stored.readAll();
        EXPECT_FALSE(bytes.contains(mika.token.toLatin1())) << file.fileName().toStdString();
        EXPECT_FALSE(bytes.contains(mika.password.toLatin1())) << file.fileName().toStdString();
    }
}

TEST(Accounts, ACodeGivesANewPassword) {
    Office office;
    Guest mika(office, "Mika");
    const Guest nobody(office);
    const auto set = [&](const QString& code) {
        return Say(nobody.Post(Routes::Auth::SetPassword,
                               SetPasswordRequest{"mika@example.org", code, "secret-34"}));
    };
    const auto ask = [&](const char* email) {
        return Say(nobody.Post(Routes::Auth::ForgotPassword, ForgotPasswordRequest{email}));
    };
    EXPECT_EQ(ask("nobody@example.org"), "200");  // tells nothing
    // Spaces around the address and its capitals make no difference, so this request finds Mika's
    // account.
    EXPECT_EQ(ask(" Mika@example.org "), "200");
    const QString code = FindCode(office, "Mika");
    ASSERT_EQ(code.size(), 8);
    // Picks a code that is sure to differ from the real one, even if that happens to be all zeros.
    const QString wrong = code == "00000000" ? "00000001" : "00000000";
    // Five wrong tries use the code up, so even the right one fails as the sixth.
    for (int i = 0; i < 5; i++) EXPECT_EQ(set(wrong), "400 invalid_verification_code");
    EXPECT_EQ(set(code), "400 invalid_verification_code");  // too many tries

    office.now = office.now.addSeconds(60);
    EXPECT_EQ(ask("mika@example.org"), "200");
    const QString second = FindCode(office, "Mika");
    EXPECT_NE(second, code);
    office.now = office.now.addSeconds(60);
    EXPECT_EQ(ask("mika@example.org"), "200");
    EXPECT_EQ(FindCode(office, "Mika"), second) << "whoever asks for another doesn't spoil it";
    // Together with the 60 seconds before, the second code is now 17 minutes old. Asking again in
    // the meantime has not kept it alive.
    office.now = office.now.addSeconds(16 * 60);
    EXPECT_EQ(set(second), "400 invalid_verification_code");  // too late
    EXPECT_EQ(ask("mika@example.org"), "200");
    // A space copied along with the code does no harm. Success removes the code's file and ends
    // the logins from before, which the next two checks show.
    EXPECT_EQ(set(FindCode(office, "Mika") + ' '), "204");
    EXPECT_EQ(FindCode(office, "Mika"), "");
    EXPECT_EQ(Say(mika.Ask("GET", "/users/profile/Mika")), "401 invalid_token");
    mika.password = "secret-34";
    EXPECT_EQ(Say(mika.Login()), "200");
}

TEST(Accounts, AMailedLinkConfirmsTheAddress) {
    Office office;
    // The address ends in a slash, yet the link is looked for with a single one before v1, so the
    // service must not double it.
    office.settings.address = "https://games.example.org/";  // as browsers show it
    office.SendMails();
    const Guest nobody(office);
    EXPECT_EQ(Say(nobody.Post(Routes::Auth::Register,
                              RegisterRequest{"Mika", "secret-12", "mika@example.org", "EN"})),
              "201");
    const LoginRequest login{"Mika", "secret-12"};
    EXPECT_EQ(Say(nobody.Post(Routes::Auth::Login, login)), "403 email_verification_required");

    const QByteArray mail = office.ReadMails();
    EXPECT_TRUE(mail.contains("\nTo: mika@example.org\n"));
    // The body begins after the first empty line. The line breaks taken along do no harm, since
    // fromBase64 skips characters outside its alphabet.
    const QByteArray text = QByteArray::fromBase64(mail.mid(mail.indexOf("\n\n")));
    // Keeps what follows v1 up to the end of the line, because Ask takes its paths without that
    // prefix.
    const QString link =
        QString::fromUtf8(text).section("https://games.example.org/v1", 1).section('\n', 0, 0);
    office.now = office.now.addSeconds(120);
    EXPECT_EQ(Say(nobody.Post(Routes::Auth::ResendMailConfirmation,
                              ResendMailConfirmationRequest{"mika@example.org"})),
              "204");
    // The request is answered with 204 although no second mail goes out, and the link from the
    // first one stays good.
    EXPECT_EQ(office.ReadMails().count("\nTo: "), 1) << "whoever asks for another doesn't spoil it";
    EXPECT_EQ(Say(nobody.Ask("GET", link + 'x')), "404");
    EXPECT_EQ(Say(nobody.Ask("GET", link)), "200");
    EXPECT_EQ(Say(nobody.Post(Routes::Auth::Login, login)), "200");
    EXPECT_EQ(Say(nobody.Post(Routes::Auth::ResendMailConfirmation,
                              ResendMailConfirmationRequest{"mika@example.org"})),
              "409 email_already_verified");
}

TEST(Accounts, WhoeverGuessesLocksNobodyElseOut) {
    Office office;
    office.settings.loginsAMinute = 3;
    office.service = std::make_unique<Service>(office.settings);
    const Guest nobody(office);
    const auto login = [&](const QString& name) {
        return Say(nobody.Post(Routes::Auth::Login, LoginRequest{name, "guess"}));
    };
    // The three spellings count as one name and use up its 3 logins, so the next try is refused.
    for (const char* name : {"Mika", "mika", "MIKA"}) EXPECT_EQ(login(name), "401 invalid_credentials");
    for (int i = 0; i < 50; i++) EXPECT_EQ(login("Mika"), "429 too_many_requests");
    EXPECT_EQ(login("Anna"), "401 invalid_credentials");  // from the same address
    // The address may make ten times as many tries as a name, here 30: 3 for Mika, 1 for Anna and
    // these 26. The 50 refused ones don't count, or Anna would have been locked out already.
    // Olga's is the 31st.
    for (int i = 0; i < 26; i++) EXPECT_EQ(login(QString("Name%1").arg(i)), "401 invalid_credentials");
    EXPECT_EQ(login("Olga"), "429 too_many_requests");
    office.now = office.now.addSeconds(60);
    EXPECT_EQ(login("Mika"), "401 invalid_credentials");
}

TEST(Accounts, AWideNetworkIsNoTown) {
    Office office;
    const Guest mika(office, "Mika");
    // Lowered after Mika has registered, and the new service counts from nothing, so her own
    // registration takes no place in the sums below.
    office.settings.loginsAMinute = 1;
    office.service = std::make_unique<Service>(office.settings);
    const auto count = [&](const char* home, int homes) {  // that may still ask for a name
        int heard = 0;
        for (int i = 0; i < homes; i++) {
            Guest guest(office);
            guest.home = QString(home).arg(i, 0, 16);
            const RegisterRequest request{"Mika", "secret-12", "other@example.org", "EN"};
            // Mika's name is taken, so a 409 means that the request was examined. One turned away
            // by the limit gets another answer and adds nothing.
            heard += Say(guest.Post(Routes::Auth::Register, request)) == "409 username_taken";
        }
        return heard;
    };
    // Networks that share their first three groups have 8 requests between them, and those that
    // share the first two have 64. The third count is thus 64 - 8 - 2 = 54; the 12 refused here
    // don't count. Another second group starts afresh, and each IPv4 address stands for itself.
    EXPECT_EQ(count("2001:db8:1:%1::/64", 20), 8);
    EXPECT_EQ(count("2001:db8:2:%1::/64", 2), 2) << "neighbours";
    EXPECT_EQ(count("2001:db8:a%1::/64", 80), 64 - 8 - 2);
    EXPECT_EQ(count("2001:db9:1:%1::/64", 2), 2);
    EXPECT_EQ(count("10.0.0.%1", 20), 20);
}

TEST(Accounts, ProfilesAndPictures) {
    Office office;
    const Guest mika(office, "Mika"), anna(office, "Anna");
    const auto draw = [](int side) {
        QBuffer file;
        file.open(QIODevice::WriteOnly);
        QImage image(side, 16, QImage::Format_RGB32);
        image.fill(Qt::darkGreen);
        image.save(&file, "jpeg");
        return file.data();
    };
    const QByteArray picture = draw(64);
    // An account without a picture answers 204, while a name that doesn't exist gives 404 at the
    // end of the test.
    EXPECT_EQ(Say(anna.Ask("GET", "/users/profile/avatar/Mika")), "204");
    EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Avatar, ChangeAvatarRequest{picture})), "204");
    // The picture comes back byte for byte as it was sent, and the name in the path may be in
    // small letters.
    EXPECT_EQ(anna.Ask("GET", "/users/profile/avatar/mika").body, picture);
    // Refused are a picture 4097 wide, though only 16 high, a JPEG cut off after 3 bytes, the mere
    // beginning of a PNG, and nothing at all.
    for (const QByteArray& bad : {draw(4097), picture.left(3), QByteArray("\x89PNG"), QByteArray()}) {
        EXPECT_EQ(Say(mika.Post(Routes::Users::Me::Avatar, ChangeAvatarRequest{bad})), "400 invalid_avatar");
    }
    EXPECT_EQ(Say(mika.Ask("PATCH", Routes::Users::Me::Bio, ToJson(ChangeBioRequest{QString(101, 'x')}))),
              "400 invalid_bio");
    // The length of 6 is given because the text would otherwise end at the zero in its middle. The
    // service drops that character and keeps the rest, hence "Hello" below.
    EXPECT_EQ(Say(mika.Ask("PATCH", Routes::Users::Me::Bio,
                           ToJson(ChangeBioRequest{QString::fromLatin1("Hel\0lo", 6)}))),
              "204");
    EXPECT_EQ(Say(mika.Ask("PATCH", Routes::Users::Me::Language, ToJson(ChangeAccountLanguageRequest{"FI"}))),
              "204");
    EXPECT_EQ(mika.Profile().bio, "Hello") << "PostgreSQL has no letter 0";
    EXPECT_EQ(mika.Profile().language, "FI");
    EXPECT_EQ(Say(anna.Ask("GET", "/users/profile/Nobody")), "404 user_not_found");
}

// The service asks for both before the body comes in, so that strangers can't fill the memory.
TEST(Accounts, ALargeBodyNeedsALoginAndAPlaceToGo) {
    Office office;
    const Guest mika(office, "Mika"), nobody(office);
    // Sends the headers alone, with Expect: 100-continue, as a client does that waits for leave
    // before it sends the body. The text joins the answer with the largest body admitted, which is
    // 0 for a refusal.
    const auto announce = [&](const Guest& guest, const char* route) {
        WebRequest request{.method = "POST", .path = Routes::Api(route)};
        request.headers.set("Authorization", "Bearer " + guest.token.toLatin1());
        request.headers.set("Expect", "100-continue");
        const FrontReply reply = office.service->Answer(request);
        return Say(reply) + ' ' + std::to_string(reply.admission.mostBody);
    };
    EXPECT_EQ(announce(nobody, Routes::Games::Host), "401 invalid_token 0");
    // Even with a valid login, a route that takes no large body turns the announcement down.
    EXPECT_EQ(announce(mika, Routes::Auth::Login), "413 game_data_too_large 0");
    // The limit depends on the route: 262144 bytes are 256 KiB for a picture, and 1073741824 are 1
    // GiB for a hosted game.
    EXPECT_EQ(announce(mika, Routes::Users::Me::Avatar), "100 262144");
    EXPECT_EQ(announce(mika, Routes::Games::Host), "100 1073741824");
}
