/*
 * Runs games and unit catalogues through saving, loading and repair in a temporary data folder.
 * The fixture builds a small world with one nation and collects the log lines, so a test can check
 * the file, the world and the log after a call. Damaged or unplayable data must raise an error and
 * leave the current game as it was, while lesser contradictions are mended by SetData. The later
 * tests cover which save is offered to continue, which depends on file times and on remembered
 * ends of wars and turns.
 */
#include "base/files.h"
#include "base/log.h"
#include "core/content/official_catalogues.h"
#include "core/persistence/file_note.h"
#include "core/persistence/object_blob.h"
#include "core/persistence/reason.h"
#include "core/persistence/save_files.h"
#include "core/settings/player_settings.h"
#include "core/world/scenario_events.h"
#include "i18n/translate.h"
#include "ports/mods.h"
#include "ports/peers.h"
#include "support/world.h"

#include <QDir>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class Saves : public testing::Test {
  protected:
    Saves() {
        Files::SetDataFolder(folder.path());
        // The body runs after all members exist, so the world is built with the data folder
        // already pointing at the temporary one.
        world.nation("Finland").town("Viipuri", 1, 1).unit("Ski troops", 1, 2);
        world.map().turnCount = 1;
        world.player("Finland").IsPlayingFirst = true;
        world.map().timePlayed = 1000;
        world.map().ScenarioName = "Winter";
    }
    // Runs before the members are destroyed, so the data folder no longer points at the temporary
    // one when that is deleted.
    ~Saves() override { Files::SetDataFolder({}); }
    QString path(const char* name) const { return folder.filePath(name); }
    bool has(const char* name) const { return QFileInfo(path(name)).isFile(); }

    QTemporaryDir folder;
    QStringList lines;
    // Has to stay below lines, which it appends to: members are destroyed in reverse order, so the
    // listener goes first.
    Log::Listener log{[this](Log::Level, const QString& text) { lines << text; }};
    World world{3, 4};
};

// A game as older versions stored it: complete enough to play, with gaps to repair.
GameData OldGame() {
    GameData game;
    game.map = std::make_shared<Map>(2, 2);
    // Each cell needs a tile of its own, as SetData refuses a game with a missing tile or with one
    // tile in two cells.
    for (auto& tile : game.map->TilesTable) tile = std::make_shared<Tile>();
    game.listOfPlayers = {std::make_shared<Player>()};
    game.listOfPlayers[0]->Name = game.listOfPlayers[0]->Country = "Germany";
    return game;
}

}  // namespace

TEST_F(Saves, SaveAndLoadChangeNothing) {
    world.game.SaveAsSaveFile("first");
    const QByteArray first = Files::Read(path("Saves/first.sav"));
    world.game.Load(path("Saves/first.sav"));
    EXPECT_EQ(world.map().ScenarioName, "Winter");
    // The unit is reached both through the nation's list and through its tile. Loading has to
    // restore one shared object, or a change made through one would not show in the other.
    EXPECT_EQ(world.player("Finland").ListOfUnits[0], world.at(1, 2).GroundUnit) << "one unit, not two";
    // get() waits for the write to end and passes on its error, so the file is complete when it is
    // read below.
    world.game.SaveDataAsync(path("second.sav")).get();
    EXPECT_EQ(Utils::Decompress(Files::Read(path("second.sav"))), Utils::Decompress(first));
}

