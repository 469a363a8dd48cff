// A room of real programs: the service, and a process for each player, on this machine. Somebody enters in
// the middle, the master is killed, a line is cut. All of them must come to the same game.
#include "app/game_window.h"
#include "app/network/network.h"
#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "battle/map_go.h"
#include "battle/selection.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "calls/war_digest.h"
#include "command.h"
#include "core/content/shipped_files.h"
#include "core/persistence/game_data.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/save_files.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/settings/player_settings.h"
#include "core/world/map.h"
#include "host/host.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "menus/online/realtime/hosted_room.h"
#include "monkey.h"
#include "online/client/server.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"
#include "open_scenario.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "service/accounts.h"
#include "service/served.h"
#include "support/person.h"
#include "ui/battle/briefing.h"
#include "ui/dialogs.h"
#include "units/unit.h"
#include "view/camera_go.h"

#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QPointer>
#include <QScopedValueRollback>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTimer>

#include <csignal>
#include <cstdio>
#include <map>

namespace {

constexpr char kRoom[] = "Two";
constexpr int kOrders = 25;                          // of a person in each turn
constexpr int kSeatWaits = 30;                       // seconds, until the computer plays for the killed one
constexpr char kStates[] = "VARDENHOLD_STATES";      // the folder for each player's game after each round
constexpr char kMonkeys[] = "VARDENHOLD_MONKEYS";    // players press whatever they find
constexpr char kPictures[] = "VARDENHOLD_PICTURES";  // the folder, for whoever plays in a window

// One player: logs in, sits down, and plays his nation's turns with some moves and attacks.

struct Seat {
    QString name, token, id, nation, scenario;
    int people = 2;
    bool isHost = false;
};

Routine CR_PlayTurn(Person& person) {
    const Player* player = Session::now().currPlayer;
    for (int i = 0; i < kOrders && Session::now().currPlayer == player; ++i) {
        person.GiveOrder();
        co_await RealSeconds(0.1f);
        while (Session::now().selectedUnitGO && Session::now().selectedUnitGO->isMoving) co_await NextFrame();
    }
    UnselectUnit();
    co_await RealSeconds(0.3f);
    if (Session::now().currPlayer == player) TurnManager::instance->NextTurn();
}

// Somebody who has never seen the game, and presses everything but what leads out of the battle.
class Novice {
  public:
    explicit Novice(const QString& name)
        : name_(name), dice_(unsigned(qHash(name)) + unsigned(qEnvironmentVariableIntValue(kMonkeys))) {}

    void Act() {
        const Session& session = Session::now();
        const bool isOwnTurn = session.currPlayer && !session.currPlayer->IsComputer &&
                               session.currPlayer->IsLocalClientPlayer();
        if (ConfirmationWindowGO::active) return void(ConfirmationWindowGO::active->yes_button.Click());
        if (!isOwnTurn) return dice_.Percent(5) ? PressSomething() : void();
        if (++presses_ % 150 == 0) {
            Note("end the turn");
            return TurnManager::instance->NextTurn();
        }
        dice_.Percent(50) && !InputLock::isUIOpen() ? Command() : PressSomething();
    }

