// A room of real programs: the service, and a process for each player, on this machine. Somebody enters in
// the middle, the master is killed, a line is cut. All of them must come to the same game.
#include "app/network/network.h"
#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "battle/combat/attack.h"
#include "battle/map_go.h"
#include "battle/moves/reach.h"
#include "battle/moves/walk.h"
#include "battle/selection.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/assets.h"
#include "host/host.h"
#include "host/scenes.h"
#include "online/client/server.h"
#include "online/records/account_records.h"
#include "online/records/routes.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "service/served.h"
#include "ui/battle/briefing.h"
#include "units/unit.h"

#include <QCommandLineParser>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QPointer>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTimer>

#include <csignal>
#include <cstdio>
#include <map>

using namespace ServerDTOs;

namespace {

constexpr char kRoom[] = "Two";

// One player: logs in, sits down, and plays his nation's turns with some moves and attacks.

struct Seat {
    QString name, token, id, nation, scenario;
    int people = 2;
    bool isHost = false;
};

UnitGO* FirstTarget() {
    for (TileGO* hex : Session::now().listOfTargetedUnit) {
        for (UnitGO* target : {hex->groundUnitGO, hex->airUnitGO}) {
            if (target) return target;
        }
    }
    return nullptr;
}

Routine CR_PlayTurn() {
    const Player* player = Session::now().currPlayer;
    std::vector<Handle<UnitGO>> units;
    for (const auto& unit : player->ListOfUnits) {
        if (unit->unitGO && unit->MaxMP > 0 && units.size() < 12) units.push_back(unit->unitGO);
    }
    for (const Handle<UnitGO>& unit : units) {
        if (!unit) continue;
        SelectUnit(*unit, false);
        ShowPotentialPaths(*unit);
        const auto& hexes = unit->listOfpotentialTiles;
        if (UnitGO* target = FirstTarget()) {
            unit->targetedUnitGO = target;
            AttackUnit(*unit, target);
        } else if (!hexes.empty()) {
            MoveUnitToTile(*unit, *hexes[size_t(Random::looks().range(0, int(hexes.size())))]);
        }
        co_await RealSeconds(0.1f);
        while (unit && unit->isMoving) co_await NextFrame();
    }
    UnselectUnit();
    co_await RealSeconds(0.3f);
    if (Session::now().currPlayer == player) TurnManager::instance->NextTurn();
}

class PlayerAtSeat {
  public:
    explicit PlayerAtSeat(const Seat& seat) : seat_(seat) {
        PlayerSettings& settings = PlayerSettings::Instance();
        settings.Username = seat.name;
        settings.UserId = QUuid::fromString(seat.id);
        settings.AutosavesAmount = 0;
        settings.IsQuickMovement = settings.FastAI = true;
        ports_.Install(Dialogs::ShowConfirmationWindow,
                       [](const QString&, const std::function<void()>& yes) { yes(); });
        ports_.Install(Dialogs::ShowMessage, [this](const QString& text, float) {
            if (text != lastSaid_ && !text.contains(" / "))
                std::fprintf(stderr, "%s reads: %s\n", qPrintable(seat_.name), qPrintable(text));
            lastSaid_ = text;
        });
    }