TEST_F(Saves, ThoseWrittenBesideTheGameEndInOrder) {
    const auto kept = [this] { return Utils::ReadGame(path("Saves/one.sav"))->map->turnCount; };
    for (int turn = 1; turn <= 20; ++turn) {
        world.map().turnCount = turn;
        // The result is dropped, so nothing here waits for a write to end. The read after the loop
        // must still find turn 20, the last one asked for.
        world.game.SaveDataAsync(path("Saves/one.sav"));
    }
    EXPECT_EQ(kept(), 20);
    // A write for turn 20 may still be under way when turn 21 is saved directly to the same path.
    // The older one must not land on top of the newer.
    world.game.SaveDataAsync(path("Saves/one.sav"));
    world.map().turnCount = 21;
    world.game.SaveAsSaveFile("one");
    EXPECT_EQ(kept(), 21);
    EXPECT_THROW(GameData().SaveDataAsync(path("Saves/one.sav")).get(), StoredDataError);
    EXPECT_EQ(kept(), 21) << "a game that can't be loaded takes no place";
}

TEST_F(Saves, NamesStayInTheirFolder) {
    // The leading dots go, and slashes, colon and question mark become underscores, so the name
    // can't lead out of Maps.
    world.game.SaveAsScenarioFile("../../Gulf: war?");
    EXPECT_EQ(QDir(path("Maps")).entryList(QDir::Files), QStringList{"_.._Gulf_ war_.sav"});
    Peers::IsRealtimeMultiplayer.install([] { return true; });
    world.game.SaveAsSaveFile("room");
    // An empty function takes the stub away again, so that later saves and tests don't count as
    // played in a room.
    Peers::IsRealtimeMultiplayer.install({});
    EXPECT_TRUE(has("Saves/Multiplayer/room.sav"));
    // An empty name raises no error: the call only leaves a line in the log.
    world.game.SaveAsSaveFile("");
    EXPECT_EQ(lines.takeLast(), "Save file name is null or empty.");
}

TEST_F(Saves, OfDamagedDataThePlayerReadsASentenceAndTheLogTheCause) {
    Files::Write(path("broken.sav"), "no save");
    try {
        world.game.Load(path("broken.sav"));
        FAIL();
    } catch (const std::exception& error) {
        // The player gets a general translated sentence, while the technical cause is found only
        // in the log.
        EXPECT_EQ(ReasonOf(error), Translate("error-damaged data"));
        EXPECT_TRUE(lines.takeLast().contains("object stream"));
    }
    // A FileError brings a sentence meant for the player, which ReasonOf hands on unchanged.
    EXPECT_EQ(ReasonOf(FileError("The disk is full.", {})), "The disk is full.");
}

TEST_F(Saves, FailuresReachTheCallerAndLeaveAllAsItWas) {
    Files::Write(path("broken.sav"), "no save");
    EXPECT_THROW(world.game.Load(path("broken.sav")), StoredDataError);
    EXPECT_TRUE(lines.takeLast().startsWith("Compressed save is corrupted: "));
    // This file is intact but holds a Player instead of a game, so the refusal comes from the type
    // of its root object and not from damage.
    Files::Write(path("other.sav"), Utils::ConvertObjectToByteArray(std::make_shared<Player>()));
    EXPECT_THROW(world.game.Load(path("other.sav")), StoredDataError);
    EXPECT_THROW(world.game.Load(path("missing.sav")), FileError);
    EXPECT_THROW(world.game.Load(" "), FileError);
    // After four failed loads the world is still the one the fixture built.
    EXPECT_EQ(world.map().ScenarioName, "Winter");

    // A folder that bears the file's name makes the write fail without touching any permissions.
    QDir(folder.path()).mkdir("blocked.sav");
    EXPECT_THROW(world.game.SaveData(path("blocked.sav")), FileError);
    EXPECT_TRUE(lines.takeLast().startsWith("IO exception when writing save data to disk: "));
    EXPECT_THROW(GameData().SaveData(path("empty.sav")), StoredDataError) << "it could never be loaded";
    // The refusal comes without leaving an empty or half-written file behind.
    EXPECT_FALSE(has("empty.sav"));
}

