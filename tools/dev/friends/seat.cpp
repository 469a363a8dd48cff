// One player at a table (table.h): logs in, sits down, and plays his nation's turns with all kinds of orders.
#include "seat.h"

#include "app/game_window.h"
#include "app/network/network.h"
#include "base/files.h"
#include "battle/events/unread_messages.h"
#include "battle/nation/holdings.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "battle/turn/told_turn.h"
#include "battle/turn/turn_manager.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "boxes.h"
#include "call_diary.h"
#include "calls/tell.h"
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
#include "ears.h"
#include "ended_turns.h"
#include "hands.h"
#include "host/clock.h"
#include "host/host.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/open_battle.h"
#include "online/client/server.h"
#include "online/records/room_properties.h"
#include "online/records/utc.h"
#include "played_turn.h"
#include "ports/dialogs.h"
#include "ports/shell.h"
#include "realtime/battle_calls.h"
#include "realtime/game_transfer.h"
#include "realtime/multiplayer_manager.h"
#include "realtime/room_game.h"
#include "support/person.h"
#include "ui/battle/story/briefing.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"
#include "way_in.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QScopedValueRollback>
#include <QTimer>

#include <cstdio>

namespace {

constexpr char kRoom[] = "Two";   // the room in which all meet
constexpr int kMostOrders = 25;   // of a player in each turn
constexpr int kSeatWaits = 30;    // seconds, until the computer plays for a player whose program was killed
constexpr float kPause = 3;       // seconds between two attempts to connect, to enter, and two drawings
constexpr float kThinks = 3;      // every fourth question is answered at once, the next ones later and later
constexpr float kPresses = 0.7f;  // seconds between two presses in the menus
constexpr int kGathering = 12;    // seconds for which a host waits for the others

struct Seat {
    QString name, token, id, nation, scenario;
    int people = 2;
    QString role;
};

// What a player may do in anybody's turn
void DrawAndRead() {
    Player* const own = GameData::Instance().TryFindLocalPlayer();
    if (!own || own->IsComputer) return;
    if (const auto message = FindUnreadMessage()) CloseMessage(*message);
    AddLineData(*own, std::make_shared<LineData>());
    if (own->LineDatas.size() > 3) RemoveLineData(*own, own->LineDatas.front());
}

// A player who has never seen the game, and presses everything but what leads out of the battle.
class Novice {
  public:
    explicit Novice(const QString& name)
        : name_(name), dice_(unsigned(qHash(name)) + unsigned(qEnvironmentVariableIntValue(kMonkeys))) {}