  private:
    void Note(const QString& deed) {
        if (!qEnvironmentVariableIsSet(kStates)) return;
        QFile diary(qEnvironmentVariable(kStates) + '/' + name_ + ".txt");
        if (!diary.open(QIODevice::Append)) return;
        const Player* player = Session::now().currPlayer;
        diary.write(QString("%1 %2: %3\n")
                        .arg(GameData::Instance().map->turnCount)
                        .arg(player ? player->Name.text() : QString(), deed)
                        .toUtf8());
    }
    void PressSomething() {
        auto controls = hands_->FindControls();
        std::erase_if(controls, [](Control* control) {
            static const QStringList kWaysOut = {"GameMenu", "SaveMenu", "EndPanel", "LoadMenu",
                                                 "Settings", "Keys",     "AIcontrol"};
            const QString name = NameOf(*control);
            return std::any_of(kWaysOut.begin(), kWaysOut.end(),
                               [&](auto& way) { return name.contains(way, Qt::CaseInsensitive); });
        });
        if (controls.empty()) return;
        Control& control = *dice_.OneOf(controls);
        Note("use " + NameOf(control));
        hands_->Use(control);
    }
    void Command() {
        const Player& player = *Session::now().currPlayer;
        UnitGO* const selected = Session::now().selectedUnitGO;
        if (!selected || dice_.Percent(30)) {
            std::vector<UnitGO*> fielded;
            for (const auto& unit : player.ListOfUnits) {
                if (unit->unitGO && unit->unitGO->tileGO) fielded.push_back(unit->unitGO);
            }
            if (!fielded.empty()) SelectUnit(*dice_.OneOf(fielded), false);
            return;
        }
        auto& targets = Session::now().listOfTargetedUnit;
        auto& reach = selected->listOfpotentialTiles;
        auto& hexes = !targets.empty() && dice_.Percent(60) ? targets : reach;
        if (hexes.empty()) return PressSomething();
        const TileGO& hex = *dice_.OneOf(hexes);
        Note(QString("%1 %2 to %3, %4")
                 .arg(selected->unit->Name.text())
                 .arg(selected->unit->ID)
                 .arg(hex.tile->PosX)
                 .arg(hex.tile->PosY));
        CameraGO::instance->position = hex.position();
        hands_->Click(CameraGO::instance->WorldToViewportPoint(hex.position()), false);
    }

    const QString name_;
    Dice dice_;
    std::unique_ptr<Hands> hands_ = HandsOnModels(dice_);
    int presses_ = 0;
};

class PlayerAtSeat {
  public:
    explicit PlayerAtSeat(const Seat& seat) : seat_(seat) {
        PlayerSettings::Reset();  // the rules are the host's
        PlayerSettings& settings = PlayerSettings::Instance();
        QObject::connect(&endSoon_, &QTimer::timeout, [] { QCoreApplication::quit(); });
        if (qEnvironmentVariableIsSet(kMonkeys)) novice_.emplace(seat.name);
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
        if (ConfirmationWindowGO::active) return void(ConfirmationWindowGO::active->yes_button.Click());
        const Session& session = Session::now();
        if (session.isOver && !endSoon_.isActive()) endSoon_.start(3000);
        if (session.isOver || turn_.IsRunning() || !session.currPlayer || !RoomClient::Instance->room())
            return;
        if (novice_) return novice_->Act();
        if (!session.currPlayer->IsComputer && session.currPlayer->IsLocalClientPlayer())
            turn_ = Scenes::Root().StartRoutine(CR_PlayTurn(person_));
    }