TEST_F(Saves, AnUnplayableGameIsRefused) {
    // Each entry spoils a playable game in one way: no map, no players, a missing tile, a width of
    // 3 for a table of 2, and one tile in two cells. These can't be mended, so the whole game is
    // refused.
    const std::function<void(GameData&)> faults[] = {
        [](GameData& game) { game.map = nullptr; },
        [](GameData& game) { game.listOfPlayers.clear(); },
        [](GameData& game) { game.map->TilesTable.at(1, 1) = nullptr; },
        [](GameData& game) { game.map->SizeX = 3; },
        [](GameData& game) { game.map->TilesTable.at(0, 0) = game.map->TilesTable.at(1, 1); },
    };
    for (const auto& spoil : faults) {
        // Made anew for each fault, since SetData takes the game by move and the faults must not
        // add up.
        GameData game = OldGame();
        spoil(game);
        EXPECT_THROW(world.game.SetData(std::move(game)), StoredDataError);
        EXPECT_EQ(world.map().ScenarioName, "Winter");
    }
}

TEST_F(Saves, OlderGamesAreRepaired) {
    GameData game = OldGame();
    game.isFromMapEditor = true;
    game.map->WeatherChanceTable.clear();
    game.map->TilesTable.at(0, 0)->Bridge = true;
    game.map->TilesTable.at(0, 0)->NumberOfTurnsAtLowProd = 5;
    // The player is held by shared pointer and SetData keeps that object, so this reference shows
    // the repaired values further down.
    Player& player = *game.listOfPlayers[0];
    player.LocalPassword = "in the clear";
    // Both names end up as Cavalry. The list then keeps it once, and of the two progress values
    // 0.5 stays, not 0.25 or their sum.
    player.ListOfUnitsResearched = {"Kavallerie", "Cavalry"};
    player.CurrentUnitsResearch = OrderedMap<Symbol, float>{{"Kavallerie", 0.5f}, {"Cavalry", 0.25f}};
    world.game.SetData(std::move(game));
    EXPECT_FALSE(world.game.isFromMapEditor);
    EXPECT_EQ(world.map().turnCount, 1);
    EXPECT_EQ(world.map().WeatherChanceTable.size(), 12u);
    EXPECT_EQ(world.at(0, 0).NumberOfTurnsAtLowProd, 0) << "a bridge burnt on after its repair";
    EXPECT_EQ(player.Faction, "Neutral");
    EXPECT_TRUE(lines.contains("Player 'Germany' has no faction. Defaulting to Neutral."));
    EXPECT_FALSE(player.LocalPassword.contains("clear"));
    EXPECT_TRUE(player.VerifyLocalPassword("in the clear"));
    EXPECT_EQ(player.ListOfUnitsResearched, std::vector<Symbol>{"Cavalry"});
    EXPECT_EQ(player.CurrentUnitsResearch, (OrderedMap<Symbol, float>{{"Cavalry", 0.5f}}));
    const QString hashed = player.LocalPassword;
    // Sends the repaired game through SetData a second time. A password that is already hashed
    // must not be hashed again, and refilling the weather table must not change the war number.
    GameData again(world.game);
    again.map->timePlayed = 1;
    again.map->WeatherChanceTable.clear();
    const int war = FileNote::Of(again).war;
    world.game.SetData(std::move(again));
    EXPECT_EQ(world.player("Germany").LocalPassword, hashed);
    EXPECT_EQ(FileNote::Of(world.game).war, war) << "that one goes on";
}