    void Frame() {
        if (Scenes::Active() == Scene::MainMenu) return GoToRoom();
        if (Scenes::Active() != Scene::Game || Scenes::IsLoading()) return;
        if (BriefingPanel::instance && BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
        const Session& session = Session::now();
        if (session.isOver || turn_.IsRunning() || !session.currPlayer || !RoomClient::Instance->room())
            return;
        if (!session.currPlayer->IsComputer && session.currPlayer->IsLocalClientPlayer())
            turn_ = Scenes::Root().StartRoutine(CR_PlayTurn());
    }

  private:
    void GoToRoom() {
        RoomClient& rooms = *RoomClient::Instance;
        if (!hasAsked_) {
            Server::Instance->ApplyToken(
                {.Value = seat_.token, .ExpirationUtc = UtcNow().addSeconds(86'400)});
            hasAsked_ = rooms.Connect("EU");
        } else if (rooms.isConnected() && !rooms.room() && !rooms.isEntering()) {
            seat_.isHost ? rooms.CreateRoom({.name = kRoom, .most = 4, .inside = {{"Frst", seat_.nation}}})
                         : rooms.JoinRoom(kRoom);
        } else if (rooms.room() && !std::exchange(hasChosen_, true)) {
            rooms.SetMyProperties({{"Nm", seat_.nation}});
        }
        if (!rooms.isMaster() || hasStarted_) return;
        int ready = 0;
        for (const auto& [number, member] : rooms.room()->members) ready += member.properties.contains("Nm");
        if (ready < seat_.people) return;
        hasStarted_ = true;
        const auto game = Utils::ReadGame(seat_.scenario);
        for (const auto& nation : game->listOfPlayers) {
            for (const auto& [number, member] : rooms.room()->members) {
                if (member.properties["Nm"].toString() == nation->Name.text()) nation->IsComputer = false;
            }
        }
        game->map->IsCampaign = false;
        GameTransfer::Instance->StartGame(std::shared_ptr<GameData>(game));
        GameTransfer::Instance->onLoading += [](bool isOn) {
            if (!isOn) std::fprintf(stderr, "the start has failed\n");
        };
        openSoon_ = true;
    }

    const Seat seat_;
    PortInstallations ports_;
    RunningRoutine turn_;
    QString lastSaid_;
    bool hasAsked_ = false, hasChosen_ = false, hasStarted_ = false, openSoon_ = false;
};

// seat NAME TOKEN ID NATION SCENARIO PEOPLE HOST
int TakeSeat(const QStringList& a) {
    if (a.size() != 7) return 2;
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    const Network network;
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);
    PlayerAtSeat player({a[0], a[1], a[2], a[3], a[4], a[5].toInt(), a[6] == "host"});
    const Log::Listener listener([](Log::Level, const QString& text) {
        if (!text.startsWith("[Sync]")) return;
        std::printf("%s\n", qPrintable(text));
        std::fflush(stdout);
    });
    QElapsedTimer watch;
    watch.start();
    QTimer frames;
    QObject::connect(&frames, &QTimer::timeout, [&] {
        Host::Frame(std::min(double(watch.nsecsElapsed()) / 1e9, 0.1));
        watch.restart();
        player.Frame();
        // Whoever wants to may come later.
        if (Scenes::Active() == Scene::Game && RoomClient::Instance->isMaster()) {
            static bool isOpen = false;
            if (!std::exchange(isOpen, true)) RoomClient::Instance->SetOpen(true);
        }
    });
    frames.start(5);
    return QCoreApplication::exec();
}

// A line that can be cut: what it has been told waits until it is mended, or never arrives.
class Cable {
  public:
    explicit Cable(quint16 to) : to_(to) {
        server_.listen(QHostAddress::LocalHost);
        QObject::connect(&server_, &QTcpServer::newConnection, [this] {
            while (QTcpSocket* near = server_.nextPendingConnection()) Join(*near);
        });
    }
    quint16 port() const { return server_.serverPort(); }
    void Cut() { isCut_ = true; }
    void Mend() {
        isCut_ = false;
        for (const auto& pass : passes_) pass();
    }

  private:
    void Join(QTcpSocket& near) {
        auto* far = new QTcpSocket(&near);
        far->connectToHost(QHostAddress::LocalHost, to_);
        const auto lead = [this](QTcpSocket* from, QTcpSocket* to) {
            const auto pass = [this, from = QPointer<QTcpSocket>(from), to = QPointer<QTcpSocket>(to)] {
                if (!isCut_ && from && to) to->write(from->readAll());
            };
            passes_.push_back(pass);
            QObject::connect(from, &QTcpSocket::readyRead, pass);
            QObject::connect(from, &QTcpSocket::disconnected, to, &QTcpSocket::disconnectFromHost);
        };
        lead(&near, far);
        lead(far, &near);
    }

    const quint16 to_;
    QTcpServer server_;
    std::vector<std::function<void()>> passes_;
    bool isCut_ = false;
};

// The room

struct Program {
    QString name;
    QProcess process;
    std::map<int, QString> rounds;  // what it came to
};

class Table {
  public:
    Table(const QString& scenario, int wanted) : wanted_(wanted) {
        const QString path = Assets::ContentFolder() + "/Standalone Scenarios/" + scenario + ".sav";
        const auto game = Utils::ReadGame(path);
        scenario_ = path;
        for (const auto& nation : game->listOfPlayers) nations_ << nation->Name.text();
        watch_.start();
    }

    void Seat(const QString& name, const QString& nation, bool isHost, quint16 port) {
        Caller caller(service_.port);
        const RegisterRequest wish{name, "secret-12", name + "@example.org", "EN"};
        caller.Ask("POST", Routes::Api(Routes::Auth::Register), ToJson(wish));
        LoginResponse login;
        FromJson(caller.Ask("POST", Routes::Api(Routes::Auth::Login), ToJson(LoginRequest{name, "secret-12"}))
                     .body,
                 login);
        auto program = std::make_unique<Program>();
        program->name = name;
        QProcess& process = program->process;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("VARDENHOLD_SERVICE",
                           QString("http://127.0.0.1:%1").arg(port ? port : service_.port));
        environment.insert("QT_QPA_PLATFORM", "offscreen");
        process.setProcessEnvironment(environment);
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        QObject::connect(&process, &QProcess::readyRead, [this, one = program.get()] { Hear(*one); });
        process.start(QCoreApplication::applicationFilePath(),
                      {"seat", name, login.accessToken, login.userId.toString(QUuid::WithoutBraces), nation,
                       scenario_, "2", isHost ? "host" : "guest"});
        programs_.push_back(std::move(program));
    }

    int Play() {
        Seat("Mika", nations_[0], true, 0);
        Seat("Anna", nations_[1], false, cable_.port());
        if (!PlayUntil(wanted_ / 4 + 1)) return 1;
        Say("Olga enters in the middle");
        Seat("Olga", "", false, 0);
        if (!PlayUntil(wanted_ / 2 + 1)) return 1;
        Say("Anna's line is cut for 20 seconds");
        cable_.Cut();
        Wait(20);
        cable_.Mend();
        Say("it is mended");
        if (!PlayUntil(wanted_ * 3 / 4 + 1)) return 1;
        Say("Mika's program is killed");
        programs_[0]->process.kill();
        if (!PlayUntil(wanted_)) return 1;
        std::puts(differences_ ? "the games DIFFER" : "all came to the same game");
        return differences_ ? 1 : 0;
    }

  private:
    void Say(const char* text) {
        std::printf("%5.1f s  %s\n", double(watch_.elapsed()) / 1000, text);
        std::fflush(stdout);
    }
    void Wait(int seconds) {
        const QDeadlineTimer end(seconds * 1000);
        while (!end.hasExpired()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
    }

    // Until all who are there have ended the round.
    bool PlayUntil(int round) {
        const QDeadlineTimer end(600'000);
        const auto isThere = [&](const auto& one) {
            return one->process.state() == QProcess::NotRunning || one->rounds.contains(round);
        };
        while (!std::all_of(programs_.begin(), programs_.end(), isThere)) {
            if (end.hasExpired()) return Say("it doesn't go on"), false;
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 50);
        }
        return true;
    }

    // "[Sync] round 3: 00ab..."
    void Hear(Program& program) {
        while (program.process.canReadLine()) {
            const QString line = QString::fromUtf8(program.process.readLine()).trimmed();
            const int round = line.section(' ', 2, 2).chopped(1).toInt();
            const QString digest = line.section(' ', 3);
            program.rounds[round] = digest;
            const auto [first, isFirst] = digests_.emplace(round, digest);
            const bool isSame = first->second == digest;
            differences_ += !isSame;
            std::printf("%5.1f s  round %2d  %-5s %s%s\n", double(watch_.elapsed()) / 1000, round,
                        qPrintable(program.name), qPrintable(digest), isSame ? "" : "  DIFFERS");
            std::fflush(stdout);
        }
    }

    const int wanted_;
    QString scenario_;
    QStringList nations_;
    QTemporaryDir folder_;
    Served service_{folder_.path()};
    Cable cable_{service_.port};
    std::vector<std::unique_ptr<Program>> programs_;
    std::map<int, QString> digests_;
    int differences_ = 0;
    QElapsedTimer watch_;
};

int Two(const QStringList& arguments) {
    QCommandLineParser parser;
    parser.addOption({"rounds", "", "n", "10"});
    if (!parser.parse(QStringList("two") + arguments)) return 2;
    return Table(parser.positionalArguments().value(0, "Winter War 1939"), parser.value("rounds").toInt())
        .Play();
}

const DevCommand kTwo(
    "two",
    "[SCENARIO] [--rounds N]  plays in a room of the online service with a program for each player; "
    "one enters in the middle, the master is killed, a line is cut",
    Two);
const DevCommand kSeat("seat", "  one of the players of `two`", TakeSeat);

}  // namespace
