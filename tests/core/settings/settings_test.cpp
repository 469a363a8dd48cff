/*
 * Checks how the player's settings are loaded, brought up to date, mended and saved, and how his
 * own rules relate to those of a battle. Most tests write a file with store(), let Load() work on
 * it and compare the one shared PlayerSettings instance or, through stored(), the file itself.
 * Load() also writes back what it has changed, so both sides are looked at. The rules exist three
 * times: the player's own, those of the game, and those in force, which ApplySessionRules() works
 * out from the other two and the map.
 */
#include "base/files.h"
#include "base/log.h"
#include "core/persistence/object_blob.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/settings/scenario_generator_data.h"
#include "core/settings/why_off.h"
#include "host/device.h"
#include "host/key_code.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/preferences.h"
#include "support/battlefield.h"
#include "support/host.h"
#include "support/small_disk.h"

#include <QCoreApplication>
#include <QDir>

#include <gtest/gtest.h>

namespace {

class SettingsFile : public HostTest {
  protected:
    // Load() stamps the settings with this number, so the tests on migration depend on it.
    SettingsFile() { QCoreApplication::setApplicationVersion("8.4.1"); }
    ~SettingsFile() override {
        // The hooks, the locale and the number belong to the whole program and would otherwise
        // reach into the next test.
        Preferences::Language.install({});
        Preferences::KeyOf.install({});
        LocalizationManager::activeLocale = {};
        QCoreApplication::setApplicationVersion({});
    }
    // Settings written by another program, not by Save().
    void store(PlayerSettings stored) {
        Files::Write(PlayerSettings::filePath(), Utils::ObjectToBlob(Boxed::borrow(stored)));
    }
    // Reads the file without Load(), so nothing is migrated or mended on the way.
    PlayerSettings stored() {
        return *Utils::BlobToObject(Files::Read(PlayerSettings::filePath()))
                    .to<std::shared_ptr<PlayerSettings>>();
    }
    // The shared instance is emptied first, so that nothing from an earlier load can pass for a
    // result of this one. The result is a copy, which later loads leave alone.
    PlayerSettings loaded(const PlayerSettings& file) {
        settings = PlayerSettings();
        store(file);
        PlayerSettings::Load();
        return settings;
    }

    PlayerSettings& settings = PlayerSettings::Instance();
};

}  // namespace

TEST_F(SettingsFile, AFirstStartWritesDefaults) {
    PlayerSettings::Load();
    EXPECT_EQ(settings.ownRules.difficulty, 2);
    EXPECT_TRUE(settings.ownRules.finiteManpower && settings.ShowShipNames && !settings.ownRules.morale);
    EXPECT_EQ(settings.GetKey("Undo"), KeyCode::U);
    EXPECT_EQ(settings.GetKey("ToggleAISpeed"), KeyCode::None);
    // A name that belongs to a setting of another kind is answered like an unassigned key.
    EXPECT_EQ(settings.GetKey("Username"), KeyCode::None) << "no key";
    EXPECT_EQ(settings.Resolution.at(0, 0), Screen::Size().width());
    EXPECT_EQ(settings.ScenarioGeneratorData->playersData.size(), 2u);
    // Nobody has called Save() yet: the first Load() writes the file.
    EXPECT_EQ(stored().GameVersion, "8.4.1");
    EXPECT_EQ(Preferences::KeyOf("Quicksave"), KeyCode::F5);

    // Nothing is migrated at the next start: the player's choice stays.
    settings.ShowShipNames = false;
    settings.ZoomFactor = settings.UIScale = 0.8f;
    PlayerSettings::Save();
    PlayerSettings::Load();
    EXPECT_FALSE(settings.ShowShipNames);
    EXPECT_TRUE(settings.ZoomFactor == 0.8f && settings.UIScale == 0.8f);
}

TEST_F(SettingsFile, FrenchKeysMeanOneThingEach) {
    PlayerSettings file;
    // Where two actions share a key, the camera keeps it and the other action moves to the key
    // that the French layout has in the place of the old one.
    file.MoveCameraUp = file.PutUnitToSleep = KeyCode::Z;  // as older programs had them
    file.MoveCameraLeft = file.DecreaseOverlayOpacity = KeyCode::Q;
    const PlayerSettings now = loaded(file);
    EXPECT_EQ(now.MoveCameraUp, KeyCode::Z);
    EXPECT_EQ(now.PutUnitToSleep, KeyCode::W);
    EXPECT_EQ(now.MoveCameraLeft, KeyCode::Q);
    EXPECT_EQ(now.DecreaseOverlayOpacity, KeyCode::A);
}

