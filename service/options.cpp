/*
 * Turns the command line into Options, or throws an OptionError whose text is meant for the user.
 * ReadOptions parses first, then answers --help, then lets Check test how the options fit
 * together, and only then reads numbers and the certificate. Whatever is wrong thus shows before a
 * database is opened or a port is taken. Defaults stand in ListOptions as texts and take the same
 * way as given values.
 */
#include "service/options.h"

#include <QCommandLineParser>
#include <QFile>
#include <QSslCertificate>
#include <QSslKey>
#include <QSslSocket>
#include <QStandardPaths>
#include <QUrl>

#include <sys/socket.h>
#include <unistd.h>

namespace {

constexpr char kAbout[] =
    "The online service of Vardenhold: accounts, games by turns, real-time rooms and chat.\n"
    "Without a certificate it serves this machine alone. service/README.md tells how to serve\n"
    "friends at home or on the internet, and how to keep copies.";

QList<QCommandLineOption> ListOptions() {
    // This path contains the application's name, which must be set before the options are listed.
    const QString data = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    return {
        {{"h", "help"}, "Tells what can be chosen."},
        {"port", "Port to listen on: 8484, where the game looks for it.", "number", "8484"},
        {"data", "Folder of its data, if not the usual one.", "folder", data},
        {"database",
         "PostgreSQL instead of a file in that folder. The password comes from the variable PGPASSWORD or "
         "the "
         "file ~/.pgpass.",
         "postgresql://user@host/name"},
        {"certificate", "Serves other machines too, by TLS.", "file.pem"},
        {"key", "The certificate's private key.", "file.pem"},
        {"address", "Where players find it, for links in mails.", "https://..."},
        {"mail",
         "Command that reads a mail and sends it. Without it accounts need no confirmed address, and codes "
         "for new passwords lie in the data folder.",
         "\"sendmail -t\""},
        {"sender", "Whom mails come from.", "address", ServiceSettings().sender},
        {"logins", "Passwords for one account that an address may try in a minute: 10.", "number", "10"},
        {"registrations", "New accounts from an address in an hour: 5.", "number", "5"},
        {"ban",
         "Bans an account, with the options of the running service: within ten seconds he is out, and the "
         "computer plays his nations.",
         "name"},
        {"unban", "Lets it in again.", "name"},
        {"backup", "Writes a whole copy of the database, while the service runs.", "file"},
    };
}

// Both bounds are allowed. For a port up to 65,535, "70000" is refused as well as "abc" or an
// empty text.
int ReadNumber(const QCommandLineParser& options, const char* option, int least, int most) {
    bool isNumber = false;
    const QString text = options.value(option);
    const int number = text.toInt(&isNumber);
    if (isNumber && number >= least && number <= most) return number;
    throw OptionError(
        QString("--%1 takes a number from %2 to %3, not \"%4\".").arg(option).arg(least).arg(most).arg(text));
}

QByteArray ReadFile(const QString& path) {
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly)) throw OptionError(path + " can't be read.");
    return file.readAll();
}

// The key is that of the certificate. With another one the service would run, and nobody could speak to it.
bool BelongTogether(const QSslConfiguration& tls) {
    int ends[2];
    // Without a pair of sockets nothing can be tested, and the key gets the benefit of the doubt.
    if (socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) return true;
    QSslSocket trial;
    trial.setSslConfiguration(tls);
    // From here the trial owns this end and closes it; the other one is closed by hand below.
    trial.setSocketDescriptor(ends[0]);
    // Nobody speaks at the other end, so there is no handshake. It is enough that Qt loads
    // certificate and key here and reports an internal error when they don't match.
    trial.startServerEncryption();
    close(ends[1]);
    return trial.error() != QAbstractSocket::SslInternalError;
}