  private:
    void GoToRoom() {
        RoomClient& rooms = *RoomClient::Instance;
        if (!hasAsked_) {
            Server::Instance->ApplyToken(
                {.Value = seat_.token, .ExpirationUtc = UtcNow().addSeconds(86'400)});
            hasAsked_ = rooms.Connect("EU");
        } else if (rooms.isConnected() && !rooms.room() && !rooms.isEntering()) {
            seat_.isHost ? rooms.CreateRoom(
                               {.name = kRoom, .most = 4, .inside = {{RoomProperties::FIRST, seat_.nation}}})
                         : rooms.JoinRoom(kRoom);
        } else if (rooms.room() && !std::exchange(hasChosen_, true)) {
            rooms.SetMyProperties({{RoomProperties::NAME, seat_.nation}});
        }
        if (!rooms.isMaster() || hasStarted_) return;
        int ready = 0;
        for (const auto& [number, member] : rooms.room()->members)
            ready += member.properties.contains(RoomProperties::NAME);
        if (ready < seat_.people) return;
        hasStarted_ = true;
        const auto game = Utils::ReadGame(seat_.scenario);
        for (const auto& nation : game->listOfPlayers) {
            for (const auto& [number, member] : rooms.room()->members) {
                if (member.properties[RoomProperties::NAME].toString() == nation->Name.text())
                    nation->IsComputer = false;
            }
        }
        HostedRoom::Prepare(*game);
        GameTransfer::Instance->StartGame(std::shared_ptr<GameData>(game));
        GameTransfer::Instance->onLoading += [](bool isOn) {
            if (!isOn) std::fprintf(stderr, "the start has failed\n");
        };
        openSoon_ = true;
    }

    const Seat seat_;
    Person person_{unsigned(qHash(seat_.name))};
    PortInstallations ports_;
    RunningRoutine turn_;
    std::optional<Novice> novice_;
    QString lastSaid_;
    QTimer endSoon_;  // the war is decided
    bool hasAsked_ = false, hasChosen_ = false, hasStarted_ = false, openSoon_ = false;
};

int TakeSeat(const QCommandLineParser& given) {
    const QStringList a = given.positionalArguments();
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    const Network network;
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);
    PlayerAtSeat player({a[0], a[1], a[2], a[3], a[4], a[5].toInt(), a[6] == "host"});
    const Log::Listener listener([&a](Log::Level, const QString& text) {
        if (!text.startsWith("[Sync]")) return;
        if (qEnvironmentVariableIsSet(kStates)) {
            const SharedGame shared;
            Files::Write(QString("%1/%2 %3.sav")
                             .arg(qEnvironmentVariable(kStates), a[0])
                             .arg(GameData::Instance().map->turnCount),
                         Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())));
        }
        std::printf("%s\n", qPrintable(text));
        std::fflush(stdout);
    });
    // With pictures a window lets the frames run.
    const QString pictures = qEnvironmentVariable(kPictures);
    std::unique_ptr<GameWindow> window;
    if (!pictures.isEmpty()) {
        window = std::make_unique<GameWindow>();
        window->show();
    }
    QTimer camera;
    QObject::connect(&camera, &QTimer::timeout, [&, number = 0]() mutable {
        window->Shot().save(QString("%1/%2 %3.png").arg(pictures, a[0]).arg(++number, 3, 10, QChar('0')));
    });
    if (window) camera.start(2000);

