// Maps come into the map editor and out of it.
#include "editor/map/map_files.h"

#include "battle/map_go.h"
#include "board/counter_view.h"
#include "core/persistence/scenario_files.h"
#include "core/world/map.h"
#include "core/world/scenario_events.h"
#include "core/world/unread_message.h"
#include "editor/map/editor_notice.h"
#include "editor/map/hand.h"
#include "editor/map/map_editor.h"
#include "editor/map/map_editor_menu.h"
#include "editor/map/map_size.h"
#include "editor/map/tools_panel.h"
#include "editor/map/unsaved_work.h"
#include "host/assets.h"
#include "host/clock.h"
#include "host/input.h"
#include "i18n/localization_manager.h"
#include "menus/file_order.h"
#include "menus/menu.h"
#include "ui/battle/game/game_menu.h"
#include "ui/dialogs.h"
#include "view/camera_go.h"

namespace {

// Checks how maps are made, opened, saved, renamed, resized, tried out and rescued, by working the
// menus and MapFiles and then looking at the files below Path("Maps"). A test brings up the main
// menu with Open, loads a map with OpenNew or OpenFile, and runs the host for a moment so that the
// scene can change. The edited map then lives in GameData, while EditedMap holds its file and
// name; both are static state that the calls under test share. Answer says yes to an open question
// and reports whether there was one, so it serves as an action and as a check.
class MapFilesTest : public MenuTest {
  protected:
    // selectedMap is static and would outlive the test, so the next one would begin with this
    // one's file as its edited map.
    ~MapFilesTest() override { EditedMap::selectedMap.reset(); }

    void OpenNew(const QString& name) {
        Open();
        MapFiles::OpenNew(name, 6, 5);
        Host::RunFor(0.2);
        // A failed ASSERT leaves this helper but not the test that called it, which goes on to its
        // next line.
        ASSERT_TRUE(MapEditorGO::instance);
    }
    // Doesn't insist on the editor being there afterwards, because some tests open files that have
    // to be refused.
    void OpenFile(const QString& file) {
        MapFiles::Open(QFileInfo(Path(file)));
        Host::RunFor(0.2);
    }
    static Map& map() { return *GameData::Instance().map; }
    // Returns false without doing anything when no question is open. Otherwise it clicks yes and
    // lets 0.1 seconds pass for the consequences, so calling it inside an expectation also changes
    // the state.
    static bool Answer() {
        if (!ConfirmationWindowGO::active) return false;
        ConfirmationWindowGO::active->yes_button.Click();
        Host::RunFor(0.1);
        return true;
    }
};

}  // namespace

TEST_F(MapFilesTest, MenuMakesMapsWithinLimits) {
    Open();
    MapEditorMenu& menu = *MapEditorMenu::instance;
    menu.Show();
    struct Case {
        const char *name, *width, *height;
        bool isPossible;
    };
    // The one possible case stands last on purpose of the click below: its values are still in the
    // fields when the map is made, which gives the 6 by 5 map that is checked there.
    for (const Case& one : {Case{"", "6", "5", false},
                            {"Alpine", "0", "5", false},
                            {"Alpine", "-6", "5", false},
                            {"Alpine", "6", "", false},
                            {"Alpine", "6", "501", false},
                            {"../Alpine", "6", "5", false},
                            {"Alpine", "6", "5", true}}) {
        menu.mapName_inputfield.SetValue(one.name);
        menu.inputX.SetValue(one.width);
        menu.inputY.SetValue(one.height);
        Host::RunFor(0.05);
        EXPECT_EQ(menu.newMap_button.CanBeUsed(), one.isPossible) << one.name << one.width << one.height;
    }
    menu.newMap_button.Click();
    Host::RunFor(0.1);
    ASSERT_TRUE(MapEditorGO::instance);
    // Columns and rows count from 0, so (5, 4) is the last tile of a map of 6 by 5.
    EXPECT_TRUE(map().SizeX == 6 && map().SizeY == 5 && map().FindTile(5, 4)->Name == "Plain");
    EXPECT_EQ(map().ScenarioName, "Alpine") << "players read it";
    EXPECT_EQ(GameData::Instance().listOfPlayers.size(), 2u);
}

