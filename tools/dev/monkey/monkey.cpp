/*
 * Presses its way through the game at random, from the menus into battles and out again, and
 * gathers what goes wrong. RunMonkey chooses the mode; Play and PlayAround call Act in a loop
 * until the time is up or the program quits. Each act restarts a watchdog, makes a move that fits
 * the scene and then looks at the state of the game. The monkey and its hands share one seeded
 * source, so an added or dropped draw changes all that follows. Begin has to run before the first
 * scene loads.
 */
#include "monkey.h"

#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "command.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/persistence/scenario_files.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/tile.h"
#include "editor/map/map_editor.h"
#include "editor/map/map_files.h"
#include "hands.h"
#include "host/clock.h"
#include "host/controls/button.h"
#include "host/host.h"
#include "host/input_lock.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "menus/main_menu.h"
#include "menus/open_battle.h"
#include "menus/saves_folder.h"
#include "menus/saves_menu.h"
#include "menus/scenario_sheet.h"
#include "ui/battle/game/game_menu.h"
#include "ui/battle/game/hand_over.h"
#include "ui/battle/game/quick_save.h"
#include "ui/battle/story/briefing.h"
#include "ui/battle/story/end_panel.h"
#include "ui/battle/units/command_bar.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"

#include <QElapsedTimer>
#include <QTemporaryDir>

#include <csignal>
#include <cstdio>
#include <unistd.h>

namespace {

constexpr int kMenuPresses = 150;           // presses in the menus before the monkey starts a battle
constexpr int kBattlePresses = 9000;        // presses in a battle before the monkey leaves it
constexpr int kPressesBetweenTests = 1500;  // a test: does Escape still close all panels?
constexpr double kLongestTurn = 900;        // seconds on the game's clock
constexpr unsigned kLongestPress = 180;     // seconds; a press that takes longer means that the program hangs

// The panels are asked for as well as the scene, because callers use both of these instances
// without a check of their own. While a scene loads, the monkey counts as being in the menus.
bool IsBattle() {
    return Scenes::Active() == Scene::Game && !Scenes::IsLoading() && GameMenu::instance &&
           EndPanel::instance;
}

class Monkey {
  public:
    // Throws when the diary can't be opened, since a run without one couldn't be traced after a
    // crash.
    Monkey(unsigned seed, bool hasWindow, bool edits, const QString& diary)
        : edits_(edits),
          dice_(seed),
          hands_(hasWindow ? HandsOnWindow(dice_) : HandsOnModels(dice_)),
          diary_(diary) {
        if (!diary_.open(QIODevice::WriteOnly)) throw FileError(diary_.errorString(), diary);
    }

    void Act() {
        // A new alarm replaces the one before, so the limit holds for each act and not for the
        // run. If it fires, the handler set in Begin aborts the program.
        alarm(kLongestPress);
        ++presses_;
        // The turn is watched before the move and the places after it, so a unit that this press
        // put on two hexes is blamed on this press's number. Anything here may leave the battle,
        // which is why IsBattle is asked again at each step.
        WatchTurn();
        if (presses_ % kPressesBetweenTests == 0 && IsBattle()) ClearTheTable();
        IsBattle() ? PlayOn() : BrowseMenus();
        hands_->Wait(dice_.Percent(80) ? 0 : 0.1);
        WatchPlaces();
    }
    int presses() const { return presses_; }
    const QStringList& faults() const { return faults_; }

  private:
    // Each line of the diary tells what the monkey is about to do, so that the last one names the culprit.
    void Note(const QString& deed) {
        const auto& map = GameData::Instance().map;
        const Player* player = IsBattle() ? Turn::now().currPlayer : nullptr;
        // The map is touched only when there is a player, that is in a battle; in the menus there
        // may be no game to ask.
        const QString turn =
            player ? QString("round %1, %2").arg(map->turnCount).arg(player->Name.text()) : "menu";
        diary_.write(QString("%1 %2: %3\n").arg(presses_).arg(turn, deed).toUtf8());
        // Flushed at once, because an abort would lose what is still in the buffer, and that is
        // the line that matters.
        diary_.flush();
    }
    void Blame(const QString& fault) {
        Note("FAULT: " + fault);
        faults_ << QString("%1 (press %2)").arg(fault).arg(presses_);
    }

