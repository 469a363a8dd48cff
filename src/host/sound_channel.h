// A voice of the game: one clip that plays, pauses and ends, and short sounds layered over it. Without a
// sound output a clip plays until it is stopped.
#pragma once

#include "host/assets.h"
#include "ports/port.h"

class SoundChannel;

// Installed by what makes the channels heard.
namespace SoundOutput {

inline Port<void(SoundChannel& channel)> Update{
    "SoundOutput::Update"};  // clip, volume, loop or state changed
inline Port<void(SoundChannel& channel, const SoundClip& clip)> PlayOnce{"SoundOutput::PlayOnce"};
inline Port<void(SoundChannel& channel)> Forget{"SoundOutput::Forget"};  // the channel is gone

}  // namespace SoundOutput

class SoundChannel {
  public:
    enum class State { Stopped, Playing, Paused };

    explicit SoundChannel(const QString& name) : name(name) {}
    ~SoundChannel();
    SoundChannel(const SoundChannel&) = delete;
    SoundChannel& operator=(const SoundChannel&) = delete;

    const QString name;

    void SetClip(const SoundClip& clip);  // stops what plays
    void Play();                          // from the start, or on from a pause; nothing without a clip
    void Pause();                         // nothing unless it plays
    void Stop();
    void SetVolume(float volume);  // 0 to 1, for short sounds too
    void SetLooping(bool isLooping);
    void PlayOnce(const SoundClip& clip);  // over what plays; nothing for none
    void ClipEnded() { Stop(); }           // the output tells

    const SoundClip& clip() const { return clip_; }
    State state() const { return state_; }
    bool isPlaying() const { return state_ == State::Playing; }
    float volume() const { return volume_; }
    bool isLooping() const { return isLooping_; }

  private:
    void SetState(State state);

    SoundClip clip_;
    State state_ = State::Stopped;
    float volume_ = 1.0f;
    bool isLooping_ = false;
};

inline QString PortText(const SoundChannel& channel) {
    return channel.name;
}