TEST_F(MapFilesTest, MenuListsOpensAndDeletes) {
    WriteGame("Maps/Old_map.final.sav");
    Open();
    MapEditorMenu& menu = *MapEditorMenu::instance;
    menu.Show();
    Host::RunFor(0.05);
    // Looks the row up afresh on each call and gives null once it is gone, so no pointer to a row
    // is kept across the clicks and the deletion.
    const auto find = [&]() -> ScenarioRow* {
        for (ScenarioRow& row : menu.maps) {
            if (row.choose.text() == "Oldmapfinal") return &row;
        }
        return nullptr;
    };
    ASSERT_TRUE(find());
    EXPECT_FALSE(menu.delete_Button.CanBeUsed());
    EXPECT_TRUE(find()->picture.isEmpty());
    find()->choose.Click();
    Host::RunFor(0.2);
    find()->choose.Click();  // not quick enough to mean more
    Host::RunFor(0.5);
    // The main menu still being there shows that the two slow clicks chose the map without opening
    // it.
    EXPECT_TRUE(MainMenu::instance && menu.modify_button.CanBeUsed());
    EXPECT_FALSE(find()->picture.isEmpty()) << "it was drawn for the sheet beside the list";
    menu.delete_Button.Click();
    EXPECT_TRUE(Answer());
    EXPECT_FALSE(find() || QFileInfo::exists(Path("Maps/Old_map.final.sav")));
}

TEST_F(MapFilesTest, SavingNeverTakesAnotherMapsPlaceUnasked) {
    WriteGame("Maps/Alpine.sav");
    OpenNew("Alpine");
    // The new map is called Alpine like the file that is already there, but it wasn't loaded from
    // it, so the first save has to ask. After the yes that file is the edited map, and the second
    // save goes through without a question.
    MapFiles::SaveTheMap();
    EXPECT_TRUE(Answer());
    EXPECT_TRUE(EditorNotice::instance->shown() && EditorNotice::instance->isGood());
    MapFiles::SaveTheMap();
    EXPECT_FALSE(Answer());  // its own by now

    map().IsOfficial = true;
    MapFiles::SaveMapAs("Copy");
    // Copy.sav doesn't exist yet, so there is no question, and a copy made by a player is no
    // longer official.
    EXPECT_FALSE(Answer() || map().IsOfficial);
    EXPECT_EQ(EditedMap::selectedMap->fileName(), "Copy.sav");
    EXPECT_EQ(map().ScenarioName, "Copy");
    // Saving as Copy 2 makes that the edited map. Copy.sav then counts as another map's file
    // again, though the same author wrote it a moment ago, and going back to it needs a yes.
    MapFiles::SaveMapAs("Copy 2");
    MapFiles::SaveMapAs("Copy");
    EXPECT_TRUE(Answer());
    // A name that leads out of the folder is refused, so the edited map stays Copy.sav.
    MapFiles::SaveMapAs("../Elsewhere");
    EXPECT_EQ(EditedMap::selectedMap->fileName(), "Copy.sav");

    map().Events = {Event::New(1)};  // without a trigger
    MapFiles::SaveTheMap();
    EXPECT_FALSE(EditorNotice::instance->isGood());
    map().Events.clear();
    // The notice finds out during a frame that the flaw is gone, so one has to run before it is
    // looked at.
    Host::Frame(0.02);
    EXPECT_FALSE(EditorNotice::instance->shown()) << "it is solved";
}