    // Anywhere

    void PressSomething() {
        // The controls are looked up anew for each press, as the last one may have changed the
        // scene.
        auto controls = hands_->FindControls();
        if (controls.empty()) return;
        Control& control = *dice_.OneOf(controls);
        const auto* button = qobject_cast<Button*>(&control);
        const bool isQuitGame = GameMenu::instance && button == &GameMenu::instance->quitGame;
        // Quitting would end the run before its time, so the press is given up without a note. The
        // text is compared in translation and so holds in whatever language is in use.
        if (isQuitGame || (button && button->text() == Translate("btn-quit"))) return;
        Note("use " + NameOf(control));
        hands_->Use(control);
    }
    void PressSomeKey() {
        static const KeyCode kOthers[] = {KeyCode::Escape,    KeyCode::Escape,     KeyCode::Return,
                                          KeyCode::Space,     KeyCode::Tab,        KeyCode::Delete,
                                          KeyCode::UpArrow,   KeyCode::DownArrow,  KeyCode::LeftArrow,
                                          KeyCode::LeftShift, KeyCode::LeftControl};
        // Of ten draws, 0 to 4 give a letter, 5 and 6 a function key, 7 a digit, and 8 and 9 one
        // of the others. Escape stands twice among those, which doubles its chance. The sums rely
        // on letters, function keys and digits each having consecutive codes.
        const int kind = dice_.Below(10);
        const KeyCode key = kind < 5   ? KeyCode(int(KeyCode::A) + dice_.Below(26))
                            : kind < 7 ? KeyCode(int(KeyCode::F1) + dice_.Below(12))
                            : kind < 8 ? KeyCode(int(KeyCode::Alpha0) + dice_.Below(10))
                                       : dice_.OneOf(kOthers);
        Note("key " + KeyName(key));
        hands_->PressKey(key, dice_.Percent(85) ? 0 : 0.3);
    }
    void ClickSomewhere() {
        // Shares run from 0 to 0.999, so the far edges of the window themselves are never hit.
        const QPointF place(dice_.Below(1000) / 1000.0, dice_.Below(1000) / 1000.0);
        Note(QString("click at %1, %2").arg(place.x()).arg(place.y()));
        hands_->Click(place, dice_.Percent(30));
    }
    void Rest() { hands_->Wait(2); }

    // In the menus

