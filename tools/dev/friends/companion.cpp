#include "companion.h"

#include "app/network/network.h"
#include "base/files.h"
#include "base/log.h"
#include "battle/session.h"
#include "battle/turn/told_turn.h"
#include "boxes.h"
#include "command.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "ears.h"
#include "host/clock.h"
#include "host/host.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "i18n/translate.h"
#include "online/records/json.h"
#include "online/records/utc.h"
#include "played_turn.h"
#include "quick_time.h"
#include "realtime/room_client.h"
#include "seat.h"
#include "support/person.h"
#include "way_in.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QTimer>

#define ROW(Record, name) Field(#name, &Record::name)

const RecordType& Whereabouts::record() {
    static const RecordType type = RecordType::of<Whereabouts>(
        "Whereabouts", RecordType::Structure,
        {ROW(Whereabouts, place), ROW(Whereabouts, room), ROW(Whereabouts, host), ROW(Whereabouts, war),
         ROW(Whereabouts, turn), ROW(Whereabouts, nation), ROW(Whereabouts, open), ROW(Whereabouts, ended),
         ROW(Whereabouts, isOver), ROW(Whereabouts, isAsleep), ROW(Whereabouts, isAway),
         ROW(Whereabouts, isIdle), ROW(Whereabouts, waits)});
    return type;
}
const RecordType& FoundBattle::record() {
    static const RecordType type = RecordType::of<FoundBattle>(
        "FoundBattle", RecordType::Structure,
        {ROW(FoundBattle, opened), ROW(FoundBattle, war), ROW(FoundBattle, turn), ROW(FoundBattle, scenario),
         ROW(FoundBattle, rules), ROW(FoundBattle, nations), ROW(FoundBattle, units)});
    return type;
}

namespace {

constexpr int kOrdersATurn = 4;
constexpr float kBetweenOrders = 5;    // seconds
constexpr float kPressesAfter = 0.7f;  // seconds at least between two presses
constexpr float kLooksRound = 5;  // seconds until the friend looks at a new battle: by then it is the room's
constexpr double kLongestFrame = 0.25;
constexpr int kMostFrames = 20;  // frames in one go, when the machine is slow

class Companion {
  public:
    explicit Companion(const EveningPlan& plan) : plan_(plan), boxes_(plan.answer), wayIn_(plan, boxes_) {
        PlayerSettings& settings = PlayerSettings::Instance();
        settings.AutosavesAmount = 3;
        settings.FastAI = settings.SkipEndTurnSummary = settings.IsQuickMovement = true;
        ChangeRules(settings.ownRules);
        ListenForOrders(plan.name);
        Scenes::onChanged += [this](Scene, Scene to) {
            hasTurn_ = false;
            sceneOpened_ = UtcNow();
            looksRound_ = to == Scene::Game ? Clock::RealTimeIn(kLooksRound) : 0;
        };
        sinceTold_.start();
    }

    void Hear(const QByteArray& line) {
        const QString word = line.split(' ')[0], more = QString::fromUtf8(line.mid(word.size() + 1));
        if (word == kGoHome || word == kCloseWindow) {
            leaves_ = ForHome;
            wakes_ = 0;
        }
        if (word == kBreak) {
            leaves_ = ForAMoment;
            break_ = more.toFloat();
        }
        if (word == kGoBack) goesBack_ = true;
        if (word == kSleep) wakes_ = Clock::RealTimeIn(more.toFloat());
        if (word == kJoin) {
            wayIn_.Join(more);
            if (Scenes::Active() == Scene::Game) leaves_ = ForAMoment;
        }
        if (word == kCloseWindow) {
            boxes_.ExpectToBeAsked();
            Host::CloseWindow();
        }
    }

    void Frame() {
        TellWhereabouts();
        if (isAsleep()) return;
        boxes_.Read();
        TellFound();
        if (Clock::RealTime() < looks_ || InSight::IsAllCovered() || Scenes::IsLoading()) return;
        looks_ = Clock::RealTimeIn(kPressesAfter + float(dice_.Below(10)) / 10);
        if (boxes_.Answer()) return;
        Scenes::Active() == Scene::Game ? ActInBattle() : ActInMenu();
    }

