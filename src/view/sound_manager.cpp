/*
 * Plays interface, unit, weather and music sounds, each on a channel of its own. The game's rules
 * reach it through the hooks installed at creation, which find a clip by name and pass it to a
 * channel. Creation sets the volumes before it starts the music. Outside the main menu the tracks
 * stand in one list, PlayTrack switches between them, and OnFrame moves on when a track has ended.
 * Two flags, for a pause by the player and for lost focus, keep that silence from being taken for
 * a track's end.
 */
#include "view/sound_manager.h"

#include "base/random.h"
#include "core/content/mod_sounds.h"
#include "core/settings/player_settings.h"
#include "host/curve.h"
#include "host/host.h"
#include "host/scenes.h"
#include "ports/sounds.h"
#include "view/camera_go.h"

// One of the services: what comes after them plays sounds, or loads the volumes, while it is created.
static const InScene<SoundManager> kSoundManagerInScene({Scene::MainMenu, Scene::Game, Scene::MapEditor},
                                                        {.creation = Creation::Services});

namespace {

// The volume of units by the height of the camera. From far above a battle is a murmur, not silence.
const Curve kSoundVolumeByDistance{{{5, 1}, {15, 0.85f}, {40, 0.5f}, {100, 0.25f}}};

// Further takes of "Attacking/Rifles" are "Sound takes/Attacking/Rifles 2" and so on.
SoundClip AnyTake(const QString& sound) {
    std::vector<SoundClip> takes{Assets::FindSound("Sounds/" + sound)};
    if (!takes[0]) return {};
    const auto next = [&] {
        // The first take has no number, so the search starts at 2 and ends at the first gap: with
        // takes 2 and 4 but no 3, the fourth is never found.
        return Assets::FindSound(QString("Sound takes/%1 %2").arg(sound).arg(takes.size() + 1));
    };
    while (const SoundClip take = next()) takes.push_back(take);
    SoundClip chosen = takes[size_t(Random::looks().range(0, int(takes.size())))];
    // Whichever take was drawn, it bears the first one's name, so code that compares names sees
    // one and the same sound.
    chosen.name = takes[0].name;
    return chosen;
}

// A mod's clip is matched by its bare name, without the folder, and wins over the packed takes.
SoundClip FindClip(const std::vector<SoundClip>& modded, const QString& folder, const QString& name) {
    const auto own =
        std::find_if(modded.begin(), modded.end(), [&](auto& clip) { return clip.name == name; });
    return own != modded.end() ? *own : AnyTake(folder + name);
}

// A stopped channel is left alone, since Play would start it again.
void Resume(SoundChannel& channel) {
    if (channel.state() == SoundChannel::State::Paused) channel.Play();
}

PlayerSettings& Settings() {
    return PlayerSettings::Instance();
}

}  // namespace

SoundClip SoundManager::GetMovementSound(const QString& name) {
    return FindClip(ModContent::moddedMovementSounds, "Moving/", name);
}
SoundClip SoundManager::GetAttackSound(const QString& name) {
    return FindClip(ModContent::moddedAttackSounds, "Attacking/", name);
}
SoundClip SoundManager::GetUISound(const QString& name) {
    return AnyTake("UI/" + name);
}

void SoundManager::OnCreate() {
    instance = this;
    UI_Source.SetVolume(Settings().UIVolume);
    music_Source.SetVolume(Settings().MusicVolume);
    unit_Source.SetVolume(Settings().UnitVolume);
    weather_Source.SetVolume(Settings().WeatherVolume);
    weather_Source.SetLooping(true);
    AnswerRules();
    StartMusic();
    if (!Host::HasFocus()) OnFocus(false);  // the player looked at another window while the scene loaded
}