TEST_F(SettingsFile, OlderFilesMigrateStepByStep) {
    struct Case {
        const char* version;
        bool shipNames, inertia, animations;
    };
    for (const Case& c : {Case{"", true, true, true},
                          {"8.3", true, true, true},
                          {"8.3.5", false, true, true},
                          {"8.3.10.2", false, false, true},
                          {"8.3.11", false, false, false},
                          {"beta", false, false, false},
                          {"8.-1", false, false, false}}) {
        SCOPED_TRACE(c.version);
        PlayerSettings file;
        file.GameVersion = c.version;
        const PlayerSettings now = loaded(file);
        EXPECT_EQ(now.ShowShipNames, c.shipNames);
        EXPECT_EQ(now.ToggleSuppliesMap == KeyCode::F9, c.shipNames);
        EXPECT_EQ(now.IsMovementInertia, c.inertia);
        EXPECT_EQ(now.BattleAnimations, c.animations);
        EXPECT_EQ(now.GameVersion, "8.4.1");
    }
}

TEST_F(SettingsFile, SlowComputersAreSwitchedOffOnceInOlderFiles) {
    PlayerSettings file;
    file.GameVersion = "8.4.0";
    file.IsAISlowMode = true;
    // The first load switches the mode off and marks the file as current, which is why the choice
    // made afterwards survives.
    EXPECT_FALSE(loaded(file).IsAISlowMode);
    settings.IsAISlowMode = true;
    PlayerSettings::Save();
    PlayerSettings::Load();
    EXPECT_TRUE(settings.IsAISlowMode) << "chosen since";
}

TEST_F(SettingsFile, OlderFilesLoseBracketsWhereKeyboardsLackThem) {
    // This one object is changed step by step. It keeps its brackets throughout, because loaded()
    // mends the shared instance and not the object.
    PlayerSettings file;
    file.GameVersion = "8.4.0";
    file.NextUnit = KeyCode::RightBracket;
    file.PreviousUnit = KeyCode::LeftBracket;
    EXPECT_EQ(loaded(file).NextUnit, KeyCode::RightBracket) << "English";
    file.Language = GameLanguages::DE;
    EXPECT_EQ(loaded(file).NextUnit, KeyCode::Period);
    EXPECT_EQ(settings.PreviousUnit, KeyCode::Comma);
    file.Language = GameLanguages::CZ;
    file.TimeSpeedUp = KeyCode::Plus;
    EXPECT_EQ(loaded(file).TimeSpeedUp, KeyCode::Equals);
    file.Undo = KeyCode::Period;
    file.PreviousUnit = KeyCode::B;
    // Period now belongs to Undo, so NextUnit keeps even a key that a Czech keyboard lacks rather
    // than share one.
    EXPECT_EQ(loaded(file).NextUnit, KeyCode::RightBracket) << "the other key has something to do";
    EXPECT_EQ(settings.PreviousUnit, KeyCode::B) << "the player's own";
}

TEST_F(SettingsFile, WhoeverChoosesHisLanguageGetsKeysThatHisKeyboardHas) {
    PlayerSettings::Load();
    settings.SetLanguage(GameLanguages::CZ);
    EXPECT_EQ(settings.TimeSpeedUp, KeyCode::Equals);
    EXPECT_EQ(settings.NextUnit, KeyCode::Period);
    settings.TimeSpeedUp = KeyCode::Plus;
    // The language is the same as before, so the keys are not gone through again.
    settings.SetLanguage(GameLanguages::CZ);  // mods have brought texts
    EXPECT_EQ(settings.TimeSpeedUp, KeyCode::Plus) << "his own choice";
    settings.SetLanguage(GameLanguages::EN);
    // The way back works too: Period becomes the bracket again.
    EXPECT_EQ(settings.NextUnit, KeyCode::RightBracket);
}

TEST_F(SettingsFile, ValuesOutOfRangeAreMended) {
    PlayerSettings file;
    file.MaxFramerate = 500;
    file.ownRules.winterDamage = 6;
    file.UIScale = 2.01f;
    file.ChatChannel = "language.EN";
    file.ModsImageQuality = 9;
    file.SetKey("Undo", KeyCode::B);
    // Some values are cut to the nearest limit, such as 500 to 240 and 9 to 2. Others fall back to
    // a normal value: a scale of 2.01 becomes 1 and a winter damage of 6 becomes 1.
    const PlayerSettings now = loaded(file);
    EXPECT_EQ(now.MaxFramerate, 240);
    EXPECT_EQ(now.ownRules.winterDamage, 1);
    // The file left this unset. Mending gives 1, whereas a first start gives 2.
    EXPECT_EQ(now.ownRules.difficulty, 1);
    EXPECT_FLOAT_EQ(now.UnitSize, 0.425f);
    EXPECT_FLOAT_EQ(now.UIScale, 1);
    EXPECT_EQ(now.ChatChannel, "English");
    EXPECT_EQ(now.ModsImageQuality, 2);
    EXPECT_EQ(now.Undo, KeyCode::B);
    // A key the file does not name gets its default, while the B chosen for Undo stays.
    EXPECT_EQ(now.PauseGame, KeyCode::P);
    EXPECT_EQ(now.Resolution.at(1, 0), Screen::Size().height());
}

