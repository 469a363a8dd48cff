// One player of ./dev two: logs in, sits down, and plays his nation's turns with some moves and attacks.
#include "seat.h"

#include "app/game_window.h"
#include "app/network/network.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/saving.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/told_turn.h"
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
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/clock.h"
#include "host/host.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/open_battle.h"
#include "monkey.h"
#include "online/client/server.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"
#include "ports/dialogs.h"
#include "realtime/game_transfer.h"
#include "realtime/room_game.h"
#include "support/person.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"

#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QTemporaryDir>
#include <QTimer>

#include <cstdio>

namespace {

// The host creates the room under this name and the guests join by it, so it must be the same in
// all seats.
constexpr char kRoom[] = "Two";
constexpr int kOrders = 25;     // of a person in each turn
constexpr int kSeatWaits = 30;  // seconds, until the computer plays for the killed one
constexpr float kPause = 3;     // seconds between two attempts to connect

// TakeSeat fills this by position from the words of the command, so the order of the fields must
// match the order there.
struct Seat {
    QString name, token, id, nation, scenario;
    int people = 2;
    bool isHost = false;
};

// Gives up to kOrders orders and then ends the turn. The player is remembered at the start: if the
// turn passes on by itself meanwhile, the loop stops and NextTurn isn't called, which would
// otherwise cut short somebody else's turn.
Routine CR_PlayTurn(Person& person) {
    const Player* player = Turn::now().currPlayer;
    for (int i = 0; i < kOrders && Turn::now().currPlayer == player; ++i) {
        person.GiveOrder();
        co_await RealSeconds(0.1f);
        // The selection is read anew in every frame, because it may be gone or changed by the time
        // the routine goes on.
        while (Selection::now().selectedUnitGO && Selection::now().selectedUnitGO->isMoving)
            co_await NextFrame();
    }
    UnselectUnit();
    co_await RealSeconds(0.3f);
    if (Turn::now().currPlayer == player) TurnManager::instance->NextTurn();
}

// With yes, unless he would leave the battle to host it anew: he plays on with who is there.
void Answer(ConfirmationWindowGO& question) {
    // The message begins with something variable, so only the part behind the placeholder is
    // compared. If the text were "{0} is gone. Host anew?", this would be " is gone. Host anew?",
    // whoever is gone.
    const QString leaves = Translate("info-room place lost").section("{0}", 1);
    const bool isYes = !question.description_text.text().endsWith(leaves);
    (isYes ? question.yes_button : question.no_button).Click();
}

// Somebody who has never seen the game, and presses everything but what leads out of the battle.
class Novice {
  public:
    // The name is mixed into the seed, so that seats that share one number in the environment
    // don't all roll alike. A variable that isn't a number counts as 0.
    explicit Novice(const QString& name)
        : name_(name), dice_(unsigned(qHash(name)) + unsigned(qEnvironmentVariableIntValue(kMonkeys))) {}

    // Does at most one thing per call, and PlayerAtSeat::Frame calls it once a frame. While others
    // play, it presses something in about one frame of twenty.
    void Act() {
        const Turn& turn = Turn::now();
        const bool isOwnTurn = turn.currPlayer && !turn.currPlayer->IsComputer && !MustAwaitPeers();
        if (ConfirmationWindowGO::active) return Answer(*ConfirmationWindowGO::active);
        if (!isOwnTurn) return dice_.Percent(5) ? PressSomething() : void();
        // Counts the calls in his own turns and isn't set back between them, so he ends a turn at
        // 150, 300 and so on. Without it a turn would last until he happens to press the right
        // button.
        if (++presses_ % 150 == 0) {
            Note("end the turn");
            return TurnManager::instance->NextTurn();
        }
        // The condition is the whole of "half of the time, and no window open": while a window is
        // open he always presses controls and gives no command on the map.
        dice_.Percent(50) && !InputLock::isUIOpen() ? Command() : PressSomething();
    }

