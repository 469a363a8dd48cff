/*
 * Drives saving, loading and automatic saving against a small battle on a simulated host. The
 * tests put files into the saves folder or work the menu's field and buttons as a player would,
 * and then compare the folder, the menu's list and the running game. Menu, settings, game data and
 * current turn are shared singletons, so the fixture resets the settings and prepares the battle
 * before it shows the menu. The menu's list takes in outside files as host time passes, hence the
 * runs of the host before it is checked.
 */
#include "base/files.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/persistence/save_files.h"
#include "core/players/turn.h"
#include "host/controls/tooltip_host.h"
#include "host/scenes.h"
#include "menus/loading_screen.h"
#include "menus/open_battle.h"
#include "menus/saves_menu.h"
#include "online/client/left_battle.h"
#include "ports/dialogs.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "support/press_key.h"
#include "support/small_disk.h"
#include "ui/battle/game/save_when_left.h"
#include "ui/dialogs.h"

#include <gtest/gtest.h>

namespace {

class Saves : public HostTest {
  protected:
    Saves() {
        PlayerSettings::Reset();
        field.nation("Finland").nation("Sweden");
        menu->Show();
    }

    // The default bytes are no valid save, which is enough where a file only has to be listed,
    // renamed or deleted. The time is set after the bytes are written, because writing would set
    // it to the present again.
    void Write(const QString& name, int minutesOld, const QByteArray& bytes = "no game") {
        const QString path = Path(name);
        Files::Write(path, bytes);
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadWrite));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-60 * minutesOld), QFile::FileModificationTime);
    }
    static QString Path(const QString& name) { return SavesFolder() + '/' + name + ".sav"; }
    static bool Exists(const QString& name) { return QFileInfo::exists(Path(name)); }
    static void Answer() { ConfirmationWindowGO::active->yes_button.Click(); }
    // The result of the click is not checked here, since some callers expect a question first or
    // no save at all.
    void SaveAs(const QString& name) {
        menu->inputField.SetValue(name);
        Host::Frame(0.02);
        menu->saveButton.Click();
    }

    Battlefield field{3, 3};
    SaveMenu* menu = SaveMenu::instance;
};

}  // namespace

TEST_F(Saves, ABattleShowsItsOwnGameUntilTheLoadedOneOpens) {
    SaveAs("Kollaa");
    const MapGO* const before = MapGO::instance;
    OpenSave(QFileInfo(Path("Kollaa")));
    // Ends at the first frame that shows a new map, or after ten frames; the assertion after the
    // loop tells the two apart.
    for (int frame = 0; frame < 10 && MapGO::instance == before; ++frame) {
        EXPECT_EQ(Board::instance->hexes()[0].tile, &field.at(0, 0)) << "it is still drawn and played";
        Host::Frame(0.02);
    }
    ASSERT_NE(MapGO::instance, before);
    EXPECT_EQ(Board::instance->hexes()[0].tile, &field.at(0, 0));
}

TEST_F(Saves, AreGroupedByFolderAndTheNewestComeFirst) {
    Write("old", 9);
    Write("new", 1);
    Write("Zeta/z", 2);
    Write("Alpha/a", 3);
    Files::Write(SavesFolder() + "/shout.SAV", "no game");
    QStringList names;
    for (const SavedGame& save : ListSaves()) names << save.folder + ':' + save.name;
    // Files directly in the saves folder lead, newest first, and subfolders follow by name: a is a
    // minute older than z, yet Alpha precedes Zeta. The file with the extension in capitals is
    // left out.
    EXPECT_EQ(names.join(' '), ":new :old Alpha:a Zeta:z");

    Host::RunFor(0.6);
    EXPECT_EQ(menu->saves.length(), 6) << "two of them are headings";
}