void SoundManager::AnswerRules() {
    Install(Sounds::PlayUISound, [this](const QString& name) { UI_Source.PlayOnce(GetUISound(name)); });
    Install(Sounds::PlayMovementSound,
            [this](const QString& name) { unit_Source.PlayOnce(GetMovementSound(name)); });
    Install(Sounds::PlayAttackSound,
            [this](const QString& name) { unit_Source.PlayOnce(GetAttackSound(name)); });
    Install(Sounds::PlayDelayedUnitSound,
            [this](float delay, const QString& name) { PlayDelayedUnitSound(delay, name); });
    Install(Sounds::PlayWeather, [this](const QString& name) { PlayWeather(name); });
    Install(Sounds::StopWeather, [this] { weather_Source.Stop(); });
    // Reaches the channels only. The settings stay as they are, unlike in ChangeMusicVolume and
    // ChangeUIVolume_Slider.
    Install(Sounds::SetVolumes, [this](float ui, float music) {
        UI_Source.SetVolume(ui);
        music_Source.SetVolume(music);
    });
}

void SoundManager::PlayWeather(const QString& name) {
    const SoundClip clip = Assets::FindSound("Sounds/Weather/" + name);
    if (weather_Source.isPlaying() && weather_Source.clip() == clip) return;  // the same weather goes on
    weather_Source.SetClip(clip);
    weather_Source.Play();
    // Weather may change while the program has no focus. Playing and then pausing leaves the
    // channel in the paused state, the only one from which Resume wakes it when the focus returns.
    if (isAudioPaused_) weather_Source.Pause();
}

void SoundManager::StartMusic() {
    const Scene scene = Scenes::Active();
    if (scene == Scene::MainMenu) {
        // The menu has one piece, which mods may replace, and no list that another could follow from.
        music_Source.SetLooping(true);
        music_Source.SetClip(Assets::FindSound("Music/Menu/The Map Room"));
        music_Source.Play();
        return;
    }
    for (const QString& track : Assets::List("Music/Battle")) {
        listOfAllMusics.push_back(Assets::FindSound(track));
    }
    if (scene == Scene::MapEditor) return;  // OnFrame starts a track
    // Cleared before the mods' tracks are added, so those remain. With no such tracks the list is
    // empty and the game has no music.
    if (Settings().DisableVanillaSoundtracks) listOfAllMusics.clear();
    listOfAllMusics.insert(listOfAllMusics.end(), ModContent::moddedMusics.begin(),
                           ModContent::moddedMusics.end());
    PlayRandomMusic(false);
}

void SoundManager::OnDestroy() {
    // The main menu reads the sound settings anew, in whichever way the player gets there.
    if (Scenes::Active() != Scene::MainMenu) SaveSoundSettings();
}

void SoundManager::OnFrame() {
    // A channel that isn't playing may be paused or at its end; only when neither flag is set has
    // the track run out.
    if (!music_Source.isPlaying() && !isMusicPaused_ && !isAudioPaused_) PlayNextMusic(false);
    if (Scenes::Active() == Scene::Game && CameraGO::instance) {
        // Set anew each frame from the stored setting, so zooming never wears it down: at height
        // 40 a setting of 0.8 gives 0.8 * 0.5 = 0.4.
        unit_Source.SetVolume(Settings().UnitVolume *
                              kSoundVolumeByDistance.At(CameraGO::instance->orthographicSize));
    }
}

void SoundManager::OnFocus(bool has) {
    // Kept apart from isMusicPaused_, so that coming back to the window doesn't restart music the
    // player had paused.
    isAudioPaused_ = !has;
    if (has) {
        if (!isMusicPaused_) Resume(music_Source);
        Resume(weather_Source);  // a source that was stopped stays silent: the sky is clear
    } else {
        music_Source.Pause();
        weather_Source.Pause();
    }
}

void SoundManager::PlayUIClickSound() {
    UI_Source.PlayOnce(GetUISound("Click"));
}
void SoundManager::PlayDelayedUnitSound(float delay, const QString& name) {
    // The name is captured by value because the caller's string may be gone when the delay ends.
    // The clip is looked up only then.
    CallLater("PlayDelayedUnitSound", delay, [this, name] { unit_Source.PlayOnce(GetAttackSound(name)); });
}