TEST_F(Saves, ContradictionsAreMended) {
    GameData game = OldGame();
    const auto soldier = [](int32_t id) {
        auto unit = std::make_shared<Unit>();
        unit->ID = id;
        unit->Name = "Rifles";
        return unit;
    };
    // Two units share ID 1. The first keeps it and the second gets 2, which is free, as 3 belongs
    // to the third.
    const auto first = soldier(1), second = soldier(1), third = soldier(3);
    third->Name = Symbol();
    // Adding to the largest int32_t would overflow, so such values are brought down to a sane
    // size, as is turnCount below.
    third->MaxHP = third->CurrHP = std::numeric_limits<int32_t>::max();
    const auto germany = game.listOfPlayers[0], twin = std::make_shared<Player>(*germany),
               nameless = std::make_shared<Player>();
    // The same nation is listed twice, next to a copy with an equal name and one without a name.
    // The repeated pointer is dropped, and the other two stay and are renamed.
    game.listOfPlayers = {germany, twin, nameless, germany};
    // A unit counts once and for one nation: the repeated first is dropped here, and second stays
    // with germany, the earlier of the two that list it.
    germany->ListOfUnits = {first, second, first};
    twin->ListOfUnits = {second, third};
    game.map->TilesTable.at(0, 0)->GroundUnit = first;
    // The same unit also stands on another hex. The first place found, (0, 0), is kept and this
    // one is emptied.
    game.map->TilesTable.at(0, 1)->AirUnit = first;
    // On a map of 2 by 2 only {0, 1} is a usable waypoint: the others are empty, outside the map
    // or have three coordinates.
    first->Waypoints = std::make_shared<std::vector<std::vector<int32_t>>>(
        std::vector<std::vector<int32_t>>{{}, {0, 1}, {-1, 0}, {1, 1, 1}});
    const auto town = game.map->TilesTable.at(0, 1);
    // The first key is a copy of the tile and not the one on the map. Only the entry with the
    // map's own tile may remain, since the keys are compared as pointers.
    game.map->listOfVPThatNeedsToBeHeld = {{std::make_shared<Tile>(*town), "Axis"}, {town, "Axis"}};
    game.map->turnCount = std::numeric_limits<int32_t>::max();
    // No nation has this name, so the field is emptied.
    game.map->BackUpPlayerPlaying = "Atlantis";
    world.game.SetData(std::move(game));

    EXPECT_EQ(world.game.listOfPlayers, (std::vector{germany, twin, nameless}));
    EXPECT_EQ(germany->Name, "Germany");
    EXPECT_EQ(twin->Name, "Germany 2");
    EXPECT_EQ(nameless->Name, "Nation");
    EXPECT_EQ(germany->ListOfUnits, (std::vector{first, second}));
    EXPECT_EQ(twin->ListOfUnits, std::vector{third});
    EXPECT_EQ(first->ID, 1);
    EXPECT_EQ(second->ID, 2);
    EXPECT_FALSE(third->Name.isEmpty());
    EXPECT_LT(third->MaxHP, 1'000'000);
    EXPECT_EQ(world.at(0, 0).GroundUnit, first);
    EXPECT_EQ(world.at(0, 1).AirUnit, nullptr);
    EXPECT_EQ(*first->Waypoints, (std::vector<std::vector<int32_t>>{{0, 1}}));
    EXPECT_EQ(world.map().listOfVPThatNeedsToBeHeld,
              (OrderedMap<std::shared_ptr<Tile>, Symbol>{{town, "Axis"}}));
    EXPECT_LT(world.map().turnCount, 100'000);
    EXPECT_TRUE(world.map().BackUpPlayerPlaying.isEmpty());
    EXPECT_TRUE(germany->IsPlayingFirst) << "somebody's turn it must be";
    EXPECT_TRUE(lines.contains("Loaded GameData is repaired: units on two hexes (1)."));
}

TEST_F(Saves, WhatDepartedNationsLeftBehindIsMended) {
    GameData game = OldGame();
    const auto ghost = std::make_shared<Unit>();
    ghost->OwnerName = "Italy";
    Tile &town = *game.map->TilesTable.at(0, 0), &field = *game.map->TilesTable.at(0, 1);
    // Italy is not among the players, and the unit stands in nobody's list, so it is taken off the
    // map.
    town.GroundUnit = ghost;
    town.OwnerName = field.OwnerName = "Italy";
    // This is what tells the two tiles apart: a victory point passes to a remaining nation, here
    // Germany, while an ordinary field is left without an owner.
    town.IsVictoryPoint = true;
    game.listOfPlayers[0]->AlliedPlayers.emplace().insert("Italy");
    world.game.SetData(std::move(game));
    EXPECT_EQ(world.at(0, 0).GroundUnit, nullptr);
    EXPECT_EQ(world.at(0, 0).OwnerName, "Germany");
    EXPECT_TRUE(world.at(0, 1).OwnerName.isEmpty());
}

TEST_F(Saves, NoFlippedBitPassesUnnoticed) {
    world.game.SaveAsSaveFile("game");
    const QByteArray whole = Files::Read(path("Saves/game.sav"));
    // The number of bytes the check adds at the end of a file. They are left out of the loop and
    // cut off for the last expectation, where a file without them must still load.
    constexpr qsizetype kCheckSum = 11;
    // Steps of 7 keep the test short and still reach each bit position, as 7 and 8 have no common
    // factor: byte 0 has bit 0 flipped, byte 7 bit 7, byte 14 bit 6.
    for (qsizetype at = 0; at < whole.size() - kCheckSum; at += 7) {
        QByteArray damaged = whole;
        damaged[at] = char(damaged[at] ^ 1 << at % 8);
        EXPECT_THROW(Utils::ConvertByteArrayToObject(damaged), StoredDataError) << at;
    }
    EXPECT_NO_THROW(Utils::ConvertByteArrayToObject(whole.chopped(kCheckSum))) << "files of before";
}

TEST_F(Saves, AGameOfPlayersWithoutModsTellsThoseWhoHaveSome) {
    // Reports a mismatch whatever it is given, so an empty answer further down can only mean that
    // its result was not used.
    Mods::FindModSignatureMismatches.install([](const auto&) { return std::vector<QString>{"Tigers"}; });
    world.game.SaveAsSaveFile("game");
    world.game.Load(path("Saves/game.sav"));
    EXPECT_EQ(world.game.FindModSignatureMismatches(), std::vector<QString>{"Tigers"});
    // No list at all differs from an empty one: the game just loaded is checked against the mods,
    // this one is not.
    world.game.modSignatures.reset();
    EXPECT_TRUE(world.game.FindModSignatureMismatches().empty()) << "a game from before there were any";
    Mods::FindModSignatureMismatches.install({});
}

TEST_F(Saves, AScenarioNamesItsModsAlsoWhenSavedWithoutThem) {
    world.map().timePlayed = 0;
    world.game.modSignatures = {"Northern lights#1"};
    // With a nation of this country the scenario keeps its signature. Once the country is Finland
    // again, saving empties the list but leaves it present.
    world.player("Finland").Country = "Pohjola";
    world.game.SaveAsScenarioFile("Winter");
    EXPECT_EQ(world.game.modSignatures, std::vector<QString>{"Northern lights#1"});
    world.player("Finland").Country = "Finland";
    world.game.SaveAsScenarioFile("Winter");
    EXPECT_TRUE(world.game.modSignatures->empty()) << "nothing of them is left in it";
}

TEST_F(Saves, AnEventsUnitIsItsOwn) {
    GameData game = OldGame();
    const auto one = std::make_shared<EventAction>(), other = std::make_shared<EventAction>();
    // Both actions point to one unit. Each must get a copy of its own, and only the first copy may
    // keep ID 5. The local pointer keeps the old unit alive, so a copy can't turn up at the same
    // address.
    const auto unit = one->Unit = other->Unit = std::make_shared<Unit>();
    unit->ID = 5;
    auto event = std::make_shared<Event>();
    event->EventActions = {one, other};
    game.map->Events = {event};
    world.game.SetData(std::move(game));
    EXPECT_NE(one->Unit, unit);
    EXPECT_NE(one->Unit, other->Unit);
    EXPECT_EQ(one->Unit->ID, 5);
    EXPECT_NE(other->Unit->ID, 5);
}

TEST_F(Saves, ContinueOffersTheNewestGame) {
    // Without a Saves folder the search fails with an error, whereas an empty folder just has
    // nothing to offer.
    EXPECT_THROW(Utils::GetMostRecentSaveFile(), FileError);
    QDir(folder.path()).mkdir("Saves");
    EXPECT_EQ(Utils::GetMostRecentSaveFile(), std::nullopt);
    const QDateTime start = QDateTime::currentDateTime();
    int age = 0;
    // Each file is 10 seconds older than the one before, so turn.sav at 40 seconds wins only
    // because the three newer ones are passed over: another extension, a name starting with
    // multiplayer, and an extension in capitals.
    for (const char* name : {"Saves/notes.txt", "Saves/multiplayer 3.sav", "Saves/LOUD.SAV",
                             "Saves/Multiplayer/turn.sav", "Saves/old.sav"}) {
        Files::Write(path(name), "");
        QFile file(path(name));
        // setFileTime needs an open file, and the time has to be set after the content is written,
        // which would renew it.
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.setFileTime(start.addSecs(-10 * ++age), QFileDevice::FileModificationTime);
    }
    const auto newest = Utils::GetMostRecentSaveFile();
    ASSERT_TRUE(newest);
    EXPECT_EQ(Utils::GetFileNameWithoutExtension(*newest), "turn") << "an online turn goes on too";
    QFile old(path("Saves/old.sav"));
    ASSERT_TRUE(old.open(QIODevice::ReadWrite));
    // A time far ahead is not believed, so the file is passed over. Two hours ahead, as set below,
    // is accepted and makes it the newest.
    old.setFileTime(start.addDays(300), QFileDevice::FileModificationTime);
    EXPECT_EQ(Utils::GetMostRecentSaveFile(), newest) << "the clock was set back since";
    old.setFileTime(start.addSecs(2 * 3600), QFileDevice::FileModificationTime);
    EXPECT_EQ(Utils::GetFileNameWithoutExtension(*Utils::GetMostRecentSaveFile()), "old")
        << "its clock has another zone";
    // Four characters are cut off whatever the extension, which fits .sav but leaves the dot of
    // .jpeg. An empty QFileInfo gives a fixed text.
    EXPECT_EQ(Utils::GetFileNameWithoutExtension(QFileInfo("a/photo.jpeg")), "photo.");
    EXPECT_EQ(Utils::GetFileNameWithoutExtension(QFileInfo()), "FILEINFO IS NULL");
}

TEST_F(Saves, ContinueLeadsPastAWarThatHasEnded) {
    // Writes a save whose war number comes from WeatherSeed and dates it age seconds back. A
    // negative age puts it in the future.
    const auto save = [this](const char* name, int war, int age) {
        world.map().WeatherSeed = war;
        world.game.SaveAsSaveFile(name);
        QFile file(Utils::PathOfSave(world.game, name));
        ASSERT_TRUE(file.open(QIODevice::ReadWrite));
        file.setFileTime(QDateTime::currentDateTime().addSecs(-age), QFileDevice::FileModificationTime);
    };
    const auto offered = [] {
        const auto file = Utils::GetMostRecentSaveFile();
        return file ? file->completeBaseName() : QString();
    };
    save("another war", 8, 30);
    save("the last turns", 7, 20);
    EXPECT_EQ(offered(), "the last turns");
    // The world still holds war 7, so its save is passed over from now on, and the older one of
    // war 8 is next in line.
    Utils::RememberEndOfWar(FileNote::Of(world.game));
    EXPECT_EQ(offered(), "another war");
    // War 0 means that no number is known. Remembering its end must not hide such saves, as they
    // could belong to different wars.
    save("from before wars had numbers", 0, 10);
    Utils::RememberEndOfWar(FileNote::Of(world.game));
    EXPECT_EQ(offered(), "from before wars had numbers");
    // War 7 is remembered as ended, but this file is dated after that end, so it is offered again.
    save("tried again", 7, -10);
    EXPECT_EQ(offered(), "tried again");
}

TEST_F(Saves, ATurnThatHasEndedIsOverHoweverLateItIsSaved) {
    const auto isOffered = [this](const char* turn) {
        world.game.openTurn = turn;
        // The second word of openTurn is the player whose turn it is. Making that the local user
        // means that only the remembered end decides the answer.
        PlayerSettings::Instance().Username = world.game.openTurn.section(' ', 1, 1);
        world.game.SaveAsSaveFile("turn");
        return Utils::GetMostRecentSaveFile().has_value();
    };
    EXPECT_TRUE(isOffered("karelia Mika ")) << "nobody had played before";
    Utils::RememberEndOfWar({.openTurn = "karelia Mika 2026-03-01"});
    // The end covers the same game and player up to the day given, and also the turn without a
    // day. As the first call returns false, the second is still carried out.
    EXPECT_FALSE(isOffered("karelia Mika ") || isOffered("karelia Mika 2026-03-01"));
    EXPECT_TRUE(isOffered("karelia Mika 2026-03-02"));
    EXPECT_TRUE(isOffered("karelia Ada 2026-03-01")) << "hers lies on the same device";
    EXPECT_TRUE(isOffered("lapland Mika 2026-03-01"));
    {
        // Takes the stub away at the end of this block, so the last expectation runs outside a
        // room again.
        PortInstallations ports;
        ports.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
        EXPECT_TRUE(isOffered("karelia Mika 2026-03-01")) << "the war has gone on in a room";
    }
    // Takes back the end remembered above, so the same turn can be continued once more.
    Utils::OpenTurnAgain({.openTurn = "karelia Mika 2026-03-01"});
    EXPECT_TRUE(isOffered("karelia Mika 2026-03-01")) << "the service has refused it";
}

TEST_F(Saves, CataloguesReloadAndResetFromThePristineOnes) {
    const auto unit = [](const char* country, const char* name) {
        auto made = std::make_shared<Unit>();
        made->Country = country;
        made->Name = name;
        return made;
    };
    OfficialUnits& units = OfficialUnits::GetInstance();
    // The temporary data folder holds no catalogue yet.
    EXPECT_THROW(OfficialUnits::Load(), FileError);
    *units.Units = {unit("Finland", "Ski troops"), unit("Finland", "Rifles")};
    OfficialUnits::Save();
    OfficialUnits::Load();
    EXPECT_TRUE(OfficialUnits::IsOfficialUnit("Finland", "Ski troops"));
    // Country names are compared with regard to case, and a null unit is simply not an official
    // one.
    EXPECT_FALSE(OfficialUnits::IsOfficialUnit("finland", "Ski troops"));
    EXPECT_FALSE(OfficialUnits::IsOfficialUnit(nullptr));

    units.Units->push_back(unit("Finland", "Modded"));
    // The added unit exists only in memory, so the copied file still holds the two saved ones.
    // QFile::copy doesn't overwrite, so no original may exist before this.
    QFile::copy(OfficialUnits::filePath(), OfficialUnitsORIGINAL::filePath());
    OfficialUnits::ResetFromOriginal();
    EXPECT_EQ(units.Units->size(), 2u);
    // After the reset both catalogues share one list, so a change through either shows in both.
    EXPECT_EQ(units.Units, OfficialUnitsORIGINAL::GetInstance().Units);

    // Replaces the copied file by one written under the other class. The reset refuses it and
    // leaves the two units in place.
    OfficialUnitsORIGINAL::Save();
    EXPECT_THROW(OfficialUnits::ResetFromOriginal(), StoredDataError) << "a file of the wrong class";
    EXPECT_EQ(units.Units->size(), 2u);
    // The catalogue is a single instance that outlives the test, so its units are removed for the
    // tests that follow.
    units.Units->clear();
}
