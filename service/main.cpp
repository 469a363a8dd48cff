// ./serve: the online service, one program on one port.
#include "base/log.h"
#include "host/termination.h"
#include "service/bans.h"
#include "service/front/web_front.h"
#include "service/games/game_process.h"
#include "service/options.h"
#include "service/realtime/web_sockets.h"
#include "service/service.h"

#include <QCoreApplication>
#include <QDateTime>
#include <QFile>
#include <QThread>
#include <QTimer>

#include <sys/resource.h>
#include <sys/stat.h>

namespace {

// Each connection is a file, and the system's first offer is often a thousand.
void AllowManyFiles() {
    // The soft limit can be raised up to the hard one without special rights. A hard limit of 4096
    // gives 4096, one of 500,000 gives 20,000. When a call fails, the service goes on with the
    // limit it has.
    rlimit files;
    if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 20'000);
    setrlimit(RLIMIT_NOFILE, &files);
}

// Receives the log's lines and writes them to standard error with the time. kLevels is indexed by
// the level's number, so its order must follow Log::Level.
void WriteLine(Log::Level level, const QString& text) {
    static constexpr const char* kLevels[] = {"debug", "info", "warning", "error"};
    if (level < Log::Level::Info) return;
    constexpr qsizetype kHalf = 200;  // long lines are cut: strangers can write into them
    // A line of 400 characters stays whole; one of 1000 keeps its first and last 200, with dots
    // between.
    const QString line = text.size() > 2 * kHalf ? text.left(kHalf) + "..." + text.right(kHalf) : text;
    const QString time = QDateTime::currentDateTime().toString("yyyy-MM-dd hh:mm:ss");
    std::fprintf(stderr, "%s %s: %s\n", qPrintable(time), kLevels[int(level)], qUtf8Printable(line));
}

// Hands back the exit code it was given, so that callers can print and return in one statement.
int Say(const std::string& text, int result) {
    std::printf("%s\n", text.c_str());
    return result;
}

int SetBanned(Service& service, const QString& name, bool isBanned) {
    const std::optional<StoredAccount> account = service.store().FindAccountNamed(name);
    if (!account) return Say("There is no account " + name.toStdString() + '.', 1);
    // A ban needs the whole service, lifting it only the mark in the store.
    isBanned ? Ban(service, *account) : service.store().SetBanned(account->id, false);
    const std::string who = account->profile.username.toStdString();
    return Say(who + (isBanned ? " is banned." : " is welcome again."), 0);
}

// Banning and copying need the database of a service. In another folder they would find nobody.
bool IsDatabaseThere(const Options& options) {
    // For PostgreSQL the address is enough here; whether it answers shows when the store is
    // opened.
    return !options.settings.database.isEmpty() || QFile::exists(Store::FileIn(options.settings.folder));
}

int Copy(Store& store, const Options& options) {
    const std::string folder = options.settings.folder.toStdString();
    const int accounts = store.CountAccounts();
    // An empty file most likely means the wrong folder. An empty PostgreSQL database is copied all
    // the same, since the folder has no part in it.
    if (accounts == 0 && options.settings.database.isEmpty()) {
        return Say("There is no account in " + folder + ". If you serve with --data, give it here too.", 1);
    }
    store.Copy(options.backup);
    return Say("The copy of " + folder + " is whole. Accounts: " + std::to_string(accounts) + '.', 0);
}

int Serve(const Options& options, Service& service,
          const std::function<std::shared_ptr<Service>()>& makeService) {
    // Each call makes a Service with a GameProcess of its own, and the returned function keeps
    // both alive.
    const auto makeAnswer = [&] {
        return [service = makeService()](const WebRequest& request, const QString& from) {
            return service->Answer(request, from);
        };
    };
    // Twice the processor's threads, within bounds: 1 gives 4, 8 give 16, 20 give 32.
    WebFront front({}, std::clamp(2 * QThread::idealThreadCount(), 4, 32), makeAnswer, Service::ReadsGame);
    WebSockets webSockets(options.settings);
    // Holds a reference to webSockets, which lives until the event loop has returned.
    front.onUpgrade = [&](QTcpSocket* socket, const Admission& who) { webSockets.Take(socket, who); };
    const QHostAddress listeners = options.certificate ? QHostAddress::Any : QHostAddress::LocalHost;
    if (!front.Listen(listeners, options.port, options.certificate)) {
        std::printf("Port %d can't be used: another program has it, or it isn't allowed.\n", options.port);
        return 1;
    }
    // Fails if there is no database. Opened only now that the port is free: before, another service might
    // still have been using the database.
    service.store();
    // The front is asked for its port, since --port 0 leaves the choice to the system.
    std::printf("The online service of Vardenhold listens on port %d. Its data lies in %s\n", front.port(),
                qPrintable(options.settings.folder));
    // Into a pipe or file the line would otherwise stay in the buffer while the service runs.
    std::fflush(stdout);
    constexpr int kPatience = 10'000;  // milliseconds, for clients that read their last reply slowly
    // Must live as long as the event loop. Whichever comes first ends the program: the front has
    // finished, or the ten seconds are over.
    const Termination termination([&] {
        Log::Info("The service ends.");
        front.Finish(QCoreApplication::quit);
        QTimer::singleShot(kPatience, QCoreApplication::quit);
    });
    return QCoreApplication::exec();
}

}  // namespace