    void BrowseMenus() {
        // Each of the two counters is set back by the other branch, so that it counts the presses
        // of one stay in the menus or in a battle.
        inBattle_ = 0;
        if (MapEditorGO::instance && dice_.Percent(40)) return ClickSomewhere();
        // After the limit the monkey goes on pressing until the main menu is there and nothing
        // loads. The count stays above the limit meanwhile, so the start comes at the first
        // chance.
        if (++inMenu_ > kMenuPresses && MainMenu::instance && !Scenes::IsLoading()) {
            inMenu_ = 0;
            // Without any saves OpenSomeSave gives false, and a scenario is started instead, so
            // this press isn't wasted.
            return dice_.Percent(30) && OpenSomeSave() ? void() : StartSomething();
        }
        dice_.Percent(85) ? PressSomething() : PressSomeKey();
    }
    bool OpenSomeSave() {
        const auto saves = ListSaves();
        if (saves.empty()) return false;
        const QString path = dice_.OneOf(saves).path;
        Note("open " + path);
        OpenSave(QFileInfo(path));
        hands_->Wait(0.2);
        return true;
    }
    void StartSomething() {
        auto files = dice_.Percent(70) ? Utils::GetAllCustomUserMadeMaps() : Utils::GetAllCampaignMaps();
        if (files.empty()) return;
        const QFileInfo file = dice_.OneOf(files);
        // With edits_ set the function always ends here, and no battle is started from a scenario.
        if (edits_ || dice_.Percent(10)) {
            Note("edit " + file.filePath());
            MapFiles::Open(file);
            return hands_->Wait(0.2);
        }
        Note("start " + file.filePath());
        std::shared_ptr<GameData> game;
        try {
            game = ReadScenario(file);
        } catch (const std::exception& error) {
            return Blame(QString("a scenario can't be read: ") + error.what());
        }
        auto& players = game->listOfPlayers;
        // One person in four of five cases, otherwise none to four. With none, the computers play
        // among themselves.
        const int persons = dice_.Percent(80) ? 1 : dice_.Below(5);
        for (auto& player : players) player->IsComputer = true;
        // The same nation may be drawn twice, so this number is an upper limit: three draws among
        // two nations leave at most two persons.
        for (int i = 0; i < persons; ++i) dice_.OneOf(players)->IsComputer = false;
        const auto& first = dice_.OneOf(players);
        // Compares the pointers, so exactly one nation begins, whatever flags the scenario brought
        // along.
        for (auto& player : players) player->IsPlayingFirst = player == first;
        const auto person =
            std::find_if(players.begin(), players.end(), [](auto& player) { return !player->IsComputer; });
        // A campaign is started for the country of a person, so a game with computers alone goes
        // the other way.
        if (person != players.end() && game->map->IsOfficial && dice_.Percent(30)) {
            StartCampaign(game, (*person)->Country.text());
        } else {
            StartStandalone(game, {.isFreeForAll = dice_.Percent(10),
                                   .locksRules = dice_.Percent(10),
                                   .isHotSeat = persons > 1 && dice_.Percent(70)});
        }
        hands_->Wait(0.2);
    }

    // In a battle