    QElapsedTimer watch;
    watch.start();
    QTimer frames;
    QObject::connect(&frames, &QTimer::timeout, [&, isBusy = false]() mutable {
        if (isBusy) return;  // a monkey's click waits for frames of its own
        const QScopedValueRollback busy(isBusy, true);
        if (!window) Host::Frame(std::min(double(watch.nsecsElapsed()) / 1e9, 0.1));
        watch.restart();
        // What has just been taken off the screen can't be pressed any more.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        player.Frame();
        // Whoever wants to may come later.
        if (Scenes::Active() == Scene::Game && RoomClient::Instance->isMaster()) {
            static bool isOpen = false;
            if (!std::exchange(isOpen, true)) {
                RoomClient::Instance->SetOpen(true);
                RoomClient::Instance->SetWaiting(kSeatWaits);
            }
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
    void Break() {
        for (QTcpSocket* socket : server_.findChildren<QTcpSocket*>()) socket->abort();
    }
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
    Table(const QString& scenario, int wanted) : wanted_(wanted), scenario_(FindScenario(scenario)) {
        const auto game = Utils::ReadGame(scenario_);
        for (const auto& nation : game->listOfPlayers) nations_ << nation->Name.text();
        watch_.start();
    }

    void Seat(const QString& name, const QString& nation, bool isHost, quint16 port) {
        Caller caller(service_.port);
        const ServerDTOs::LoginResponse login = Register(caller, name);
        auto program = std::make_unique<Program>();
        program->name = name;
        QProcess& process = program->process;
        QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
        environment.insert("VARDENHOLD_SERVICE",
                           QString("http://127.0.0.1:%1").arg(port ? port : service_.port));
        if (!environment.contains(kPictures)) environment.insert("QT_QPA_PLATFORM", "offscreen");
        process.setProcessEnvironment(environment);
        process.setProcessChannelMode(QProcess::ForwardedErrorChannel);
        process.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });
        QObject::connect(&process, &QProcess::readyRead, [this, one = program.get()] { Hear(*one); });
        process.start(QCoreApplication::applicationFilePath(),
                      {"seat", "--", name, login.accessToken, login.userId.toString(QUuid::WithoutBraces),
                       nation, scenario_, "2", isHost ? "host" : "guest"});
        programs_.push_back(std::move(program));
    }

    int Play() {
        Seat("Mika", nations_[0], true, 0);
        Seat("Anna", nations_[1], false, cable_.port());
        if (!PlayUntil(wanted_ / 4 + 1)) return 1;
        if (programs_[0]->process.state() == QProcess::NotRunning) {
            Say("the war is decided");
            return Judge();
        }
        Say("Olga enters in the middle");
        Seat("Olga", "", false, 0);
        if (!PlayUntil(wanted_ / 2 + 1)) return 1;
        if (isCalm) return PlayUntil(wanted_) ? Judge() : 1;
        // Her program gives it up after 30 seconds, the service after 60.
        Say("Anna's line is cut for 40 seconds");
        cable_.Cut();
        Wait(40);
        cable_.Mend();
        Say("it is mended");
        if (!PlayUntil(wanted_ * 3 / 5 + 1)) return 1;
        Say("Anna's line breaks");
        cable_.Break();
        if (!PlayUntil(wanted_ * 4 / 5 + 1)) return 1;
        Say("Mika's program is killed");
        programs_[0]->process.kill();
        return PlayUntil(wanted_) ? Judge() : 1;
    }
    bool isCalm = false;  // nothing breaks

  private:
    int Judge() const {
        std::puts(differences_ ? "the games DIFFER" : "all came to the same game");
        return differences_ ? 1 : 0;
    }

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
            return one->process.state() == QProcess::NotRunning ||
                   (!one->rounds.empty() && one->rounds.rbegin()->first >= round);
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
    const QString scenario_;
    QStringList nations_;
    QTemporaryDir folder_;
    Served service_{folder_.path()};
    Cable cable_{service_.port};
    std::vector<std::unique_ptr<Program>> programs_;
    std::map<int, QString> digests_;
    int differences_ = 0;
    QElapsedTimer watch_;
};

int Two(const QCommandLineParser& given) {
    for (const auto& [option, variable] : {std::pair{"pictures", kPictures}, std::pair{"states", kStates}}) {
        const QString folder = given.value(option);
        if (!folder.isEmpty() && QDir().mkpath(folder))
            qputenv(variable, QFileInfo(folder).absoluteFilePath().toUtf8());
    }
    if (given.isSet("monkeys")) qputenv(kMonkeys, given.value("monkeys").toUtf8());
    Table table(given.positionalArguments().value(0, "Winter War 1939"), given.value("rounds").toInt());
    table.isCalm = given.isSet("calm");
    return table.Play();
}

const DevCommand kTwo(
    {.name = "two",
     .what = "a room of the online service with a program for each player: one enters in the middle, the "
             "master is killed, a line is cut",
     .words = {{"[SCENARIO]", "or a save (Winter War 1939)"}},
     .options = {{"rounds", "to play", "n", "10"},
                 {"pictures", "all play in windows, and pictures of them go here", "folder"},
                 {"states", "the game of each after each round goes here, for ./dev inspect", "folder"},
                 {"monkeys", "press whatever they find", "seed"},
                 {"calm", "nothing is killed or cut"}},
     .run = Two});
const DevCommand kSeat({.name = "seat",
                        .what = "one of the players of ./dev two, which starts it",
                        .words = {{"NAME", ""},
                                  {"TOKEN", "of the service"},
                                  {"ID", ""},
                                  {"NATION", ""},
                                  {"SCENARIO", ""},
                                  {"PEOPLE", "for whom the host waits"},
                                  {"ROLE", "host or guest"}},
                        .run = TakeSeat});

}  // namespace