TEST_F(SettingsFile, TheWindowsSizeComesBackWhereTheScreenCanShowIt) {
    // Width lies at (0, 0) and height at (1, 0); the other two cells play no part here.
    const auto widthAfter = [&](int width, int height) {
        PlayerSettings file;
        file.Resolution = Grid<int32_t>(2, 2);
        file.Resolution.at(0, 0) = width;
        file.Resolution.at(1, 0) = height;
        return loaded(file).Resolution.at(0, 0);
    };
    EXPECT_EQ(widthAfter(1280, 720), 1280);
    // The width alone would do, but a height that does not fit discards it as well.
    EXPECT_EQ(widthAfter(1280, 5000), Screen::Size().width());
    EXPECT_EQ(widthAfter(-1, 720), Screen::Size().width());
}

TEST_F(SettingsFile, APasswordIsDropped) {
    PlayerSettings file;
    file.Email = "ada@example.org";
    // Older programs wrote the password after the address: a text with its kind, its number and its length.
    QByteArray bytes = Utils::ObjectToBlob(Boxed::borrow(file));
    // 15 is the length of the address, so this is where the password's entry begins: one byte for
    // the kind, four for the number and one for the length, six in all.
    const qsizetype password = bytes.indexOf("ada@example.org") + 15;
    // The last of the six is the length, 0 for an empty text. Should the layout change, the test
    // stops here instead of patching the wrong byte.
    ASSERT_EQ(bytes.mid(password, 6).back(), '\0');
    // The length byte gives way to a 6 and the six letters it announces. The hex escape ends
    // before the "s" because that is no hex digit.
    bytes.replace(password + 5, 1, "\x06secret");
    Files::Write(PlayerSettings::filePath(), bytes);
    ASSERT_EQ(stored().Password, "secret");

    PlayerSettings::Load();
    EXPECT_EQ(settings.Email, "ada@example.org");
    EXPECT_EQ(settings.Password, "");
    EXPECT_EQ(stored().Password, "");
    settings.Password = "secret";
    PlayerSettings::Save();
    // Save() leaves the password out even while the settings in memory hold one.
    EXPECT_EQ(stored().Password, "");
}

TEST_F(SettingsFile, AnUnreadableFileIsKept) {
    Files::Write(PlayerSettings::filePath(), "no settings");
    QStringList lines;
    // The listener writes into lines, so it must be declared after it and go first.
    const Log::Listener listener([&](Log::Level, const QString& line) { lines << line; });
    PlayerSettings::Load();
    EXPECT_EQ(lines.filter("will be reset").size(), 1);
    EXPECT_EQ(stored().ownRules.difficulty, 2);
    // The old content is moved aside before the defaults are written, so a player can still
    // recover it.
    EXPECT_EQ(Files::Read(PlayerSettings::filePath() + ".unreadable"), "no settings");
}

TEST_F(SettingsFile, AFileThatCannotBeOpenedIsKept) {
    // A directory in the file's place makes opening fail. It has to be moved away as well, or the
    // defaults could not be written there.
    QDir().mkpath(PlayerSettings::filePath());
    PlayerSettings::Load();
    EXPECT_TRUE(settings.ownRules.manpower) << "nobody plays without rules";
    EXPECT_EQ(stored().ownRules.difficulty, 2);
    EXPECT_TRUE(QFileInfo::exists(PlayerSettings::filePath() + ".unreadable"));
}

TEST_F(SettingsFile, ResetKeepsWhatIsThePlayersOwn) {
    settings.Username = "Ada";
    settings.ActiveMods = {"Flags"};
    settings.Friends = {"Ida"};
    settings.ToggleAISpeed = KeyCode::B;
    settings.UIVolume = 1;
    PlayerSettings::Reset();
    EXPECT_EQ(settings.Username, "Ada");
    EXPECT_EQ(settings.ActiveMods.size(), 1u);
    EXPECT_EQ(settings.ToggleAISpeed, KeyCode::B);
    // Friends are not among the things that Reset() keeps.
    EXPECT_TRUE(settings.Friends.empty());
    EXPECT_FLOAT_EQ(settings.UIVolume, 0.5f);
}