TEST_F(Saves, AListThatRefreshesKeepsWhatIsTypedAndChosen) {
    Write("Tolvajärvi", 5);
    Host::RunFor(0.6);
    menu->SetSaveChoice(Path("Tolvajärvi"));
    // Differs from the chosen save's name, so a refresh that filled the field from the choice
    // would be noticed.
    menu->inputField.SetValue("Kollaa");
    Write("Autosave 1", 0);
    Host::RunFor(0.6);
    EXPECT_EQ(menu->saves.length(), 2);
    // The newer autosave takes place 0 and pushes the older file to 1; the choice follows the
    // file, not the place.
    EXPECT_EQ(menu->selectedPlace(), 1);
    EXPECT_EQ(menu->inputField.value(), "Kollaa");
}

TEST_F(Saves, TheRunningGameIsSavedAndReplacesAFileOnlyWhenAsked) {
    SaveAs("../../Kollaa");
    ASSERT_EQ(ListSaves().size(), 1u) << "a typed name stays in the folder";
    const QString name = ListSaves()[0].name;
    EXPECT_EQ(menu->inputField.value(), "");

    Write("Summa", 5);
    SaveAs("Summa");
    EXPECT_EQ(Files::Read(Path("Summa")), "no game");
    Answer();
    EXPECT_NE(Files::Read(Path("Summa")), "no game");
    SaveAs("  ");
    EXPECT_EQ(ListSaves().size(), 2u);
}

TEST_F(Saves, AreRenamedAndDeleted) {
    Write("Summa", 5);
    Write("Kollaa", 6);
    Host::RunFor(0.6);
    menu->SetSaveChoice(Path("Summa"));
    menu->inputField.SetValue("Kollaa");
    menu->RenameSave();
    EXPECT_TRUE(Exists("Summa") && Exists("Kollaa")) << "the name is taken";
    menu->inputField.SetValue("Viipuri");
    menu->RenameSave();
    EXPECT_TRUE(Exists("Viipuri") && !Exists("Summa"));
    // A rename leaves the file's time alone, so this save, five minutes old, still stands above
    // Kollaa with six, and it stays chosen under its new name.
    EXPECT_EQ(menu->selectedPlace(), 0);

    menu->inputField.SetFocused(true);
    PressKey(KeyCode::Delete);
    EXPECT_FALSE(Dialogs::IsConfirmationWindowOpen()) << "it was meant for the name";
    menu->inputField.SetFocused(false);
    PressKey(KeyCode::Delete);
    ASSERT_TRUE(Dialogs::IsConfirmationWindowOpen());
    Answer();
    EXPECT_FALSE(Exists("Viipuri"));
    EXPECT_TRUE(Exists("Kollaa"));
    EXPECT_EQ(menu->selectedPlace(), -1);
}

TEST_F(Saves, WhoeverHasSavedOrRenamedReadsNoRefusal) {
    const TooltipHost tooltip;
    // The pointer rests on the button throughout. Saving empties the name field, which can give
    // the button a reason to refuse, and that reason must not pop up unasked.
    menu->saveButton.SetHovered(true);
    SaveAs("Summa");
    EXPECT_EQ(tooltip.text(), "");
    menu->saveButton.SetHovered(false);
    menu->SetSaveChoice(Path("Summa"));
    menu->inputField.SetValue("Viipuri");
    Host::Frame(0.02);
    menu->renameButton.SetHovered(true);
    EXPECT_TRUE(menu->renameButton.Click());
    Host::Frame(0.02);
    EXPECT_EQ(tooltip.text(), "");
    menu->renameButton.SetHovered(false);
    menu->renameButton.SetHovered(true);
    EXPECT_NE(tooltip.text(), "") << "now the player asks";
}

// A message avoids what was pressed last, which now belongs to the menu that is gone.
TEST_F(Saves, NewsOfALoadedTurnLeavesItsBriefingInSight) {
    const auto givesWay = [] { return Scenes::Root().Find<MessageBoxGO>()->givesWay; };
    LeftBattle::last().newsOfTurn = "info-turn not checked";
    Scenes::Load(Scene::Game);
    Host::Frame(0.02);
    EXPECT_FALSE(givesWay());
    // The first box has to be gone before the second is shown, or the look-up could find the wrong
    // one.
    Scenes::Root().Find<MessageBoxGO>()->Destroy();
    Host::Frame(0.02);
    Dialogs::ShowMessage("The disk is full.", Dialogs::kUntilRead);
    EXPECT_TRUE(givesWay());
}