TEST_F(MapFilesTest, AMapHasOneNameWhereverItIsRead) {
    // Reads the titles from the files on disk and sorts them, so the expected lists don't depend
    // on the order in which the folder is read.
    const auto titles = [this] {
        QStringList all;
        for (const QFileInfo& file : QDir(Path("Maps")).entryInfoList({"*.sav"})) all << TitleOf(file);
        all.sort();
        return all;
    };
    OpenNew("\"Gelb\": 1940");
    MapFiles::SaveTheMap();
    EXPECT_EQ(titles(), QStringList("\"Gelb\": 1940")) << "no file can be called so";
    // With no usable title inside, the file name has to serve. The quote, the colon and the blank
    // between Gelb and 1940 come back as three blanks, because a file name can't keep the first
    // two.
    for (const char* title : {Map::UNTITLED, " "}) {
        map().ScenarioName = title;
        EXPECT_EQ(MapFiles::NameOf(map()), EditedMap::mapName);
        MapFiles::SaveTheMap();
        EXPECT_EQ(titles(), QStringList("Gelb   1940")) << "its file has a name";
    }
    map().ScenarioName = "Beyond the Alps";
    // A changed title leads to a new file here, while SaveTheMap would have written to the file of
    // the edited map.
    MapFiles::SaveMapAs(MapFiles::NameOf(map()));
    EXPECT_EQ(titles(), QStringList({"Beyond the Alps", "Gelb   1940"})) << "the first map stays";
    MapFiles::SaveMapAs("Alps: 2_b");
    EXPECT_EQ(map().ScenarioName, "Alps: 2_b");
    EXPECT_TRUE(titles().contains("Alps: 2 b"));
    // The list shows the underscore as a blank, so the campaign lookup has to accept the title as
    // it is shown and as it was written.
    for (const char* title : {"Alps: 2 b", "Alps: 2_b"}) {
        EXPECT_TRUE(Utils::FindNextCustomCampaignScenario(title)) << "campaigns go on with it";
    }
    // The file is renamed behind the editor's back. The title inside is still \"Alps: 2_b\", yet
    // the new file name wins, and the count of three shows that the old title isn't listed beside
    // it.
    QFile::rename(Path("Maps/Alps_ 2_b.sav"), Path("Maps/Alps of a_friend.sav"));
    EXPECT_TRUE(titles().contains("Alps of a friend") && titles().size() == 3) << "the latest name";

    map().ScenarioName = "Campaign of Poland";  // as that of a resized copy
    MapFiles::SaveTheMap();
    // Known titles are shown in the current language but looked up by the English one as well. The
    // language is global, so it is set back to English before the next titles are compared.
    LocalizationManager::SetLanguage(GameLanguages::DE);
    EXPECT_TRUE(titles().contains("Polenfeldzug")) << "as in the battle";
    EXPECT_TRUE(Utils::FindNextCustomCampaignScenario("Campaign of Poland"));
    LocalizationManager::SetLanguage(GameLanguages::EN);

    MapFiles::SaveMapAs("New scenario - 09-05-1940 10h30");  // as the generator calls its files
    for (const char* title : {"Scenario: May 1940", "Fall Gelb"}) {
        map().ScenarioName = title;
        MapFiles::SaveTheMap();
        // The expected value changes with the round: false for \"Scenario: May 1940\", which the
        // generator could have written itself, and true for \"Fall Gelb\", which somebody must
        // have chosen.
        EXPECT_EQ(titles().contains(title), map().ScenarioName == "Fall Gelb")
            << "nobody has named the first";
        LocalizationManager::SetLanguage(GameLanguages::DE);
        EXPECT_EQ(titles().contains(title), map().ScenarioName == "Fall Gelb") << "in no language";
        LocalizationManager::SetLanguage(GameLanguages::EN);
    }
}

TEST_F(MapFilesTest, PackagedMapsAreCopied) {
    const QTemporaryDir content;
    WriteGame("Winter.sav");
    QDir(content.path()).mkpath("Standalone Scenarios");
    const QString packaged = content.filePath("Standalone Scenarios/Winter.sav");
    // WriteGame writes below Path, so the file is moved from there into the folder that plays the
    // game's content.
    ASSERT_TRUE(QFile::rename(Path("Winter.sav"), packaged));
    // Kept to compare at the end of the first half: saving must go to the Maps folder and leave
    // the time of the packaged file as it was.
    const QDateTime written = QFileInfo(packaged).lastModified();
    Open();
    MapFiles::Open(QFileInfo(packaged));
    Host::RunFor(0.2);
    Assets::SetContentFolder(content.path());
    map().IsOfficial = true;
    MapFiles::SaveTheMap();
    EXPECT_EQ(EditedMap::selectedMap->absoluteFilePath(), Path("Maps/Winter.sav"));
    EXPECT_FALSE(map().IsOfficial);
    EXPECT_EQ(QFileInfo(packaged).lastModified(), written);

    EditedMap::selectedMap = QFileInfo(packaged);
    EditedMap::mapName = map().ScenarioName = "Europe 1943";
    // In the second round the title already is \"Europe 1943: Mine\". It has to become \"Europe
    // 1943: Yours\", so the old addition is replaced while the part before the colon stays.
    for (const char* name : {"Mine", "Yours"}) {
        MapFiles::SaveMapAs(name);
        EXPECT_EQ(map().ScenarioName, QString("Europe 1943: ") + name) << "rules read the theatre in it";
    }
    // The content folder is a static setting, and the temporary folder it points to is deleted
    // when this test ends.
    Assets::SetContentFolder({});
}

