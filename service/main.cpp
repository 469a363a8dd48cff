// ./serve: the online service, one program on one port.
#include "base/log.h"
#include "service/front/web_front.h"
#include "service/games/game_process.h"
#include "service/realtime/web_sockets.h"
#include "service/service.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QFile>
#include <QSslCertificate>
#include <QSslKey>
#include <QStandardPaths>
#include <QThread>

#include <sys/resource.h>
#include <sys/stat.h>

namespace {

constexpr char kPort[] = "8484";  // where the game looks for it (content/online.json)

std::optional<QSslConfiguration> ReadCertificate(const QString& certificate, const QString& key) {
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setLocalCertificateChain(QSslCertificate::fromPath(certificate));
    QFile file(key);
    if (!file.open(QIODevice::ReadOnly)) return {};
    const QByteArray pem = file.readAll();
    for (const QSsl::KeyAlgorithm kind : {QSsl::Rsa, QSsl::Ec}) {
        tls.setPrivateKey(QSslKey(pem, kind));
        if (!tls.privateKey().isNull() && !tls.localCertificate().isNull()) return tls;
    }
    return {};
}

// Each connection is a file, and the system's first offer is often a thousand.
void AllowManyFiles() {
    rlimit files;
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 20'000);
    setrlimit(RLIMIT_NOFILE, &files);
}

int SetBanned(Store& store, const QString& name, bool isBanned) {
    const std::optional<StoredAccount> account = store.FindAccountNamed(name);
    if (!account) {
        std::printf("There is no account %s.\n", qPrintable(name));
        return 1;
    }
    store.SetBanned(account->id, isBanned);
    std::printf("%s is %s.\n", qPrintable(account->profile.username), isBanned ? "banned" : "welcome again");
    return 0;
}

}  // namespace

int main(int argc, char** argv) {
    umask(077);  // names, addresses and codes are nobody else's business
    QCoreApplication app(argc, argv);
    QCoreApplication::setApplicationName("vardenhold-service");
    if (app.arguments().value(1) == GameProcess::kOption) return GameProcess::Serve();

    AllowManyFiles();

    const QCommandLineOption port("port", "Port to listen on.", "number", kPort);
    const QCommandLineOption data("data", "Folder of its data.", "folder",
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    const QCommandLineOption database("database", "Instead of a file in that folder.",
                                      "postgresql://user:password@host/name");
    const QCommandLineOption certificate("certificate", "Speaks to other machines, by TLS.", "file.pem");
    const QCommandLineOption key("key", "The certificate's private key.", "file.pem");
    const QCommandLineOption address("address", "What players' browsers open, for links in mails.",
                                     "https://...");
    const QCommandLineOption mail(
        "mail",
        "Command that reads a mail and sends it. Without it accounts need no confirmed address, and "
        "codes for new passwords lie in the data folder.",
        "\"sendmail -t\"");
    const QCommandLineOption sender("sender", "Whom mails come from.", "address", ServiceSettings().sender);
    const QCommandLineOption logins("logins", "That an address may try in a minute.", "number", "10");
    const QCommandLineOption registrations("registrations", "From an address in an hour.", "number", "5");
    const QCommandLineOption ban("ban", "Bans an account and ends.", "name");
    const QCommandLineOption unban("unban", "Lets it in again and ends.", "name");
    QCommandLineParser options;
    options.setApplicationDescription("The online service of Vardenhold: accounts and games by turns.");
    options.addHelpOption();
    options.addOptions(
        {port, data, database, certificate, key, address, mail, sender, logins, registrations, ban, unban});
    options.process(app);

    ServiceSettings settings{.folder = options.value(data),
                             .database = options.value(database),
                             .address = options.value(address),
                             .mailCommand = options.value(mail),
                             .sender = options.value(sender),
                             .loginsAMinute = options.value(logins).toInt(),
                             .registrationsAnHour = options.value(registrations).toInt()};
    const bool isPublic = options.isSet(certificate);
    if (settings.address.isEmpty()) {
        settings.address = (isPublic ? "https://localhost:" : "http://127.0.0.1:") + options.value(port);
    }
    try {
        Store store(settings);  // tells now when there is no database
        if (options.isSet(ban)) return SetBanned(store, options.value(ban), true);
        if (options.isSet(unban)) return SetBanned(store, options.value(unban), false);
    } catch (const StoreError& error) {
        std::printf("%s\n", error.what());
        return 1;
    }

    const QString program = QCoreApplication::applicationFilePath();
    WebFront front({}, std::clamp(QThread::idealThreadCount() + 2, 4, 32), [&] {
        const auto games = std::make_shared<GameProcess>(program);
        const auto service = std::make_shared<Service>(
            settings,
            [games](const QByteArray& game, const auto& people) { return games->Read(game, people); });
        return [service](const WebRequest& request, const QString& from) {
            return service->Answer(request, from);
        };
    });
    WebSockets webSockets(settings);
    front.onUpgrade = [&](QTcpSocket* socket, const WebReply& who) { webSockets.Take(socket, who); };
    std::optional<QSslConfiguration> tls;
    if (isPublic && !(tls = ReadCertificate(options.value(certificate), options.value(key)))) {
        std::puts("The certificate or its key can't be read.");
        return 1;
    }
    if (!front.Listen(isPublic ? QHostAddress::Any : QHostAddress::LocalHost,
                      quint16(options.value(port).toInt()), tls)) {
        std::printf("Port %s is taken.\n", qPrintable(options.value(port)));
        return 1;
    }
    std::printf("The online service of Vardenhold listens on port %d. Its data lies in %s\n", front.port(),
                qPrintable(settings.folder));
    std::fflush(stdout);
    return app.exec();
}