TEST_F(Saves, AQuickSecondClickLoads) {
    SaveAs("Kollaa");
    Rules::Impose({});  // the rules of the running game are not those of the loaded one
    menu->SetSaveChoice(Path("Kollaa"));
    // Two choices of one save 0.3 seconds apart count as separate clicks. The third follows the
    // second with no time between them and so starts the load.
    Host::RunFor(0.3);
    menu->SetSaveChoice(Path("Kollaa"));
    EXPECT_FALSE(LoadingScreen::instance->shown());
    menu->SetSaveChoice(Path("Kollaa"));
    EXPECT_TRUE(LoadingScreen::instance->shown());
    bool isLoaded = false;
    // How the game was opened is read at the very moment of the scene change. The listener refers
    // to isLoaded and is removed before that variable goes out of scope.
    const int listener = Scenes::onChanged +=
        [&](Scene, Scene) { isLoaded = GameData::Instance().opening == Opening::Resumed; };
    Host::RunUntil([&] { return isLoaded; }, 10);
    Scenes::onChanged.Remove(listener);
    EXPECT_TRUE(isLoaded);
    EXPECT_TRUE(Rules::now().fogOfWar);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
}

TEST_F(Saves, TheGameIsKeptWhenThePlayerLeavesTheWindow) {
    Turn::now().currPlayer = &field.player("Finland");
    // Focus is gained before each loss, so that the loss is a change the program can react to.
    Host::SetFocus(true);
    PlayerSettings::Instance().AutosaveOnFocusLost = false;
    Host::SetFocus(false);
    EXPECT_FALSE(Exists("Autosave"));
    Host::SetFocus(true);
    PlayerSettings::Instance().AutosaveOnFocusLost = true;
    Host::SetFocus(false);
    EXPECT_TRUE(Exists("Autosave"));
}

