#include "host/sound_channel.h"

#include <algorithm>

SoundChannel::~SoundChannel() {
    if (SoundOutput::installed) SoundOutput::installed->Forget(*this);
}

void SoundChannel::Tell() {
    if (SoundOutput::installed) SoundOutput::installed->Update(*this);
}

void SoundChannel::SetState(State state) {
    state_ = state;
    Tell();
}

void SoundChannel::SetClip(const SoundClip& clip) {
    clip_ = clip;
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
    if (volume == volume_) return;
    volume_ = volume;
    Tell();
}
void SoundChannel::SetLooping(bool isLooping) {
    isLooping_ = isLooping;
    Tell();
}
void SoundChannel::PlayOnce(const SoundClip& clip) {
    if (clip && SoundOutput::installed) SoundOutput::installed->PlayOnce(*this, clip);
}