int main(int argc, char** argv) {
    umask(077);  // names, addresses and codes are nobody else's business
    // GLib's event loop searches all connections for each that has something to send.
    qputenv("QT_NO_GLIB", "1");
    // Qt chooses its event loop in this constructor, so the variable has to be set before.
    QCoreApplication app(argc, argv);
    QCoreApplication::setApplicationName("vardenhold-service");
    Log::SetThreshold(Log::Level(int(Log::Level::Error) + 1));  // the log's own lines tell no time
    const Log::Listener log(WriteLine);
    // Comes before ReadOptions, which doesn't know this argument and would refuse it.
    if (app.arguments().value(1) == GameProcess::kOption) return GameProcess::Serve();

    AllowManyFiles();
    try {
        const Options options = ReadOptions(app.arguments());
        const auto makeService = [&] {
            // The path of this very program: the child that reads games is the same executable,
            // started with kOption. The function below shares ownership of the GameProcess, so it
            // lives as long as its Service.
            const auto games = std::make_shared<GameProcess>(QCoreApplication::applicationFilePath());
            return std::make_shared<Service>(
                options.settings,
                [games](const QByteArray& game, const auto& people) { return games->Read(game, people); });
        };
        const bool isServing = options.ban.isEmpty() && options.unban.isEmpty() && options.backup.isEmpty();
        if (!isServing && !IsDatabaseThere(options)) {
            return Say("There is no database in " + options.settings.folder.toStdString() +
                           ". If you serve with --data, give it here too.",
                       1);
        }
        if (!isServing) {
            // Lives only in this block, so it is closed before the Service is made. A copy is made
            // whatever the version of the database; banning goes on only if it is up to date.
            Store store(options.settings, Store::AsItIs);
            if (!options.backup.isEmpty()) return Copy(store, options);
            if (!store.IsUpToDate())
                return Say("The service that runs is of another version. End it and start it anew first.", 1);
        }
        const auto service = makeService();
        // When several jobs are given, only the first is done, in the order backup, ban, unban.
        if (!options.ban.isEmpty()) return SetBanned(*service, options.ban, true);
        if (!options.unban.isEmpty()) return SetBanned(*service, options.unban, false);
        return Serve(options, *service, makeService);
    } catch (const OptionError& error) {
        // Exit code 2 stands for a wrong command line, 1 for all other failures reported here.
        return Say(std::string(error.what()) + " --help tells what can be chosen.", 2);
    } catch (const StoreError& error) {
        return Say(error.what(), 1);
    }
}