    void Act() {
        const Turn& turn = Turn::now();
        const bool isOwnTurn = turn.currPlayer && !turn.currPlayer->IsComputer && !MustAwaitPeers();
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
        const Player* player = Turn::now().currPlayer;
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
        const Player& player = *Turn::now().currPlayer;
        UnitGO* const selected = Selection::now().selectedUnitGO;
        if (!selected || dice_.Percent(30)) {
            std::vector<UnitGO*> fielded;
            for (const auto& unit : player.ListOfUnits) {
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
        settings.AutosavesAmount = 2;
        settings.FastAI = settings.SkipEndTurnSummary = true;
        settings.IsQuickMovement = seat.name != "Anna";  // enemies still fall back as Anna ends her turn
        ReadMessages();
        RoomClient& rooms = *RoomClient::Instance;
        // `isOn` is false when the battle won't open: then the host starts the war again.
        GameTransfer::Instance->onLoading += [this](bool isOn) { hasStarted_ = isOn; };
        rooms.onDisconnected += [](LineEnd why) {
            if (why == LineEnd::Lost) return;  // a lost line comes back; any other end puts the player out
            TellTable(kIsOut);
            QCoreApplication::quit();
        };
        Scenes::onChanged += [this](Scene from, Scene to) {
            isOpen_ = false;
            ReadMessages();
            endedTurns_.Forget();
            opened_.reset();
            if (to == Scene::Game) {
                opened_ = QDateTime::currentMSecsSinceEpoch();
                ports_.Install(Peers::RPC,
                               [this](const auto& name, const auto& values) { Tell(name, values); });
                TellTable(kOpens);
            }
            if (from == Scene::Game && to == Scene::MainMenu) ReturnToMenu();
        };
        BattleCalls::Instance->onCall += [this](const RoomClient::Message& call) {
            endedTurns_.Hear(call);
            // While a device's own latest calls haven't come back from the room, it is ahead of the others,
            // as the host's device is when somebody joins. Its game can't be compared then.
            if (call.kind != Calls::EndTurn::kName || BattleCalls::Instance->isAhead()) return;
            NoteEndOfTurn();  // the game as it is before this call is applied
        };
        ListenForOrders(seat.name);
        LogIn();
    }
    void Hear(const QByteArray& words) {
        if (words.contains(kRest)) rests_ = true;
        if (words.contains(kAway)) isAway_ = true;
        if (const qsizetype at = words.indexOf(kMenu); at >= 0)
            goesHomeFor_ = words.mid(at + qstrlen(kMenu)).toInt();
        if (!words.contains(kLeave)) return;
        RoomClient::Instance->LeaveRoom();
        endSoon_.start(1000);
    }

    void Frame() {
        if (isAway_) return turn_.Stop();
        endedTurns_.Tell();
        if (goesHomeFor_ && !Scenes::IsLoading()) GoHome(*std::exchange(goesHomeFor_, {}));
        if (Scenes::Active() == Scene::MainMenu) return hasPlayed_ ? GoBack() : GoToRoom();
        if (Scenes::Active() != Scene::Game || Scenes::IsLoading()) return;
        if (BriefingPanel::instance && BriefingPanel::instance->shown()) BriefingPanel::instance->Start();
        if (!ConfirmationWindowGO::active) {
            answersAt_ = Clock::RealTimeIn(kThinks * float(questions_ % 4));
        } else if (Clock::RealTime() >= answersAt_) {
            ++questions_;
            return void(ConfirmationWindowGO::active->yes_button.Click());
        }
        const Session& session = Session::now();
        const Turn& turn = Turn::now();
        if (session.isOver && !endSoon_.isActive()) endSoon_.start(3000);
        const bool isTimeToLoad =
            seat_.role == kHost && !hasLoaded_ && GameData::Instance().map->turnCount > 2;
        if (isTimeToLoad && qEnvironmentVariableIsSet(kLoads)) {
            hasLoaded_ = true;
            return OpenSave(QFileInfo(qEnvironmentVariable(kLoads)));
        }
        if (session.isOver || turn_.IsRunning() || !turn.currPlayer || !RoomClient::Instance->room()) return;
        if (RoomClient::Instance->isMaster() && !std::exchange(isOpen_, true)) {  // lets late players in
            RoomClient::Instance->SetOpen(true);
            RoomClient::Instance->SetWaiting(kSeatWaits);
        }
        if (novice_) return novice_->Act();
        if (!rests_ && Clock::RealTime() > drawsAt_) {
            drawsAt_ = Clock::RealTimeIn(kPause);
            DrawAndRead();
        }
        if (!turn.currPlayer->IsComputer && !MustAwaitPeers())
            turn_ = Scenes::Root().StartRoutine(CR_PlayTurn(person_, seat_.name, rests_ ? 0 : kMostOrders));
    }

  private:
    void Tell(const QString& name, const Peers::Arguments& values) {
        diary_.Note("tells " + name);
        if (name == Calls::EventsRun::kName)  // the table may cut the line exactly now
            TellTable(kTells, QString::number(Peers::Read<Calls::EventsRun>(values).calls.size()));
        MultiplayerManager::RPC(name, values);
        if (name == Calls::EndTurn::kName) NoteEndOfTurn();
    }
    void NoteEndOfTurn() {
        if (!isAway_) endedTurns_.Note();
    }
    // The game's messages, in place of the scene's window for them
    void ReadMessages() {
        ports_.Install(Dialogs::ShowMessage, [this](const QString& text, float) {
            if (text != lastSaid_ && !text.contains(" / "))
                std::fprintf(stderr, "%s reads: %s\n", qPrintable(seat_.name), qPrintable(text));
            lastSaid_ = text;
            if (text == Translate("info-order is void")) TellTable(kIsVoid);
            const QString newest =
                Translate("info-room later save").section("{0}", 1, 1).section("{1}", 0, 0);
            if (text == Translate("info-orders lost") || text.contains(newest))
                TellTable(kIsUndone, QString::number(opened_.value_or(QDateTime::currentMSecsSinceEpoch())));
        });
    }
    // Connects to the service, and again when the line was lost in the menu: a person would press "Continue".
    void Connect(RoomClient& rooms) {
        if (rooms.isConnecting() || Clock::RealTime() < connectsAt_) return;
        connectsAt_ = Clock::RealTimeIn(kPause);
        rooms.Connect("EU");
    }
    void LogIn() const {
        Server::Instance->ApplyToken({.Value = seat_.token, .ExpirationUtc = UtcNow().addSeconds(86'400)});
    }
    void GoHome(int seconds) {
        turn_.Stop();
        pressesAt_ = Clock::RealTimeIn(float(seconds));
        wantsToLeave_ = Scenes::Active() == Scene::Game;
        if (wantsToLeave_) return Shell::LeaveBattle();
        if (RoomClient::Instance->room()) RoomClient::Instance->LeaveRoom();
    }
    // Tells the table when the player has come to the menu against his will: his room may be gone.
    void ReturnToMenu() {
        if (Session::now().isOver) return;
        hasPlayed_ = true;
        if (std::exchange(wantsToLeave_, false)) return;
        TellTable(kIsOut);
    }
    void GoBack() {
        if (Clock::RealTime() < pressesAt_ || InSight::IsAllCovered() || Scenes::IsLoading()) return;
        pressesAt_ = Clock::RealTimeIn(kPresses);
        if (!boxes_.Answer()) wayIn_.GoOn();
    }
    // The first way into the room, without the menus
    void GoToRoom() {
        RoomClient& rooms = *RoomClient::Instance;
        if (!rooms.isConnected()) {
            Connect(rooms);
        } else if (!rooms.room() && !rooms.isEntering() && Clock::RealTime() > entersAt_) {
            entersAt_ = Clock::RealTimeIn(kPause);
            seat_.role == kHost
                ? rooms.CreateRoom(
                      {.name = kRoom, .most = 6, .inside = {{RoomProperties::FIRST, FindFirst()}}})
                : rooms.JoinRoom(kRoom);
        }
        if (!rooms.room()) return;
        const auto& members = rooms.room()->members;
        if (members.at(rooms.room()->me).nation != seat_.nation && Clock::RealTime() > choosesAt_) {
            choosesAt_ = Clock::RealTimeIn(1);
            rooms.SetMyProperties({{RoomProperties::NAME, seat_.nation}});
        }
        if (!rooms.isMaster() || hasStarted_ || rooms.room()->isRunning) return;
        const auto ready = std::ranges::count_if(
            members, [](const auto& member) { return !member.second.nation.isEmpty(); });
        if (ready < seat_.people) return;
        hasStarted_ = true;
        const auto game = Utils::ReadGame(seat_.scenario);
        for (const auto& nation : game->listOfPlayers) {
            for (const auto& [number, member] : members) {
                if (member.nation == nation->Name.text()) nation->IsComputer = false;
            }
        }
        RoomGame::Prepare(*game);
        GameTransfer::Instance->StartGame(std::shared_ptr<GameData>(game));
    }

    QString FindFirst() const {  // the nation that has the first turn
        const auto game = Utils::ReadGame(seat_.scenario);
        return (*std::ranges::max_element(game->listOfPlayers, {}, &Player::IsPlayingFirst))->Name.text();
    }

    const Seat seat_;
    Person person_{unsigned(qHash(seat_.name)) + unsigned(qEnvironmentVariableIntValue(kDice))};
    PortInstallations ports_;
    RunningRoutine turn_;
    std::optional<Novice> novice_;
    EndedTurns endedTurns_{seat_.name};
    CallDiary diary_{seat_.name};
    QString lastSaid_;
    std::optional<qint64> opened_;  // when the battle has opened in which the player is
    QTimer endSoon_;                // ends the program soon after the war is decided or the player has left
    double connectsAt_ = 0, entersAt_ = 0, choosesAt_ = 0, drawsAt_ = 0;
    bool hasPlayed_ = seat_.role == kReturns;
    std::optional<int> goesHomeFor_;  // seconds for which the player leaves the battle
    bool wantsToLeave_ = false;
    Boxes boxes_{EveningPlan::Yes};
    WayIn wayIn_{{.name = seat_.name,
                  .way = "presses Continue",
                  .nation = seat_.nation.isEmpty() ? EveningPlan::None : EveningPlan::Own,
                  .usual = LocalizedCountry(seat_.nation),
                  .patience = kGathering},
                 boxes_};
    double pressesAt_ = 0;  // when the player presses the next thing in the menus
    double answersAt_ = 0;
    int questions_ = 0;  // questions that the player has answered
    bool hasStarted_ = false, hasLoaded_ = false, rests_ = false;
    bool isAway_ = false;
    bool isOpen_ = false;  // the host has opened the room to late players
};

// Takes pictures of the game where they are wanted. Its window then runs the frames.
class WatchedWindow {
  public:
    explicit WatchedWindow(const QString& name) {
        const QString folder = qEnvironmentVariable(kPictures);
        if (folder.isEmpty()) return;
        window_ = std::make_unique<GameWindow>();
        window_->show();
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

int TakeSeat(const QCommandLineParser& given) {
    const QStringList a = given.positionalArguments();
    Files::SetDataFolder(a[7]);
    WriteAllFilesToDisk();
    const Network network;
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);
    PlayerAtSeat player({a[0], a[1], a[2], a[3], a[4], a[5].toInt(), a[6]});
    const Ears ears([&player](const QByteArray& line) { player.Hear(line); });
    const WatchedWindow window(a[0]);
    QElapsedTimer watch;
    watch.start();
    QTimer frames;
    QObject::connect(&frames, &QTimer::timeout, [&, isBusy = false]() mutable {
        if (isBusy) return;  // a novice's click waits for frames of its own
        const QScopedValueRollback busy(isBusy, true);
        if (!window.isThere()) Host::Frame(std::min(double(watch.nsecsElapsed()) / 1e9, 0.1));
        watch.restart();
        // Deletes controls that have left the screen, so that nobody presses them.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        player.Frame();
    });
    frames.start(5);
    return QCoreApplication::exec();
}

const DevCommand kSeat({.name = "seat",
                        .what = "one of the players of ./dev two and ./dev storm, which start it",
                        .words = {{"NAME", ""},
                                  {"TOKEN", "of the service"},
                                  {"ID", ""},
                                  {"NATION", ""},
                                  {"SCENARIO", ""},
                                  {"PEOPLE", "for whom the host waits"},
                                  {"ROLE", "host, guest, or returns"},
                                  {"DEVICE", "the folder with his saves"}},
                        .run = TakeSeat});

}  // namespace