  private:
    // As if the friend had played another war meanwhile, by rules of his own taste.
    void ChangeRules(Rules& rules) {
        for (bool Rules::*rule : {&Rules::fogOfWar, &Rules::research, &Rules::manpower, &Rules::morale})
            rules.*rule = dice_.Percent(50);
        rules.difficulty = 1 + dice_.Below(4);
    }

    bool isAsleep() const { return Clock::RealTime() < wakes_; }

    void ActInMenu() {
        if (leaves_ == ForHome) return Host::CloseWindow();
        if (std::exchange(leaves_, No) == ForAMoment) returns_ = Clock::RealTimeIn(std::exchange(break_, 0));
        if (Clock::RealTime() < returns_) return;
        if (std::exchange(returns_, 0) > 0) wayIn_.ComeBack();
        wayIn_.GoOn();
    }

    void ActInBattle() {
        if (turn_.IsRunning()) return TouchDevice();
        ended_ += std::exchange(hasTurn_, false);
        if (Sheet::With("startResumeButton").Press("startResumeButton")) return;
        if (leaves_ != No) return Leave();
        if (goesBack_) return LoadOlderSave();
        const Player* const player = Turn::now().currPlayer;
        if (Session::now().isOver || !player || player->IsComputer || MustAwaitPeers()) return;
        hasTurn_ = true;
        turn_ = Scenes::Root().StartRoutine(CR_PlayTurn(person_, plan_.name, kOrdersATurn, kBetweenOrders));
    }

    void Leave() {
        boxes_.ExpectToBeAsked();
        if (Sheet::With("mainMenu_Button").Press("mainMenu_Button")) return;  // the war is over
        if (Sheet::With("quitGame").Press("mainMenu")) return TellTable(kDoes, "leaves by the menu");
        OpenMenu();
    }
    void OpenMenu() {
        Input::Press(KeyCode::Escape);
        Input::Release(KeyCode::Escape);
    }
    void LoadOlderSave() {
        const Sheet saves = Sheet::With("loadButton");
        if (!saves) return Sheet::With("quitGame").Press("saveLoad") ? void() : OpenMenu();
        const auto all = saves.Rows("saves");
        const bool isChosen = !saves.Read("loadButton").isEmpty() && saves.Find("loadButton")->CanBeUsed();
        if (!isChosen) return void(all.empty() || all.back().Press("button"));
        TellTable(kDoes, "loads an older save for all");
        goesBack_ = false;
        saves.Press("loadButton");
    }

    // --- What the table hears

    void TellFound() {
        if (looksRound_ == 0 || Clock::RealTime() < looksRound_ || MustAwaitPeers()) return;
        looksRound_ = 0;
        const GameData& game = GameData::Instance();
        const Rules& rules = Rules::now();
        FoundBattle found{.opened = sceneOpened_,
                          .war = game.map->WarNumber(),
                          .turn = game.map->turnCount,
                          .scenario = LocalizedScenario(game.map->ScenarioName),
                          .rules = QString("fog %1, research %2, manpower %3, morale %4, difficulty %5")
                                       .arg(rules.fogOfWar)
                                       .arg(rules.research)
                                       .arg(rules.manpower)
                                       .arg(rules.morale)
                                       .arg(rules.difficulty)};
        for (const auto& nation : game.listOfPlayers) {
            if (game.map->IsPlayerOnTheMap(nation.get()))
                found.nations.push_back(LocalizedCountry(nation->Country.text()));
            for (const auto& unit : nation->ListOfUnits)
                found.units.push_back(QString("%1 %2").arg(unit->ID).arg(unit->ForcedCustomName));
        }
        TellTable(kFinds, QString::fromUtf8(ToJson(found)));
    }

    void TellWhereabouts() {
        constexpr int kLookedAt = 50, kSignOfLife = 1000;  // milliseconds
        if (sinceTold_.elapsed() < kLookedAt) return;
        const Whereabouts now = Look();
        if (SameStored(now, told_) && sinceTold_.elapsed() < kSignOfLife) return;
        sinceTold_.restart();
        told_ = now;
        TellTable(kIs, QString::fromUtf8(ToJson(now)));
    }

