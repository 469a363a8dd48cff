#include "service/options.h"

#include <QCommandLineParser>
#include <QFile>
#include <QSslCertificate>
#include <QSslKey>
#include <QStandardPaths>
#include <QUrl>

namespace {

constexpr char kAbout[] =
    "The online service of Vardenhold: accounts, games by turns, real-time rooms and chat. Without a "
    "certificate it serves this machine alone. service/README.md tells how to serve friends at home or on "
    "the "
    "internet, how to ban somebody and how to keep copies.";

int ReadNumber(const QCommandLineParser& options, const QCommandLineOption& option, int least, int most) {
    bool isNumber = false;
    const QString text = options.value(option);
    const int number = text.toInt(&isNumber);
    if (isNumber && number >= least && number <= most) return number;
    throw OptionError(QString("--%1 takes a number from %2 to %3, not \"%4\".")
                          .arg(option.names().first())
                          .arg(least)
                          .arg(most)
                          .arg(text));
}

QSslConfiguration ReadCertificate(const QString& certificate, const QString& key) {
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setLocalCertificateChain(QSslCertificate::fromPath(certificate));
    if (tls.localCertificate().isNull()) throw OptionError(certificate + " holds no certificate.");
    QFile file(key);
    if (!file.open(QIODevice::ReadOnly)) throw OptionError(key + " can't be read.");
    const QByteArray pem = file.readAll();
    for (const QSsl::KeyAlgorithm kind : {QSsl::Rsa, QSsl::Ec}) {
        tls.setPrivateKey(QSslKey(pem, kind));
        if (!tls.privateKey().isNull()) return tls;
    }
    throw OptionError(key + " holds no private key.");
}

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

}  // namespace

Options ReadOptions(const QStringList& arguments) {
    const QCommandLineOption port("port", "Port to listen on.", "number",
                                  "8484");  // where the game looks for it (content/online.json)
    const QCommandLineOption data("data", "Folder of its data.", "folder",
                                  QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
    const QCommandLineOption database(
        "database",
        "PostgreSQL instead of a file in that folder. The password comes from the variable PGPASSWORD or the "
        "file ~/.pgpass.",
        "postgresql://user@host/name");
    const QCommandLineOption certificate("certificate", "Serves other machines too, by TLS.", "file.pem");
    const QCommandLineOption key("key", "The certificate's private key.", "file.pem");
    const QCommandLineOption address("address", "What players enter, for links in mails: https://host:port.",
                                     "https://...");
    const QCommandLineOption mail(
        "mail",
        "Command that reads a mail and sends it. Without it accounts need no confirmed address, and codes "
        "for new passwords lie in the data folder.",
        "\"sendmail -t\"");
    const QCommandLineOption sender("sender", "Whom mails come from.", "address", ServiceSettings().sender);
    const QCommandLineOption logins(
        "logins", "Passwords for one account that an address may try in a minute.", "number", "10");
    const QCommandLineOption registrations("registrations", "New accounts from an address in an hour.",
                                           "number", "5");
    const QCommandLineOption ban(
        "ban",
        "Bans an account, with the options of the running service: within ten seconds "
        "he is out, and the computer plays his nations.",
        "name");
    const QCommandLineOption unban("unban", "Lets it in again.", "name");
    const QCommandLineOption backup("backup", "Writes a whole copy of the database, while the service runs.",
                                    "file");
    QCommandLineParser options;
    options.setApplicationDescription(kAbout);
    const QCommandLineOption help = options.addHelpOption();
    options.addOptions({port, data, database, certificate, key, address, mail, sender, logins, registrations,
                        ban, unban, backup});
    const bool isKnown = options.parse(arguments);
    if (options.isSet(help)) options.showHelp();
    if (!isKnown) throw OptionError(options.errorText());
    const QStringList others = options.positionalArguments();
    if (!others.isEmpty()) throw OptionError(QString("\"%1\" is no option.").arg(others.first()));
    if (options.isSet(certificate) != options.isSet(key)) {
        throw OptionError("A certificate needs its key: --certificate and --key go together.");
    }
    CheckDatabase(options.value(database));

    Options chosen{.settings = {.folder = options.value(data),
                                .database = options.value(database),
                                .address = options.value(address),
                                .mailCommand = options.value(mail),
                                .sender = options.value(sender),
                                .loginsAMinute = ReadNumber(options, logins, 1, 1'000'000),
                                .registrationsAnHour = ReadNumber(options, registrations, 0, 1'000'000)},
                   .port = quint16(ReadNumber(options, port, 0, 65'535)),
                   .ban = options.value(ban),
                   .unban = options.value(unban),
                   .backup = options.value(backup)};
    const bool isPublic = options.isSet(certificate);
    if (isPublic) chosen.certificate = ReadCertificate(options.value(certificate), options.value(key));
    QString& links = chosen.settings.address;
    if (isPublic && links.isEmpty() && !chosen.settings.mailCommand.isEmpty()) {
        throw OptionError("Mails hold links to the service: say with --address where players find it.");
    }
    if (links.isEmpty()) links = QString("http://127.0.0.1:%1").arg(chosen.port);
    return chosen;
}
