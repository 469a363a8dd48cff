/*
 * Loads whole scenes and checks which clip, state and volume the sound manager's channels end up
 * with. Each test opens a scene over a temporary content folder, then acts on the manager
 * directly, through the Sounds calls or through the panel. A frame is run after most actions,
 * because the manager follows up ended clips and changes of focus or zoom as frames pass. Player
 * settings and the mods' lists are shared by the whole process, so they are reset around the tests
 * and filled before the scene that is to use them opens.
 */
#include "view/sound_manager.h"

#include "core/content/mod_sounds.h"
#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "ports/sounds.h"
#include "support/host.h"
#include "support/world.h"
#include "ui/sound_panel.h"
#include "view/camera_go.h"

#include <QDir>

#include <gtest/gtest.h>

namespace {

using State = SoundChannel::State;

class SoundManagerTest : public HostTest {
  protected:
    SoundManagerTest() {
        PlayerSettings::Reset();
        // The catalogues are read before SetContentFolder switches to the temporary folder, as the
        // same reads after it would look among the copies.
        for (const char* file : {"catalogues/Official units", "catalogues/Official tiles"}) {
            Files::Write(content.filePath(QString(file) + ".txt"), Assets::ReadData(file));
        }
        Assets::SetContentFolder(content.path());
        // One letter is enough for a file, since the tests look at names and states and not at
        // what is heard. Three battle tracks give the playlist a beginning, a middle and an end.
        for (const char* file :
             {"Music/Battle/Dawn", "Music/Battle/Noon", "Music/Battle/Dusk", "Music/Menu/The Map Room",
              "Sounds/UI/Click", "Sounds/Attacking/Rifles", "Sounds/Moving/Horse", "Sounds/Weather/Rain"}) {
            Files::Write(content.filePath(QString(file) + ".ogg"), "x");
        }
    }
    // The mods' lists and the content folder outlive the fixture. The folder is let go here, while
    // the temporary directory still exists, because members are destroyed after this body.
    ~SoundManagerTest() override {
        ModContent::moddedAttackSounds.clear();
        ModContent::moddedMusics.clear();
        Assets::SetContentFolder({});
    }

    SoundManager& Open(Scene scene) {
        Scenes::Load(scene);
        Host::Frame(0.01);
        return *SoundManager::instance;
    }
    // A paused or stopped channel gives an empty name even if it still holds a clip, so a name
    // proves that the track is running.
    static QString Playing() {
        const SoundChannel& music = SoundManager::instance->music_Source;
        return music.isPlaying() ? music.clip().name : QString();
    }

    QTemporaryDir content;
    World world{3, 3};
};

}  // namespace

TEST_F(SoundManagerTest, TheListIsPlayedInOrderOrShuffledWithoutRepeating) {
    SoundManager& sounds = Open(Scene::Game);
    EXPECT_FALSE(Playing().isEmpty());
    // ClipEnded plays the part of the output reaching the end of a track. With three tracks, an
    // even pick that allowed repeats would pass all twenty rounds about three times in ten
    // thousand.
    for (int i = 0; i < 20; ++i) {
        const QString before = Playing();
        sounds.music_Source.ClipEnded();
        Host::Frame(0.01);
        EXPECT_FALSE(Playing().isEmpty());
        EXPECT_NE(Playing(), before);
    }
    sounds.OnClick_ChangeShuffleMode();
    sounds.PlayMusicByName("Noon", true);  // the list is sorted: Dawn, Dusk, Noon
    // Noon is last, so the next track wraps round to Dawn, and the previous one from Dawn wraps
    // back to Noon.
    sounds.PlayNextMusic(true);
    EXPECT_EQ(Playing(), "Dawn");
    sounds.PlayPreviousMusic(true);
    EXPECT_EQ(Playing(), "Noon");
    sounds.PlayMusicByName("No such track", true);
    EXPECT_EQ(Playing(), "Noon");
    // With one track left there is no other to pick, so the rule against repeats must give way and
    // not search without end.
    sounds.listOfAllMusics.resize(1);
    sounds.PlayRandomMusic(false);
    EXPECT_EQ(Playing(), "Dawn");
}

TEST_F(SoundManagerTest, MusicAndRainWaitWhileThePlayerLooksElsewhere) {
    SoundManager& sounds = Open(Scene::Game);
    Sounds::PlayWeather("Rain");
    Host::SetFocus(false);
    Host::Frame(0.01);
    EXPECT_EQ(sounds.music_Source.state(), State::Paused);
    EXPECT_EQ(sounds.weather_Source.state(), State::Paused);
    Host::SetFocus(true);
    // No frame is run before this check: the return of focus must itself set both channels going.
    EXPECT_TRUE(sounds.music_Source.isPlaying() && sounds.weather_Source.isPlaying());

    // A pause by the player and a stopped rain must both survive a loss and return of focus, which
    // may resume only what the loss had paused.
    sounds.PlayPause(true);
    Sounds::StopWeather();
    Host::SetFocus(false);
    Host::SetFocus(true);
    Host::Frame(0.01);
    EXPECT_EQ(sounds.music_Source.state(), State::Paused);
    EXPECT_EQ(sounds.weather_Source.state(), State::Stopped);

    sounds.PlayNextMusic(true);  // another track follows the one that has ended
    sounds.music_Source.ClipEnded();
    Host::Frame(0.01);
    EXPECT_TRUE(sounds.music_Source.isPlaying());
}