    Whereabouts Look() const {
        Whereabouts now{
            .ended = ended_, .isAsleep = isAsleep(), .isAway = isAsleep() || Clock::RealTime() < returns_};
        const RoomClient::Room* const room = RoomClient::Instance->room();
        if (room) now.room = room->name;
        if (room && room->members.contains(room->master)) now.host = room->members.at(room->master).name;
        if (InSight::IsAllCovered() || Scenes::IsLoading()) return now;
        Scenes::Active() == Scene::Game ? LookAtBattle(now) : LookAtMenu(now);
        now.waits += boxes_.open().join(' ');
        return now;
    }
    void LookAtBattle(Whereabouts& now) const {
        const GameData& game = GameData::Instance();
        now.place = Whereabouts::Battle;
        now.war = game.map->WarNumber();
        now.turn = game.map->turnCount;
        now.isOver = Session::now().isOver;
        if (const Player* const own = game.TryFindLocalPlayer())
            now.nation = LocalizedCountry(own->Country.text());
        now.waits = Sheet::With("playing").Read("playing");
        const Player* const player = Turn::now().currPlayer;
        now.isIdle = player && !player->IsComputer && MustAwaitPeers();
    }
    void LookAtMenu(Whereabouts& now) const {
        const Sheet lobby = Sheet::With("header_players"), list = Sheet::With("header_rooms");
        now.place = lobby ? Whereabouts::Lobby : Whereabouts::Menu;
        now.isIdle = wayIn_.isWaiting();
        const QString above = list.Read("players_text");
        const bool isAnswer = !above.startsWith(Translate("txt-players in lobby").trimmed());
        now.waits = list.Read("empty") + (isAnswer ? above : QString());
        if (!lobby) return;
        now.waits = lobby.Read("hint") + lobby.Read("start_button");
        now.war = RoomClient::Instance->room()->war;
        for (const Sheet& row : lobby.Rows("players")) {
            const QString nation = row.Read("nation_text");
            if (row.Find("stopPlayingAs_button")) now.nation = nation;
            if (row.Find("playAs_button")) now.open.push_back(nation);
        }
    }

    const EveningPlan plan_;
    Boxes boxes_;
    WayIn wayIn_;
    Dice dice_{unsigned(plan_.dice)};
    Person person_{unsigned(plan_.dice)};
    RunningRoutine turn_;
    bool hasTurn_ = false, goesBack_ = false;
    int ended_ = 0;
    enum { No, ForAMoment, ForHome } leaves_ = No;
    float break_ = 0;
    // When the friend next looks at the screen, wakes, comes back from a break, and looks round a new battle
    double looks_ = 0, wakes_ = 0, returns_ = 0, looksRound_ = 0;
    Date sceneOpened_;
    Whereabouts told_;
    QElapsedTimer sinceTold_;
    const Log::Listener log_{[](Log::Level level, const QString& text) {
        if (level == Log::Level::Error) TellTable(kErrs, text.simplified());
    }};
};

int PlayAsCompanion(const QCommandLineParser& given) {
    EveningPlan plan;
    FromJson(given.positionalArguments()[0].toUtf8(), plan);
    Files::SetDataFolder(given.positionalArguments()[1]);
    const Network network;
    Host::onQuit += [] { QTimer::singleShot(0, qApp, &QCoreApplication::quit); };
    Scenes::Load(Scene::MainMenu);
    Host::Frame(0);
    Log::SetThreshold(Log::Level::Warning);
    Companion companion(plan);
    QuickTime time;
    const Ears ears([&](const QByteArray& line) {
        if (!line.startsWith(kPace)) return companion.Hear(line);
        time.SetPace(line.mid(qstrlen(kPace)).toDouble());
    });
    QTimer frames;
    QObject::connect(&frames, &QTimer::timeout, [&, last = time.Seconds()]() mutable {
        const double now = time.Seconds();
        for (int i = 0; i < kMostFrames && last < now && !Host::HasQuit(); ++i) {
            const double next = i + 1 == kMostFrames ? now : std::min(now, last + kLongestFrame);
            Host::Frame(next - std::exchange(last, next));
            QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
            if (!Host::HasQuit()) companion.Frame();
        }
    });
    frames.start(5);
    return QCoreApplication::exec();
}

const DevCommand kCompanion({.name = "companion",
                             .what = "one of the friends of ./dev evenings, which starts it",
                             .words = {{"PLAN", "as JSON"}, {"DEVICE", "the folder with his saves"}},
                             .run = PlayAsCompanion});

}  // namespace