TEST_F(MapFilesTest, LockedAndBrokenOnesAreRefused) {
    World world(3, 3);
    world.nation("Finland");
    world.game.offlinePBEM = true;
    world.game.SaveData(Path("Maps/Hot seat.sav"));
    Open();
    OpenFile("Maps/Hot seat.sav");
    EXPECT_TRUE(MainMenu::instance && Scenes::Root().Find<MessageBoxGO>()) << "no tool is offered for it";

    Files::Write(Path("Maps/Broken.sav"), "no map");
    // The expected error has to be announced before the file is opened, since opening is what
    // reports it.
    errors.Expect("corrupted");
    OpenFile("Maps/Broken.sav");
    EXPECT_TRUE(MainMenu::instance && Scenes::Root().Find<MessageBoxGO>());
}

TEST_F(MapFilesTest, SavedGamesBecomeScenarios) {
    WriteGame("Maps/Berlin.sav");
    Open();
    OpenFile("Maps/Berlin.sav");
    GameData& game = GameData::Instance();
    // This reference is used again after the conversion, which therefore has to clear the player
    // in place and not put a new one in the list.
    Player& finland = *game.TryFindPlayerByName("Finland");
    map().turnCount = 9;
    finland.TotalUnitsLost = finland.XP = 7;
    finland.MoneyAmount = 300;
    map().listOfUnitsThatNeedToBeKilled.insert(std::make_shared<Unit>(), true);
    game.unreadMessages = {std::make_shared<UnreadMessage>()};  // of the former war
    MapFiles::ResetSaveToPlayableMap();
    EXPECT_TRUE(game.unreadMessages.empty());
    EXPECT_TRUE(QFileInfo::exists(Path("Maps/Berlin_converted.sav")));
    EXPECT_TRUE(map().turnCount == 0 && finland.TotalUnitsLost == 0 && finland.XP == 0);
    // Money belongs to the scenario and stays, while losses, experience, turns and messages are
    // traces of the war that was played.
    EXPECT_EQ(finland.MoneyAmount, 300);
    EXPECT_TRUE(map().listOfUnitsThatNeedToBeKilled.empty()) << "nobody could destroy it again";
    // Converting a second time keeps the name and doesn't add another \"_converted\" to it.
    MapFiles::ResetSaveToPlayableMap();
    EXPECT_EQ(EditedMap::mapName, "Berlin_converted");
}

TEST_F(MapFilesTest, PlaytestLeadsBack) {
    for (const char* file : {"Maps/Berlin.sav", "Maps/Other.sav"}) WriteGame(file);
    Open();
    OpenFile("Maps/Berlin.sav");
    // This edit is never saved by the test, so finding it after the battle shows that the playtest
    // carries unsaved work there and back.
    map().FindTile(0, 3)->CityName = "New town";
    CameraGO::instance->SetZoom(7);
    MapFiles::PlaytestMap();
    Host::RunFor(0.2);
    ASSERT_TRUE(MapGO::instance && GameData::Instance().isFromMapEditor);
    EXPECT_EQ(map().FileName, "Berlin") << "its saves are called so";
    // The battle moves on to turn 5, but the editor has to come back with the map as it was
    // before, at turn 1.
    map().turnCount = 5;
    CounterView::now().isNATO = CounterView::now().showAirUnit = true;
    GameMenu::instance->Show();
    GameMenu::instance->mapEditor.Click();
    Host::RunFor(0.2);
    ASSERT_TRUE(MapEditorGO::instance);
    EXPECT_TRUE(map().turnCount == 1 && map().FindTile(0, 3)->CityName == "New town");
    EXPECT_EQ(CameraGO::instance->orthographicSize, 7);
    EXPECT_FALSE(CounterView::now().isNATO || CounterView::now().showAirUnit)
        << "the author sees his own map";

    // This time the battle is left by opening another map. The zoom of 7 remembered for the way
    // back to Berlin must not be applied to it.
    MapFiles::PlaytestMap();
    Host::RunFor(0.2);
    OpenFile("Maps/Other.sav");
    ASSERT_EQ(EditedMap::mapName, "Other");
    EXPECT_NE(CameraGO::instance->orthographicSize, 7) << "there the author hasn't looked yet";
}