TEST_F(SettingsFile, HoldsThePlayersOwnRulesWhateverIsPlayed) {
    PlayerSettings::Load();
    settings.ownRules.morale = true;
    World world(2, 2);
    // With true, the game receives a copy of the player's own rules and is locked to it.
    world.game.GenerateGameSettings(true);
    EXPECT_TRUE(world.game.gameSettings.saveLocked && world.game.gameSettings.morale);
    EXPECT_EQ(world.game.gameSettings.difficulty, 2);
    // These edits touch the battle's copy alone; the file read further down still has morale on
    // and difficulty 2.
    world.game.gameSettings.morale = false;
    world.game.gameSettings.difficulty = 4;
    world.map().DisableResearch = world.map().DisableUpkeep = true;
    world.game.gameSettings.upkeep = false;

    const LeftOutRule research{"tggl-research", "info-scenario disable research"};
    // Only what the map takes away from the battle is reported, so upkeep, which the battle had
    // switched off itself, is missing here.
    EXPECT_EQ(world.game.ApplySessionRules(), std::vector{research}) << "upkeep was off already";
    // A reference, so it shows whatever is in force after each later step.
    const Rules& inForce = Rules::now();
    EXPECT_FALSE(inForce.morale || inForce.research || inForce.upkeep);
    EXPECT_STREQ(WhyOff(&Rules::research, "info-disabled research").reason, "info-left out");
    EXPECT_EQ(inForce.difficulty, 4);
    settings.ownRules.partisans = false;
    // The rules in force are a copy, which a change of the player's own does not reach during a
    // battle.
    EXPECT_TRUE(inForce.partisans);
    PlayerSettings::Save();
    const Rules own = stored().ownRules;
    EXPECT_TRUE(own.morale && own.research && own.upkeep && !own.partisans);
    EXPECT_EQ(own.difficulty, 2);

    // Another battle, without rules of its own.
    world.game.GenerateGameSettings(false);
    EXPECT_FALSE(world.game.gameSettings.morale);
    world.map().DisableResearch = false;
    EXPECT_EQ(world.game.ApplySessionRules().at(0).name, "tggl-upkeep");
    // The game brings no rules, so the player's own apply, with the partisans he has switched off
    // since. The map still disables upkeep.
    EXPECT_TRUE(inForce.morale && inForce.research && !inForce.upkeep && !inForce.partisans);
    settings.ownRules.research = false;
    EXPECT_TRUE(inForce.research) << "until the next battle";
    world.game.ApplySessionRules();
    // Now the player himself has switched research off, and the reason given changes from the one
    // for a left out rule.
    EXPECT_STREQ(WhyOff(&Rules::research, "info-disabled research").reason, "info-disabled research");
    Scenes::onGone();
    // When the battle is gone, the map's restrictions go with it.
    EXPECT_TRUE(Rules::now().upkeep);
}

TEST_F(SettingsFile, WhatAFullDiskDidNotTakeStaysUntilTheProgramEnds) {
    settings.MusicVolume = 0.5f;
    PlayerSettings::Save();
    settings.MusicVolume = 0.25f;
    {
        const SmallDisk disk(100);
        EXPECT_THROW(PlayerSettings::Save(), FileError);
        // Load() first tries to save what is still waiting, and that fails here too.
        EXPECT_THROW(PlayerSettings::Load(), FileError) << "the menu tells it";
    }
    PlayerSettings::Load();
    // The file still held 0.5, but the value not yet written wins over it and is written now.
    EXPECT_EQ(settings.MusicVolume, 0.25f);
    EXPECT_EQ(stored().MusicVolume, 0.25f);
}

TEST_F(SettingsFile, SlotsAndMentions) {
    settings.AutosavesAmount = 3;
    std::vector<int> slots;
    for (int i = 0; i < 4; ++i) slots.push_back(settings.GetNextAutosaveNumber());
    // Slots run from 1 to AutosavesAmount and then start over.
    EXPECT_EQ(slots, (std::vector{1, 2, 3, 1}));
    settings.AutosavesCurrent = 7;
    // A current slot beyond the amount, as after lowering it, also leads back to 1.
    EXPECT_EQ(settings.GetNextAutosaveNumber(), 1);

    settings.ChatMentions = {"Hello"};
    // One hour short of three days, so the mentions must still be there.
    settings.LastChatMentionTime = Date::now().addSeconds(-(3 * 86'400 - 3'600));
    settings.CheckNeedRefreshChatMentions();
    EXPECT_EQ(settings.ChatMentions.size(), 1u);
    settings.LastChatMentionTime = Date::now().addDays(-3);
    settings.CheckNeedRefreshChatMentions();
    EXPECT_TRUE(settings.ChatMentions.empty());
    EXPECT_EQ(settings.LastChatMentionTime.daysTo(Date::now()), 0) << "the time is renewed";
}
