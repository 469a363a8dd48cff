/*
 * Connects the sliders and music buttons of the sound panel to SoundManager, and reads the volumes
 * back from PlayerSettings. Changes travel one way through the callbacks, while ShowVolumes sets
 * the sliders silently, so showing a value doesn't count as changing it. The track rows are built
 * once, and RefreshPlayingIcon then marks the current one whenever the manager reports other
 * music.
 */
#include "ui/sound_panel.h"

#include "core/settings/player_settings.h"
#include "host/scenes.h"
#include "i18n/scene_translator.h"
#include "view/sound_manager.h"

static const InScene<SoundPanel> kSoundPanelInScene({Scene::Game},
                                                    {.creation = Creation::Briefing, .isHidden = true});

void SoundPanel::OnCreate() {
    SetUpVolumes();
    SetUpMusic();
    // Comes last because it goes through the rows that SetUpMusic adds.
    RefreshPlayingIcon();
}

void SoundPanel::SetUpVolumes() {
    const auto bind = [](Slider& slider, auto change) {
        // The manager is looked up at each change; `change` is copied into the callback because it
        // is gone once bind returns.
        slider.onValueChanged = [change](float value) { (SoundManager::instance->*change)(value); };
    };
    bind(unitVolume_Slider, &SoundManager::ChangeUnitVolume);
    bind(weatherVolume_Slider, &SoundManager::ChangeWeatherVolume);
    bind(musicVolume_Slider, &SoundManager::ChangeMusicVolume);
    bind(UIVolume_slider, &SoundManager::ChangeUIVolume_Slider);
    ShowVolumes();
}

void SoundPanel::ShowVolumes() {
    const PlayerSettings& settings = PlayerSettings::Instance();
    unitVolume_Slider.SetValueWithoutNotify(settings.UnitVolume);
    weatherVolume_Slider.SetValueWithoutNotify(settings.WeatherVolume);
    musicVolume_Slider.SetValueWithoutNotify(settings.MusicVolume);
    UIVolume_slider.SetValueWithoutNotify(settings.UIVolume);
}

void SoundPanel::SetUpMusic() {
    SoundManager& sounds = *SoundManager::instance;
    sounds.onMusicChanged += [this] { RefreshPlayingIcon(); };
    previous.onClick = [&] { sounds.PlayPreviousMusic(true); };
    playPause.onClick = [&] { sounds.PlayPause(true); };
    next.onClick = [&] { sounds.PlayNextMusic(true); };
    shuffle_toggle.SetValueWithoutNotify(PlayerSettings::Instance().ShuffleMusics);
    // The new value is ignored and the manager is only told to change the mode, so the toggle has
    // to start out in step with the setting.
    shuffle_toggle.onValueChanged = [&](bool) { sounds.OnClick_ChangeShuffleMode(); };
    LocalizeTooltip(showPlaylist, "tooltip-playlist button");
    showPlaylist.onClick = [this] { OnClick_ShowHidePlaylist(); };
    playlist.SetVisible(false);
    for (const SoundClip& music : sounds.listOfAllMusics) {
        container.Add([&](TrackRow& row) {
            row.track.SetText(Markup::Escape(music.name));
            row.track.onClick = [&sounds, name = music.name] { sounds.PlayMusicByName(name, true); };
        });
    }
}

void SoundPanel::OnClick_ShowHidePlaylist() {
    SoundManager::instance->PlayUIClickSound();
    playlist.SetVisible(!playlist.visible());
    RefreshPlayingIcon();
}

void SoundPanel::RefreshPlayingIcon() {
    const QString name = Markup::Escape(SoundManager::instance->music_Source.clip().name);
    // Rows are matched by their text, which was escaped when it was set, so the clip's name must
    // be escaped too. Tracks of the same name are marked together.
    for (TrackRow& row : container) row.currentlyPlayedImage.SetVisible(row.track.text() == name);
    Q_EMIT musicChanged();
}

bool SoundPanel::playing() const {
    // Answers false as long as there is no SoundManager.
    return SoundManager::instance && SoundManager::instance->music_Source.isPlaying();
}