TEST_F(MapFilesTest, ResizedCopyIsOpened) {
    OpenNew("Alpine");
    // Finds the panel anew each time, because the resized copy is opened as a new scene and a
    // pointer from before could be stale.
    const auto tools = [] { return Scenes::Root().Find<ToolsPanel>(); };
    tools()->Show();
    Hand::now().paintMode = PaintMode::UNIT_REMOVAL;
    SideRow& west = tools()->sides[2];
    // Three columns are asked for and four are added, so the width becomes 6 + 4 = 10. The former
    // column 0 is then column 4, which is why Plain is expected there and sea at column 0.
    west.count.SetValue("3");
    Host::RunFor(0.05);
    EXPECT_TRUE(west.add.tooltip().contains("10 x 5")) << "in the west columns go in pairs";
    west.add.Click();
    Host::RunFor(0.2);
    ASSERT_TRUE(MapEditorGO::instance);
    EXPECT_TRUE(Hand::now().HoldsTool() && tools()->shown()) << "the author goes on";
    EXPECT_EQ(EditedMap::selectedMap->fileName(), "Alpine_resized_10x5.sav");
    EXPECT_TRUE(map().SizeX == 10 && map().FindTile(0, 0)->enumType == TileTypes::SEA);
    EXPECT_EQ(map().FindTile(4, 0)->Name, "Plain");

    ResizeEditedMap(MapSide::UP, 1);
    Host::RunFor(0.2);
    EXPECT_EQ(EditedMap::selectedMap->fileName(), "Alpine_resized_10x5_resized_10x6.sav");
    EXPECT_EQ(map().ScenarioName, "Alpine") << "its author's title stays";
    Open();
    MapEditorMenu::instance->Show();
    Host::RunFor(0.2);
    // Both copies carry the title Alpine, so the list adds the file name in brackets to tell them
    // apart.
    for (const char* title : {"Alpine (Alpine_resized_10x5)", "Alpine (Alpine_resized_10x5_resized_10x6)"}) {
        EXPECT_TRUE(::Find(MapEditorMenu::instance->maps, &ScenarioRow::choose, title)) << title;
    }
}

TEST_F(MapFilesTest, MenuDatesGeneratedWarsAsTheLanguageDoes) {
    WriteGame("Maps/New scenario - 02-01-2027 07h02.sav");
    Open();
    PlayerSettings::Instance().SetLanguage(GameLanguages::DE);
    MapEditorMenu::instance->Show();
    Host::RunFor(0.05);
    // The day comes first in the file name, so 02-01-2027 is the second of January and not the
    // first of February.
    EXPECT_TRUE(::Find(MapEditorMenu::instance->maps, &ScenarioRow::choose, "Szenario: 2. Jan. 2027, 07:02"));
    PlayerSettings::Instance().SetLanguage(GameLanguages::EN);
}

TEST_F(MapFilesTest, UnsavedWorkIsKeptWhileOneWorks) {
    const QString copy = Path("Maps/Alpine (not saved).sav");
    // Closes the question instead of answering it, so the editor stays open and the test can go
    // on. It relies on quitting to ask even when nothing was changed; without an open question
    // there would be no window to read.
    const auto question = [] {
        MapFiles::QuitToMainMenu();
        const QString text = ConfirmationWindowGO::active->description_text.text();
        ConfirmationWindowGO::active->Close();
        return text;
    };
    OpenNew("Alpine");
    // Thirty seconds are enough for the editor to write its copy of unsaved work, as the same wait
    // shows further down after an edit.
    Host::RunFor(30);
    EXPECT_FALSE(QFileInfo::exists(copy) || question().contains("lost")) << "nothing was done";
    map().FindTile(1, 1)->CityName = "Davos";
    EXPECT_TRUE(question().contains("lost"));
    Host::RunFor(30);
    EXPECT_TRUE(QFileInfo::exists(copy)) << "or it would be lost with the program";
    MapFiles::SaveTheMap();
    EXPECT_FALSE(QFileInfo::exists(copy) || question().contains("lost"));

    map().FindTile(1, 1)->CityName = "Sion";
    Host::RunFor(30);
    // Here the author picks the very name of the copy. A save normally removes the copy, but now
    // that file is the map itself and has to survive.
    MapFiles::SaveMapAs("Alpine (not saved)");
    EXPECT_TRUE(Answer() && QFileInfo::exists(copy)) << "it is the map now";
    MapFiles::SaveMapAs("Alpine");
    Answer();

    Files::Write(copy, "of a program that was killed");
    map().FindTile(1, 1)->CityName = "Chur";
    // Quitting has to write the copy at once, without the usual wait. The name is taken by a copy
    // from another run, so the new one gets the number 2 and the old one keeps its content.
    Host::Quit();
    Host::Frame(0.02);
    EXPECT_EQ(Files::Read(copy), "of a program that was killed");
    EXPECT_TRUE(QFileInfo::exists(Path("Maps/Alpine (not saved) 2.sav")));
    EXPECT_TRUE(UnsavedWork::FindCopy()) << "the main menu leads to it";
}