TEST_F(SoundManagerTest, ModsAddMusicAndReplaceTheSoundsOfUnits) {
    ModContent::moddedMusics = {{"Own", "own.ogg", {}}};
    // Click is put among the attack sounds to show that interface sounds are not looked up there.
    ModContent::moddedAttackSounds = {{"Rifles", "loud.wav", {}}, {"Click", "loud.wav", {}}};
    PlayerSettings::Instance().DisableVanillaSoundtracks = true;
    SoundManager& sounds = Open(Scene::Game);
    EXPECT_EQ(Playing(), "Own");
    EXPECT_EQ(SoundManager::GetAttackSound("Rifles").file, "loud.wav");
    EXPECT_NE(SoundManager::GetUISound("Click").file, "loud.wav");
    EXPECT_EQ(SoundManager::GetMovementSound("Horse").name, "Horse");
    // Names are matched by case, and one that is not found gives an empty clip that tests as
    // false.
    EXPECT_FALSE(SoundManager::GetMovementSound("horse"));

    // With nothing in the list, a step back must neither reach for an entry nor start anything in
    // the next frame.
    sounds.listOfAllMusics.clear();
    sounds.music_Source.Stop();
    sounds.PlayPreviousMusic(true);
    Host::Frame(0.01);
    EXPECT_EQ(Playing(), "");
}

TEST_F(SoundManagerTest, EachSceneHasItsMusic) {
    EXPECT_EQ(Open(Scene::MainMenu).music_Source.clip().name, "The Map Room");
    EXPECT_TRUE(SoundManager::instance->music_Source.isLooping());
    const World anew{3, 3};  // the menu drops the last game
    ModContent::moddedMusics = {{"Own", "own.ogg", {}}};
    // Three is the number of battle tracks in the folder; the mod's track would make it four.
    EXPECT_EQ(Open(Scene::MapEditor).listOfAllMusics.size(), 3u);
    EXPECT_NE(Playing(), "");
    // The local world is destroyed at the end of this body, before the fixture, so the scene has
    // to go first.
    Host::Reset();  // the scene ends before the game that it shows
}

TEST_F(SoundManagerTest, UnitsAreSofterFromHighAboveAndAnswerLater) {
    SoundManager& sounds = Open(Scene::Game);
    CameraGO::instance->SetZoom(5);
    Host::Frame(0.01);
    EXPECT_FLOAT_EQ(sounds.unit_Source.volume(), PlayerSettings::Instance().UnitVolume);
    CameraGO::instance->SetZoom(100);
    Host::Frame(0.01);
    EXPECT_LT(sounds.unit_Source.volume(), PlayerSettings::Instance().UnitVolume / 2);

    PortRecorder recorder;
    Sounds::PlayDelayedUnitSound(0.5f, "Rifles");
    // The two runs end at 0.4 and 0.6 seconds, on either side of the delay of 0.5, with room for
    // the length of a frame.
    Host::RunFor(0.4);
    EXPECT_FALSE(recorder.take().contains("SoundOutput::PlayOnce(unit, Rifles)"));
    Host::RunFor(0.2);
    EXPECT_TRUE(recorder.take().contains("SoundOutput::PlayOnce(unit, Rifles)"));
}

TEST_F(SoundManagerTest, ThePanelShowsWhatPlaysAndKeepsTheVolumes) {
    SoundManager& sounds = Open(Scene::Game);
    auto& panel = *Scenes::Root().Find<SoundPanel>();
    panel.Show();
    panel.container[1].track.Click();
    EXPECT_EQ(Playing(), "Dusk");
    for (int i = 0; i < 3; ++i) EXPECT_EQ(panel.container[i].currentlyPlayedImage.visible(), i == 1);
    panel.musicVolume_Slider.Drag(0.25f);
    EXPECT_EQ(sounds.music_Source.volume(), 0.25f);
    // The panel is never closed by hand, so leaving the scene must be enough to store the volume.
    // Reset then wipes the value in memory, and 0.25 can come back only through Load.
    Scenes::Load(Scene::MainMenu);  // in whichever way the player gets there
    Host::Frame(0.01);
    PlayerSettings::Reset();
    PlayerSettings::Load();
    EXPECT_EQ(PlayerSettings::Instance().MusicVolume, 0.25f);
}