// After an evening with several wars no save has taken the place of another war's, nor of one of its own war
// that had gone on longer.
TEST_F(Saves, EachGameThatIsLeftHasASaveOfItsOwn) {
    Turn::now().currPlayer = &field.player("Finland");
    GameData& game = GameData::Instance();
    game.map->FileName = "Kollaa";
    QDateTime now = QDateTime::currentDateTime();
    // Leaves a battle once and returns the name of its save. The war number becomes the weather
    // seed, which tells wars apart here. A game opened from a save takes over the leftAs stored in
    // it; an empty openedFrom stands for a game without one.
    const auto leave = [&](int war, int turn, const QString& openedFrom = {}, int minutes = 0) {
        // A turn counts as ten minutes of 60'000 units each: turn 10 with minutes at -5 gives 95
        // minutes, or 5,700,000, between the 90 of turn 9 and the 100 of turn 10.
        game.map->timePlayed = float((turn * 10 + minutes) * 60'000);
        game.map->WeatherSeed = war;
        game.map->turnCount = turn;
        game.leftAs = openedFrom.isEmpty() ? QString() : Utils::ReadGame(Path(openedFrom))->leftAs;
        Host::SetFocus(true);
        Host::SetFocus(false);
        QFile save(Path(game.leftAs));
        now = now.addSecs(1);  // two saves need different times, however short a file system's moment is
        EXPECT_TRUE(save.open(QFile::ReadWrite) && save.setFileTime(now, QFile::FileModificationTime));
        return game.leftAs;
    };
    const QString first = leave(1, 9);
    EXPECT_EQ(first, "Autosave - Kollaa");
    const QString second = leave(2, 2);
    EXPECT_EQ(second, "Autosave - Kollaa (2)");
    EXPECT_EQ(leave(1, 10, first), first) << "continued and left again";
    // The file already holds just as much time played, so overwriting it loses nothing.
    EXPECT_EQ(leave(2, 2), second) << "begun anew from a save of the same turn";
    // At 95 minutes this game is behind the 100 stored for the same war, so it needs a new file.
    EXPECT_EQ(leave(1, 10, {}, -5), "Autosave - Kollaa (3)") << "from a save of its turn's first minute";
    const QString earlier = leave(1, 5);
    EXPECT_EQ(earlier, "Autosave - Kollaa (4)") << "from an old save: the tenth turn stays";
    EXPECT_EQ(Utils::ReadGame(Path(first))->map->turnCount, 10);

    // A save that the player has renamed is never overwritten.
    ASSERT_TRUE(QFile::rename(Path(first), Path("before the river")));
    // This game stands at 110 minutes and the fourth save of the same war at 50, so the longer
    // game may replace that one.
    EXPECT_EQ(leave(1, 11, "before the river"), earlier);
    EXPECT_TRUE(Exists("before the river"));

    // Two games that were hosted from one save.
    game.openTurn = "one Mika";
    const QString online = leave(3, 2);
    game.openTurn = "another Mika";
    // Seed, turn and time are equal, so openTurn alone has to keep the two apart.
    EXPECT_NE(leave(3, 2), online);
}

TEST_F(Saves, LoadingKeepsTheRunningGameAndWhatIsLoaded) {
    Turn::now().currPlayer = &field.player("Finland");
    GameData::Instance().map->FileName = "Kollaa";
    GameData::Instance().map->turnCount = 5;
    GameData::Instance().map->timePlayed = 1;
    Host::SetFocus(false);
    GameData::Instance().map->turnCount = 8;
    // Opening a save first keeps the running game. Its usual file is the very one being loaded, so
    // turn 8 goes to a second file and turn 5 can still be read.
    OpenSave(QFileInfo(Path("Autosave - Kollaa")));
    Host::RunFor(0.5);
    EXPECT_EQ(GameData::Instance().map->turnCount, 5);
    EXPECT_EQ(GameData::Instance().leftAs, "Autosave - Kollaa");
    EXPECT_EQ(Utils::ReadGame(Path("Autosave - Kollaa"))->map->turnCount, 5);
    EXPECT_EQ(Utils::ReadGame(Path("Autosave - Kollaa (2)"))->map->turnCount, 8);
}

TEST_F(Saves, AFullDiskKeepsNobodyInABattle) {
    Turn::now().currPlayer = &field.player("Finland");
    errors.Expect("when writing save data to disk");
    const SmallDisk disk(100);
    bool hasLeft = false;
    // The callback does the leaving. When the save fails it is held back until the player has
    // answered the question, and a yes lets him go without a save.
    SaveWhenLeft::Leave([&] { hasLeft = true; });
    EXPECT_FALSE(hasLeft);
    ASSERT_TRUE(ConfirmationWindowGO::active);
    EXPECT_TRUE(ConfirmationWindowGO::active->description_text.text().contains("Autosave"));
    Answer();
    EXPECT_TRUE(hasLeft);
}

TEST_F(Saves, AFullDiskIsToldUntilThePlayerHasReadIt) {
    errors.Expect("when writing save data to disk");
    const SmallDisk disk(100);
    SaveAs("Kollaa");
    Host::RunFor(20);
    EXPECT_TRUE(Scenes::Root().Find<MessageBoxGO>());
}

TEST_F(Saves, ClosingTheProgramKeepsTheRunningTurn) {
    Turn::now().currPlayer = &field.player("Finland");
    Host::Quit();
    Host::Frame(0.02);
    EXPECT_TRUE(Exists("Autosave"));
}

TEST_F(Saves, AFailedLoadSaysWhyAndLeavesTheGame) {
    Write("broken", 1);
    Host::RunFor(0.6);
    // Compared by address at the end: the same object means that the failed load has not replaced
    // the running game.
    const Map* map = GameData::Instance().map.get();
    errors.Expect("Compressed save is corrupted");
    menu->SetSaveChoice(Path("broken"));
    menu->Load();
    // Created after Load and still expected to catch the message, because the failure is reported
    // in the frames that follow.
    PortRecorder recorder;
    Host::RunFor(0.2);
    EXPECT_EQ(recorder.calls().filter("Dialogs::ShowMessage").size(), 1);
    EXPECT_FALSE(LoadingScreen::instance->shown() || Scenes::IsLoading());
    EXPECT_EQ(GameData::Instance().map.get(), map);
}