TEST_F(MapFilesTest, ARescuedMapGoesOnUnderItsOwnName) {
    const QString copy = Path("Maps/Alpine (nicht gespeichert).sav");
    WriteGame("Maps/Alpine.sav");
    OpenNew("Alpine");
    // The name of the map is stored inside the save, so it can be found again although the file
    // name carries a German addition.
    GameData::Instance().unsavedMap = "Alpine";
    GameData::Instance().SaveData(copy);  // as a program that was killed leaves it, in whatever language
    const auto goOn = [&] {
        MapFiles::Open(*UnsavedWork::FindCopy());
        Host::RunFor(0.2);
        return EditedMap::mapName;
    };
    const auto leave = [] {
        MapFiles::QuitToMainMenu();
        const bool tellsOfLoss = ConfirmationWindowGO::active->description_text.text().contains("lost");
        Answer();
        return tellsOfLoss;
    };
    EXPECT_EQ(goOn(), "Alpine");
    // Nothing was changed since the rescue, so no loss is announced, but the copy must stay on
    // disk.
    EXPECT_FALSE(leave());
    ASSERT_TRUE(UnsavedWork::FindCopy()) << "nothing else has what is in it";
    goOn();
    map().FindTile(1, 1)->CityName = "Chur";
    Host::RunFor(30);
    EXPECT_EQ(QDir(Path("Maps")).count(), 4) << "., .., the map and one copy, though it is rescued again";
    // Holds the copy with Chur in it, because leaving the editor puts the file back to what was
    // rescued first. Written back below, it stands for a program that was killed a second time.
    const QByteArray rescuedAgain = Files::Read(copy);
    EXPECT_TRUE(leave());
    goOn();
    EXPECT_TRUE(map().FindTile(1, 1)->CityName.isEmpty()) << "only that is lost";
    leave();

    Files::Write(copy, rescuedAgain);
    EXPECT_EQ(goOn(), "Alpine");
    EXPECT_EQ(map().FindTile(1, 1)->CityName, "Chur");
    MapFiles::SaveTheMap();
    EXPECT_TRUE(Answer()) << "the map may be newer";
    EXPECT_FALSE(UnsavedWork::FindCopy());
    EXPECT_EQ(EditedMap::selectedMap->fileName(), "Alpine.sav");
}

TEST_F(MapFilesTest, WhatCannotBeSavedYetIsKept) {
    OpenNew("Alpine");
    map().Events = {Event::New(1)};  // without a trigger
    map().FindTile(1, 1)->CityName = "Chur";
    MapFiles::SaveTheMap();
    EXPECT_TRUE(EditorNotice::instance->error_Description.text().startsWith("The map could not be saved."));
    map().FindTile(1, 1)->CityName = "Sion";
    // The wait is long enough for another copy to be written, and the yes below gives up what was
    // done since the failed save. So Sion goes and Chur stays.
    Host::RunFor(30);
    MapFiles::QuitToMainMenu();
    Answer();
    ASSERT_TRUE(UnsavedWork::FindCopy());
    MapFiles::Open(*UnsavedWork::FindCopy());
    Host::RunFor(0.2);
    EXPECT_EQ(map().FindTile(1, 1)->CityName, "Chur") << "as it was when it was to be saved";
}

TEST_F(MapFilesTest, WhatTheDiskRefusesIsKeptBesideIt) {
    errors.Expect("when writing save data to disk");
    // A folder with the name of the file makes the write fail on any system, so it has to be there
    // before the save.
    QDir().mkpath(Path("Maps/Alpine.sav"));  // a folder
    OpenNew("Alpine");
    map().FindTile(1, 1)->CityName = "Chur";
    MapFiles::SaveTheMap();
    Answer();
    EXPECT_TRUE(EditorNotice::instance->error_Description.text().startsWith("The map could not be saved."));
    MapFiles::QuitToMainMenu();
    Answer();
    EXPECT_TRUE(UnsavedWork::FindCopy());
}

TEST_F(MapFilesTest, TimeCountsWhileTheHandMoves) {
    OpenNew("Alpine");
    map().CreationTotalTime = 0;
    for (int second = 0; second < 5; ++second) {
        // The position differs in each of the first three rounds, so the mouse really moves. Five
        // rounds of a little over a second pass, and the two without movement don't count, which
        // leaves 3.
        if (second < 3) Input::MoveMouse({double(second) + 1, 0});
        Host::RunFor(1.02);
    }
    EXPECT_EQ(map().CreationTotalTime, 3);
}
