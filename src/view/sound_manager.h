// All that the game lets its player hear: clips by name, four channels with the player's volumes, and the
// music. A sound that is often heard has several takes; each look-up gives another.
#pragma once

#include "host/component.h"
#include "host/controls/listeners.h"
#include "host/sound_channel.h"

class SoundManager : public Component {
    Q_OBJECT

  public:
    static inline Handle<SoundManager> instance;  // of the scene

    // None when there is no clip of that name.
    static SoundClip GetMovementSound(const QString& name);
    static SoundClip GetAttackSound(const QString& name);
    static SoundClip GetUISound(const QString& name);

    void PlayUIClickSound();
    void PlayDelayedUnitSound(float delay, const QString& name);  // in game seconds; an attack's sound

    // `fromUI` when a button asks, which clicks first.
    void PlayRandomMusic(bool fromUI);
    void PlayNextMusic(bool fromUI);
    void PlayPreviousMusic(bool fromUI);
    void PlayMusicByName(const QString& name, bool fromUI);
    void PlayPause(bool fromUI);
    void OnClick_ChangeShuffleMode();

    void ChangeUnitVolume(float volume);
    void ChangeWeatherVolume(float volume);
    void ChangeMusicVolume(float volume);
    void ChangeUIVolume_Slider(float volume);
    void SaveSoundSettings();

    SoundChannel unit_Source{"unit"};
    SoundChannel weather_Source{"weather"};
    SoundChannel music_Source{"music"};
    SoundChannel UI_Source{"interface"};

    std::vector<SoundClip> listOfAllMusics;
    Listeners<> onMusicChanged;  // another track, paused or resumed

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnFocus(bool has) override;
    void OnDestroy() override;

  private:
    void AnswerRules();
    void PlayWeather(const QString& name);
    void StartMusic();
    void PlayTrack(int index);

    int musicIndex_ = 0;
    int lastMusicIndex_ = -1;
    bool isMusicPaused_ = false;  // by the player
    bool isAudioPaused_ = false;  // the program has lost the focus
};