// The index must lie within the list; callers turn back on an empty one before they get here.
void SoundManager::PlayTrack(int index) {
    musicIndex_ = index;
    isMusicPaused_ = false;  // or no other track would follow this one
    music_Source.SetClip(listOfAllMusics[size_t(index)]);
    music_Source.Play();
    onMusicChanged();
}

void SoundManager::PlayRandomMusic(bool fromUI) {
    if (fromUI) PlayUIClickSound();
    const int count = int(listOfAllMusics.size());
    if (count == 0) return;
    int index = 0;
    // With a single track the loop below would never end once that track had been played. At first
    // lastMusicIndex_ is -1, so any track may open.
    if (count > 1) {
        do {
            index = Random::looks().range(0, count);
        } while (index == lastMusicIndex_);
    }
    lastMusicIndex_ = index;
    PlayTrack(index);
}

void SoundManager::PlayNextMusic(bool fromUI) {
    if (Settings().ShuffleMusics) return PlayRandomMusic(fromUI);
    if (fromUI) PlayUIClickSound();
    if (listOfAllMusics.empty()) return;
    lastMusicIndex_ = musicIndex_;
    // Wraps round: after index 4 of five tracks comes 0.
    PlayTrack((musicIndex_ + 1) % int(listOfAllMusics.size()));
}

void SoundManager::PlayPreviousMusic(bool fromUI) {
    if (fromUI) PlayUIClickSound();
    if (listOfAllMusics.empty()) return;
    lastMusicIndex_ = musicIndex_;
    // From index 3 it goes to 2, and from 0 in a list of five to 5 - 1 = 4. This follows the list
    // even in shuffle mode, not the order in which tracks were heard.
    PlayTrack((musicIndex_ > 0 ? musicIndex_ : int(listOfAllMusics.size())) - 1);
}

void SoundManager::PlayMusicByName(const QString& name, bool fromUI) {
    if (fromUI) PlayUIClickSound();
    const auto track = std::find_if(listOfAllMusics.begin(), listOfAllMusics.end(),
                                    [&](auto& clip) { return clip.name == name; });
    if (track != listOfAllMusics.end()) PlayTrack(int(track - listOfAllMusics.begin()));
    // Taken after PlayTrack, so it holds the track now chosen and a shuffle won't pick that one
    // next. An unknown name leaves the music as it was.
    lastMusicIndex_ = musicIndex_;
}

void SoundManager::PlayPause(bool fromUI) {
    if (fromUI) PlayUIClickSound();
    // Noted before the channel changes, as isPlaying would answer differently afterwards.
    isMusicPaused_ = music_Source.isPlaying();
    isMusicPaused_ ? music_Source.Pause() : music_Source.Play();
    onMusicChanged();
}

void SoundManager::OnClick_ChangeShuffleMode() {
    PlayUIClickSound();
    Settings().ShuffleMusics = !Settings().ShuffleMusics;
    // The current track counts as the last one, so the first random choice is a different one if
    // the list has more than one.
    lastMusicIndex_ = musicIndex_;
}

// Like its siblings, changes the setting in memory and the channel at once; SaveSoundSettings
// stores it later. During a game OnFrame soon replaces the channel's value with one that also
// heeds the camera's height.
void SoundManager::ChangeUnitVolume(float volume) {
    Settings().UnitVolume = volume;
    unit_Source.SetVolume(volume);
}
void SoundManager::ChangeWeatherVolume(float volume) {
    Settings().WeatherVolume = volume;
    weather_Source.SetVolume(volume);
}
void SoundManager::ChangeMusicVolume(float volume) {
    Settings().MusicVolume = volume;
    music_Source.SetVolume(volume);
}
void SoundManager::ChangeUIVolume_Slider(float volume) {
    Settings().UIVolume = volume;
    UI_Source.SetVolume(volume);
}
void SoundManager::SaveSoundSettings() {
    PlayerSettings::Save();
}