    // At the real window a press may slip onto the button that quits.
    static bool IsAskedToQuit() {
        return ConfirmationWindowGO::active && ConfirmationWindowGO::active->description_text.text() ==
                                                   Translate("txt-confirmation quit game");
    }
    void PlayOn() {
        inMenu_ = 0;
        // Answered before all else, as the random answer below says yes three times in four and
        // would end the run.
        if (IsAskedToQuit()) return void(ConfirmationWindowGO::active->no_button.Click());
        if (++inBattle_ > kBattlePresses) return Leave();
        if (ConfirmationWindowGO::active && dice_.Percent(30)) return Answer();
        if (BriefingPanel::instance && BriefingPanel::instance->shown() && dice_.Percent(15))
            return void(BriefingPanel::instance->startResumeButton.Click());
        // The weights add up to 2000, so each is a share of that: a turn is ended in 70 of 2000
        // draws, which is 3.5 percent. A new habit needs only a row here, as the sum is worked out
        // from the table.
        static constexpr struct {
            int weight;
            void (Monkey::*act)();
        } kHabits[] = {{820, &Monkey::Command},      {700, &Monkey::PressSomething},
                       {240, &Monkey::PressSomeKey}, {100, &Monkey::ClickSomewhere},
                       {70, &Monkey::EndTurn},       {60, &Monkey::Rest},
                       {4, &Monkey::Save},           {3, &Monkey::LoadAmidTheBattle},
                       {2, &Monkey::EndTheGame},     {1, &Monkey::Leave}};
        static const int kWeights = std::accumulate(std::begin(kHabits), std::end(kHabits), 0,
                                                    [](int sum, auto& habit) { return sum + habit.weight; });
        // Takes off one weight after another until the rest falls below zero. A draw of 1600
        // leaves 780 after Command and 80 after PressSomething, then turns negative at 240, so a
        // key is pressed. A draw below the sum always ends at some row.
        int choice = dice_.Below(kWeights);
        for (const auto& habit : kHabits) {
            if ((choice -= habit.weight) < 0) return (this->*habit.act)();
        }
    }
    void Answer() {
        auto& question = *ConfirmationWindowGO::active;
        Note("answer " + question.description_text.text().left(60));
        dice_.Percent(75) ? question.yes_button.Click() : question.no_button.Click();
    }
    // Picks a unit, or sends the picked one to a hex or against an enemy.
    void Command() {
        // Clicks on the map are tried only in a person's turn and with no panel open; otherwise a
        // press on some control takes their place.
        const Player* player = Turn::now().currPlayer;
        if (!player || player->IsComputer || InputLock::isUIOpen()) return PressSomething();
        UnitGO* const selected = Selection::now().selectedUnitGO;
        // Even with a unit picked, another is chosen in 30 percent of cases, so that the monkey
        // doesn't stay with one unit that still has aims.
        if (!selected || dice_.Percent(30)) return Pick(*player);
        const TileGO* const aim = AnyAimOf(*selected, dice_);
        aim ? ClickHex(*aim, dice_.Percent(50)) : PressSomething();
    }
    void Pick(const Player& player) {
        std::vector<const UnitGO*> fielded;
        for (const auto& unit : player.ListOfUnits) {
            // Units without a figure on a hex are left out, because the click needs a hex to aim
            // at.
            if (unit->unitGO && !unit->IsReserve && unit->unitGO->tileGO) fielded.push_back(unit->unitGO);
        }
        if (fielded.empty()) return PressSomething();
        const UnitGO& chosen = *dice_.OneOf(fielded);
        Note("pick " + chosen.unit->Name.text());
        const TileGO& hex = *chosen.tileGO;
        // The camera goes there first, since Click takes a place in the window and the hex may lie
        // outside the view. The wait gives it time to arrive.
        CameraGO::instance->MoveCameraToPosition(hex.position(), 0.01f);
        hands_->Wait(0.05);
        // Asked again because the battle may have ended during the wait, and the hex with it.
        if (IsBattle()) ClickHex(hex, false);
    }
    void ClickHex(const TileGO& hex, bool isRight) {
        Note(QString("click hex %1, %2").arg(hex.tile->PosX).arg(hex.tile->PosY));
        // Turns the place on the map into shares of the window, which is what Click expects.
        hands_->Click(CameraGO::instance->WorldToViewportPoint(hex.position()), isRight);
    }
    void EndTurn() {
        const Player* player = Turn::now().currPlayer;
        if (!player || player->IsComputer) return;
        Note("end the turn");
        // While the turn is being handed over, the press goes to that panel's button and leaves
        // the command bar alone.
        if (HandOverPanel::instance->shown()) return void(HandOverPanel::instance->startTurn.Click());
        CommandBar::instance->endTurn.Click();
        // The question may or may not appear. It is answered yes at once, so that the turn doesn't
        // hang on a later random answer.
        if (ConfirmationWindowGO::active) ConfirmationWindowGO::active->yes_button.Click();
    }
    void Save() {
        Note("save");
        QuickSave();
        const auto saves = ListSaves();
        if (saves.empty()) return;
        // Reads the file back instead of checking the running game, so faults that arise in
        // writing or reading show up too.
        for (const QString& fault : FindFaults(*Utils::ReadGame(saves.front().path)))
            Blame("a save holds " + fault);
    }
    void LoadAmidTheBattle() {
        const auto saves = ListSaves();
        // Goes through the game's menu as a player would, while OpenSomeSave opens the file
        // directly. With no saves it stops after the click and leaves the menu open for later
        // presses.
        if (!GameMenu::instance->shown()) GameMenu::instance->ManageInGameMenu();
        GameMenu::instance->saveLoad.Click();
        if (saves.empty() || !SaveMenu::instance->shown()) return;
        const QString path = dice_.OneOf(saves).path;
        Note("load " + path);
        SaveMenu::instance->SetSaveChoice(path);
        SaveMenu::instance->loadButton.Click();
    }
    void EndTheGame() {
        if (Session::now().isOver) return;
        Note("the game ends");
        EndPanel::instance->EndTheGame(dice_.Percent(70) ? GameOutcomes::VICTORY : GameOutcomes::DEFEAT);
    }
    void Leave() {
        // Set back here, because the main menu may take some presses to appear; otherwise PlayOn
        // would leave again at each of them.
        inBattle_ = 0;
        Note("leave");
        GameMenu::instance->GoToMainMenu();
    }