QSslConfiguration ReadCertificate(const QString& certificate, const QString& key) {
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    // The file may hold a whole chain. The service's own certificate must come first in it, as
    // that is the one tested below.
    tls.setLocalCertificateChain(QSslCertificate::fromData(ReadFile(certificate)));
    if (tls.localCertificate().isNull()) throw OptionError(certificate + " holds no certificate.");
    const QDateTime end = tls.localCertificate().expiryDate();
    if (end < QDateTime::currentDateTime())
        throw OptionError(certificate + " was good until " + end.toString("yyyy-MM-dd") + ": get a new one.");
    const QByteArray pem = ReadFile(key);
    // QSslKey has to be told the kind of key, so both are tried. A key of the other kind comes out
    // null and the loop goes on. The first that can be read decides: if it doesn't match, no other
    // is tried.
    for (const QSsl::KeyAlgorithm kind : {QSsl::Rsa, QSsl::Ec}) {
        tls.setPrivateKey(QSslKey(pem, kind));
        if (tls.privateKey().isNull()) continue;
        if (BelongTogether(tls)) return tls;
        throw OptionError(key + " is the key of another certificate than " + certificate + '.');
    }
    throw OptionError(key + " holds no private key.");
}

// Empty means the file in the data folder. Otherwise the path must name a database: "/name" will
// do, "/" alone won't.
void CheckDatabase(const QString& address) {
    const QUrl url(address);
    const bool isDatabase =
        address.isEmpty() || (url.isValid() && url.scheme() == "postgresql" && url.path().size() > 1);
    if (!isDatabase) throw OptionError("--database takes an address like postgresql://user@host/name.");
    if (!url.password().isEmpty()) {
        throw OptionError(
            "Everybody on this machine can read a command line: leave the database's password out of it, and "
            "put it into the variable PGPASSWORD or the file ~/.pgpass.");
    }
}

void Check(const QCommandLineParser& options) {
    const QStringList others = options.positionalArguments();
    if (!others.isEmpty()) throw OptionError(QString("\"%1\" is no option.").arg(others.first()));
    // Lists only options that were given, not those with a default. An empty value, as in --ban
    // "", would otherwise look as if the option were absent, and the service would start instead
    // of banning.
    for (const QString& name : options.optionNames()) {
        if (options.value(name).isEmpty()) throw OptionError("--" + name + " needs a value.");
    }
    const bool isPublic = options.isSet("certificate");
    if (isPublic != options.isSet("key")) {
        throw OptionError("A certificate needs its key: --certificate and --key go together.");
    }
    // Without a certificate only this machine is served, and the link that ReadOptions puts in
    // will do.
    if (isPublic && options.isSet("mail") && !options.isSet("address")) {
        throw OptionError("Mails hold links to the service: say with --address where players find it.");
    }
    CheckDatabase(options.value("database"));
}

}  // namespace

Options ReadOptions(const QStringList& arguments) {
    QCommandLineParser options;
    options.setApplicationDescription(kAbout);
    options.addOptions(ListOptions());
    // Unlike process(), parse() doesn't end the program on an error, so the error can be thrown
    // like the others.
    const bool isKnown = options.parse(arguments);
    // Asked before errors are looked at, so that --help works beside a mistyped option. It also
    // has to come before Check, which would complain that it has no value.
    if (options.isSet("help")) {
        std::fputs(qPrintable(options.helpText().replace(arguments.value(0), "./serve")), stdout);
        std::exit(0);
    }
    if (!isKnown) throw OptionError(options.errorText());
    Check(options);

    // The initializers must keep the order of the fields. ReadNumber has tested the range of the
    // port, so the cast loses nothing.
    Options chosen{.settings = {.folder = options.value("data"),
                                .database = options.value("database"),
                                .address = options.value("address"),
                                .mailCommand = options.value("mail"),
                                .sender = options.value("sender"),
                                .loginsAMinute = ReadNumber(options, "logins", 1, 1'000'000),
                                .registrationsAnHour = ReadNumber(options, "registrations", 0, 1'000'000)},
                   .port = quint16(ReadNumber(options, "port", 0, 65'535)),
                   .ban = options.value("ban"),
                   .unban = options.value("unban"),
                   .backup = options.value("backup")};
    if (options.isSet("certificate"))
        chosen.certificate = ReadCertificate(options.value("certificate"), options.value("key"));
    QString& links = chosen.settings.address;
    if (links.isEmpty()) links = QString("http://127.0.0.1:%1").arg(chosen.port);
    return chosen;
}