  private:
    // Writes a line like "12 Finland: end the turn" to the seat's diary, if a folder for states is
    // set. The file is opened and closed for each line, so what was noted has left the program
    // even if it is killed right after.
    void Note(const QString& deed) {
        if (!qEnvironmentVariableIsSet(kStates)) return;
        QFile diary(qEnvironmentVariable(kStates) + '/' + name_ + ".txt");
        if (!diary.open(QIODevice::Append)) return;
        const Player* player = Turn::now().currPlayer;
        diary.write(QString("%1 %2: %3\n")
                        .arg(GameData::Instance().map->turnCount)
                        .arg(player ? player->Name.text() : QString(), deed)
                        .toUtf8());
    }
    void PressSomething() {
        auto controls = hands_->FindControls();
        // Drops every control whose name contains one of these words, in capitals or not:
        // "gamemenu-button" would go because of "GameMenu". A new way out of the battle must be
        // added here, or the novice will sooner or later take it.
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
    // Needs a current player, which Act has checked through isOwnTurn. Selecting a unit and
    // sending it somewhere are separate calls, so the player may change his mind in between.
    void Command() {
        const Player& player = *Turn::now().currPlayer;
        UnitGO* const selected = Selection::now().selectedUnitGO;
        // With a unit selected he still picks anew in 30 of 100 cases, so that he doesn't stay
        // with the same one.
        if (!selected || dice_.Percent(30)) {
            std::vector<UnitGO*> fielded;
            for (const auto& unit : player.ListOfUnits) {
                // Units that aren't on the board have no object or no tile, and can't be selected
                // there.
                if (unit->unitGO && unit->unitGO->tileGO) fielded.push_back(unit->unitGO);
            }
            if (!fielded.empty()) SelectUnit(*dice_.OneOf(fielded), false);
            return;
        }
        const TileGO* const aim = AnyAimOf(*selected, dice_);
        if (!aim) return PressSomething();
        const TileGO& hex = *aim;
        Note(QString("%1 %2 to %3, %4")
                 .arg(selected->unit->Name.text())
                 .arg(selected->unit->ID)
                 .arg(hex.tile->PosX)
                 .arg(hex.tile->PosY));
        // The camera has to move first: the point to click is worked out from where it stands, and
        // a hex out of view couldn't be hit.
        CameraGO::instance->position = hex.position();
        hands_->Click(CameraGO::instance->WorldToViewportPoint(hex.position()), false);
    }

    const QString name_;
    Dice dice_;
    // Made from dice_, so it must stay declared behind it: members are initialized in the order of
    // their declaration.
    std::unique_ptr<Hands> hands_ = HandsOnModels(dice_);
    int presses_ = 0;
};

// Leads one player from the menu through the room into the battle. TakeSeat calls Frame again and
// again; each call looks at where the program stands and takes the next step, and the flags at the
// end keep steps that must happen once from happening again.
class PlayerAtSeat {
  public:
    explicit PlayerAtSeat(const Seat& seat) : seat_(seat) {
        // Must come before the values below, which it would otherwise wipe out.
        PlayerSettings::Reset();  // the rules are the host's
        PlayerSettings& settings = PlayerSettings::Instance();
        QObject::connect(&endSoon_, &QTimer::timeout, [] { QCoreApplication::quit(); });
        // With the variable set, the novice plays in place of CR_PlayTurn for the whole battle.
        if (qEnvironmentVariableIsSet(kMonkeys)) novice_.emplace(seat.name);
        settings.Username = seat.name;
        settings.UserId = QUuid::fromString(seat.id);
        settings.AutosavesAmount = 0;
        settings.IsQuickMovement = settings.FastAI = true;
        // Questions asked through this port are agreed to at once, without a window. Those that do
        // open one go to Answer.
        ports_.Install(Dialogs::ShowConfirmationWindow,
                       [](const QString&, const std::function<void()>& yes) { yes(); });
        ports_.Install(Dialogs::ShowMessage, [this](const QString& text, float) {
            // A message that repeats the one before is printed once. It goes to stderr, because
            // stdout carries the digests from TellGame.
            if (text != lastSaid_ && !text.contains(" / "))
                std::fprintf(stderr, "%s reads: %s\n", qPrintable(seat_.name), qPrintable(text));
            lastSaid_ = text;
        });
    }