    // Whether the game is still sound

    // Looks for a unit on two hexes after each press: a save that shows the fault may come much later.
    void WatchPlaces() {
        const QString unit = IsBattle() ? FindUnitOnTwoHexes(*GameData::Instance().map) : QString();
        // The old text is compared with the new one, so a fault that lasts for 50 presses is
        // blamed once. The text holds the place as well, so the same unit is blamed again when it
        // is found at another hex.
        if (std::exchange(onTwoHexes_, unit) != unit && !unit.isEmpty()) Blame("on two hexes: " + unit);
    }
    void WatchTurn() {
        const Player* player = IsBattle() ? Turn::now().currPlayer : nullptr;
        const bool isComputers =
            player && player->IsComputer && !Session::now().isOver && Clock::TimeScale() > 0;
        const QString turn =
            isComputers
                ? QString("%1 in round %2").arg(player->Name.text()).arg(GameData::Instance().map->turnCount)
                : QString();
        // The clock starts over with each new name or round, and stays at zero while a person
        // plays, the game is over or time stands still. So only a computer's unbroken turn can
        // pass the limit.
        if (std::exchange(turn_, turn) != turn || !isComputers) {
            turnBegan_ = Clock::Time();
        } else if (Clock::Time() - turnBegan_ > kLongestTurn) {
            Blame("the turn doesn't end: " + turn);
            Leave();
        }
    }
    // Escape has to close all panels, then to open the game's menu, and to close it again.
    void ClearTheTable() {
        // Several panels may lie over each other, so Escape gets up to 30 rounds before it is
        // blamed.
        for (int i = 0; i < 30; ++i) {
            if (!IsBattle()) return;
            if (EndPanel::instance->continue_Button.CanBeUsed()) EndPanel::instance->continue_Button.Click();
            // The end of the game and the handing over of a turn aren't Escape's to close, so the
            // monkey leaves without blame.
            if (EndPanel::instance->shown() || HandOverPanel::instance->shown()) return Leave();
            // Has to be read before the key is pressed. The menu counts as opened by Escape only
            // if nothing was open before; otherwise this round merely closed something.
            const bool wasClear = !InputLock::isUIOpen() && !ConfirmationWindowGO::active;
            hands_->PressKey(KeyCode::Escape, 0.05);
            if (!IsBattle()) return;
            if (!wasClear || !GameMenu::instance->shown()) continue;
            hands_->PressKey(KeyCode::Escape, 0.05);
            // The test is passed once the second Escape has closed the menu. If it hasn't, the
            // loop goes on.
            if (IsBattle() && !GameMenu::instance->shown()) return;
        }
        QStringList open;
        // Gathers the classes of the panels still shown, so that the fault names what stayed open.
        for (auto* panel : Scenes::Root().findChildren<LockingPanel*>()) {
            if (panel->shown()) open << panel->metaObject()->className();
        }
        Blame("Escape doesn't clear the table of " + open.join(", "));
        Leave();
    }

