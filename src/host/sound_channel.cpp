/*
 * Keeps the state of one voice and reports changes to SoundOutput. Values are stored before Update
 * is called, so the output can read the new ones from the channel.
 */
#include "host/sound_channel.h"

#include <algorithm>

SoundChannel::~SoundChannel() {
    SoundOutput::Forget(*this);
}

void SoundChannel::SetState(State state) {
    state_ = state;
    SoundOutput::Update(*this);
}

void SoundChannel::SetClip(const SoundClip& clip) {
    clip_ = clip;
    // Not by Stop(), which would keep a new clip from the output when the channel is stopped
    // already.
    SetState(State::Stopped);
}
void SoundChannel::Play() {
    if (clip_ && !isPlaying()) SetState(State::Playing);
}
void SoundChannel::Pause() {
    if (isPlaying()) SetState(State::Paused);
}
void SoundChannel::Stop() {
    if (state_ != State::Stopped) SetState(State::Stopped);
}
void SoundChannel::SetVolume(float volume) {
    volume = std::clamp(volume, 0.0f, 1.0f);
    // Compared after clamping: 1.5 at full volume changes nothing.
    if (volume == volume_) return;
    volume_ = volume;
    SoundOutput::Update(*this);
}
void SoundChannel::SetLooping(bool isLooping) {
    isLooping_ = isLooping;
    SoundOutput::Update(*this);
}
void SoundChannel::PlayOnce(const SoundClip& clip) {
    if (clip) SoundOutput::PlayOnce(*this, clip);
}