    // The order of the checks matters: a briefing or an open question is dealt with before any
    // turn is played, and nothing is played once the war is over or while the room is gone.
    void Frame() {
        if (Scenes::Active() == Scene::MainMenu) return GoToRoom();
        if (Scenes::Active() != Scene::Game || Scenes::IsLoading()) return;
        if (BriefingPanel::instance && BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
        if (ConfirmationWindowGO::active) return Answer(*ConfirmationWindowGO::active);
        const Session& session = Session::now();
        const Turn& turn = Turn::now();
        // Leaves three seconds before the program quits. Without the check for a running timer
        // each frame would start it afresh, and it would never fire.
        if (session.isOver && !endSoon_.isActive()) endSoon_.start(3000);
        // The host alone loads, and once: hasLoaded_ is set before the save opens, as the loaded
        // game may again be past turn 2.
        const bool isTimeToLoad = seat_.isHost && !hasLoaded_ && GameData::Instance().map->turnCount > 2;
        if (isTimeToLoad && qEnvironmentVariableIsSet(kLoads)) {
            hasLoaded_ = true;
            return OpenSave(QFileInfo(qEnvironmentVariable(kLoads)));
        }
        // While CR_PlayTurn is still running, a second one must not start, or two routines would
        // give orders in the same turn.
        if (session.isOver || turn_.IsRunning() || !turn.currPlayer || !RoomClient::Instance->room()) return;
        if (novice_) return novice_->Act();
        if (!turn.currPlayer->IsComputer && !MustAwaitPeers())
            turn_ = Scenes::Root().StartRoutine(CR_PlayTurn(person_));
    }

  private:
    // Whoever loses the line in the menu comes back, as a person does who presses "Continue" again.
    void Connect(RoomClient& rooms) {
        // Frame comes here many times a second. After an attempt at second 10 the next one isn't
        // made before second 13.
        if (rooms.isConnecting() || Clock::RealTime() < connectsAt_) return;
        connectsAt_ = Clock::RealTimeIn(kPause);
        // The token is entered as valid for a day from now, 86,400 seconds, at every attempt.
        Server::Instance->ApplyToken({.Value = seat_.token, .ExpirationUtc = UtcNow().addSeconds(86'400)});
        rooms.Connect("EU");
    }
    // Takes one step at a time on the way to the battle: connect, enter the room, tell one's
    // nation. Each needs an answer from the service, so the following step waits for a later
    // frame. The master then goes on below and starts the game when enough people are ready.
    void GoToRoom() {
        RoomClient& rooms = *RoomClient::Instance;
        if (!rooms.isConnected()) {
            Connect(rooms);
        } else if (!rooms.room() && !rooms.isEntering()) {
            // A host who has started the game and lost the line joins the existing room like a
            // guest, instead of creating it a second time.
            seat_.isHost && !hasStarted_
                ? rooms.CreateRoom(
                      {.name = kRoom, .most = 4, .inside = {{RoomProperties::FIRST, seat_.nation}}})
                : rooms.JoinRoom(kRoom);
        } else if (rooms.room() && !std::exchange(hasChosen_, true)) {
            // exchange marks the choice as made and gives the old value, so this is sent once. It
            // is evaluated only inside a room, so the mark can't be set too early.
            rooms.SetMyProperties({{RoomProperties::NAME, seat_.nation}});
        }
        if (!rooms.isMaster() || hasStarted_) return;
        // A member is ready once his nation has arrived as a property. With people = 2, a host who
        // is alone counts 1 and goes on waiting.
        int ready = 0;
        for (const auto& [number, member] : rooms.room()->members)
            ready += member.properties.contains(RoomProperties::NAME);
        if (ready < seat_.people) return;
        // Set before the game is read and sent, so that later frames in the menu don't start it
        // again.
        hasStarted_ = true;
        const auto game = Utils::ReadGame(seat_.scenario);
        for (const auto& nation : game->listOfPlayers) {
            for (const auto& [number, member] : rooms.room()->members) {
                // Both sides are the nation's displayed name, so the seat must be given exactly
                // that. Nations without a member keep what the scenario says of them.
                if (member.properties[RoomProperties::NAME].toString() == nation->Name.text())
                    nation->IsComputer = false;
            }
        }
        RoomGame::Prepare(*game);
        GameTransfer::Instance->StartGame(std::shared_ptr<GameData>(game));
        GameTransfer::Instance->onLoading += [](bool isOn) {
            if (!isOn) std::fprintf(stderr, "the start has failed\n");
        };
        openSoon_ = true;
    }

    const Seat seat_;
    // Seeded by the name, so it has to stand behind seat_.
    Person person_{unsigned(qHash(seat_.name))};
    PortInstallations ports_;
    RunningRoutine turn_;
    std::optional<Novice> novice_;
    QString lastSaid_;
    QTimer endSoon_;  // the war is decided
    double connectsAt_ = 0;
    bool hasChosen_ = false, hasStarted_ = false, openSoon_ = false, hasLoaded_ = false;
};

// To ./dev two, which compares what all have come to.
void TellGame(const QString& name, const QString& digest) {
    // Keeps the whole game beside the digest, so that differing digests can be looked into. For
    // the seat "guest" in turn 12 the file is "guest 12.sav".
    if (qEnvironmentVariableIsSet(kStates)) {
        PutOnRecord();
        const SharedGame shared;
        Files::Write(QString("%1/%2 %3.sav")
                         .arg(qEnvironmentVariable(kStates), name)
                         .arg(GameData::Instance().map->turnCount),
                     Utils::ConvertObjectToByteArray(Boxed::borrow(GameData::Instance())));
    }
    std::printf("%s\n", qPrintable(digest));
    // The reader at the other end of a pipe would otherwise get the digest only when the buffer is
    // full.
    std::fflush(stdout);
}

// Where pictures are wanted: it lets the frames run.
class WatchedWindow {
  public:
    // Without a folder for pictures no window is made, and isThere tells TakeSeat to run the
    // frames itself.
    explicit WatchedWindow(const QString& name) {
        const QString folder = qEnvironmentVariable(kPictures);
        if (folder.isEmpty()) return;
        window_ = std::make_unique<GameWindow>();
        window_->show();
        // The number lives in the lambda and grows with each shot, one every two seconds; three
        // digits (001, 002) keep the files in order.
        QObject::connect(&camera_, &QTimer::timeout, [this, folder, name, number = 0]() mutable {
            window_->Shot().save(QString("%1/%2 %3.png").arg(folder, name).arg(++number, 3, 10, QChar('0')));
        });
        camera_.start(2000);
    }
    bool isThere() const { return window_ != nullptr; }

  private:
    std::unique_ptr<GameWindow> window_;
    QTimer camera_;
};

// Whoever wants to may come later.
void KeepRoomOpen() {
    // TakeSeat asks after every frame, but the room is opened once in the life of the program, as
    // soon as its master is in the battle.
    static bool isOpen = false;
    if (isOpen || Scenes::Active() != Scene::Game || !RoomClient::Instance->isMaster()) return;
    isOpen = true;
    RoomClient::Instance->SetOpen(true);
    RoomClient::Instance->SetWaiting(kSeatWaits);
}

// Sets up a data folder of its own, which vanishes at the end, so seats on one machine don't share
// files. The folder must be set before the files are written, and the network stands before the
// menu loads. From then on a timer drives everything until the program quits.
int TakeSeat(const QCommandLineParser& given) {
    const QStringList a = given.positionalArguments();
    const QTemporaryDir folder;
    Files::SetDataFolder(folder.path());
    WriteAllFilesToDisk();
    const Network network;
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);
    PlayerAtSeat player({a[0], a[1], a[2], a[3], a[4], a[5].toInt(), a[6] == "host"});
    // Passes on the log's lines that begin with "[Sync]"; other lines don't reach stdout from
    // here.
    const Log::Listener listener([&a](Log::Level, const QString& text) {
        if (text.startsWith("[Sync]")) TellGame(a[0], text);
    });
    const WatchedWindow window(a[0]);
    QElapsedTimer watch;
    watch.start();
    QTimer frames;
    QObject::connect(&frames, &QTimer::timeout, [&, isBusy = false]() mutable {
        if (isBusy) return;  // a monkey's click waits for frames of its own
        // Sets the flag back on every way out, also when something throws, as otherwise no frame
        // would run any more.
        const QScopedValueRollback busy(isBusy, true);
        // A step is at most 0.1 seconds: after a hang of 2.5 seconds the game moves on by 0.1 and
        // doesn't leap.
        if (!window.isThere()) Host::Frame(std::min(double(watch.nsecsElapsed()) / 1e9, 0.1));
        watch.restart();
        // What has just been taken off the screen can't be pressed any more.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        player.Frame();
        KeepRoomOpen();
    });
    frames.start(5);
    return QCoreApplication::exec();
}

// All seven words are needed, since TakeSeat reads them by position without asking how many there
// are.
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