    const bool edits_;  // the monkey edits maps and plays no battles
    // Stands before hands_, because members are built in this order and the hands are given a
    // reference to the dice.
    Dice dice_;
    std::unique_ptr<Hands> hands_;
    QFile diary_;
    QStringList faults_;
    QString turn_, onTwoHexes_;
    double turnBegan_ = 0;
    int presses_ = 0, inMenu_ = 0, inBattle_ = 0;
};

int Play(unsigned seed, double minutes, bool hasWindow, bool edits) {
    const QString diary = QDir::temp().filePath(QString("monkey-%1.txt").arg(seed));
    std::printf("seed %u, diary in %s\n", seed, qPrintable(diary));
    std::fflush(stdout);
    std::map<QString, int> warnings;
    const Log::Listener listener([&](Log::Level level, const QString& text) {
        // Only the first 160 characters tell warnings apart, so long ones that differ at the end
        // are counted together. They are printed but don't change the exit code.
        if (level >= Log::Level::Warning) ++warnings[text.left(160)];
    });
    Scenes::Load(Scene::MainMenu);
    Monkey monkey(seed, hasWindow, edits, diary);
    QElapsedTimer time;
    for (time.start(); double(time.elapsed()) < minutes * 60'000 && !Host::HasQuit();) monkey.Act();
    // Calls off the last alarm, which would otherwise abort the program if closing down took too
    // long.
    alarm(0);
    for (const auto& [text, count] : warnings) std::printf("%5d x %s\n", count, qPrintable(text));
    for (const QString& fault : monkey.faults()) std::printf("FAULT: %s\n", qPrintable(fault));
    std::printf("%d presses, %lld faults\n", monkey.presses(),
                static_cast<long long>(monkey.faults().size()));
    Host::Quit();
    Host::Frame(0);
    return monkey.faults().empty() ? 0 : 1;
}

// The folder belongs to the caller and is deleted with it, so it has to outlive the whole run.
// Both settings come before any scene loads, so that saves land in the folder and the game's
// random numbers repeat with the seed.
void Begin(unsigned seed, const QTemporaryDir& folder) {
    Files::SetDataFolder(folder.path());
    Random::MakeRepeatable(seed);
    std::signal(SIGALRM, [](int) { std::abort(); });  // so that a core dump shows where the program hangs
}

// Text that isn't a number becomes 0, and 0 minutes end a run before its first press. When both
// are given, --loads wins over --damage.
int RunMonkey(const QCommandLineParser& given) {
    const QTemporaryDir folder;
    const unsigned seed = given.value("seed").toUInt();
    const double minutes = given.value("minutes").toDouble();
    Begin(seed, folder);
    if (given.isSet("loads")) return PlayLoads(seed, minutes);
    return given.isSet("damage") ? PlayDamagedFiles(given.value("damage"), seed, minutes)
                                 : Play(seed, minutes, given.isSet("window"), given.isSet("editor"));
}

const DevCommand kMonkey({.name = "monkey",
                          .what = "presses everything and tells what went wrong; PRESET=asan finds more",
                          .options = {{"seed", "the same one presses the same", "n", "1"},
                                      {"minutes", "how long", "n", "10"},
                                      {"window",
                                       "with mouse and keys at the real window, not through the controls"},
                                      {"editor", "in the map editor"},
                                      {"loads", "opens saves at the real window while panels are full"},
                                      {"damage", "plays damaged copies of this stored file instead", "file"}},
                          .run = RunMonkey});

}  // namespace

// Calls look after each act, also after the last. The monkey's own faults aren't reported here,
// and its diary goes with the folder. The folder is declared first, so it is deleted only after
// the monkey has closed the file.
void PlayAround(unsigned seed, double minutes, const std::function<void()>& look) {
    const QTemporaryDir folder;
    Begin(seed, folder);
    Scenes::Load(Scene::MainMenu);
    Monkey monkey(seed, false, false, folder.filePath("diary.txt"));
    QElapsedTimer time;
    for (time.start(); double(time.elapsed()) < minutes * 60'000 && !Host::HasQuit(); look()) monkey.Act();
    alarm(0);
    Host::Quit();
    Host::Frame(0);
}
