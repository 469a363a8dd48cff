#include "app/sound/mixer.h"

#include <cmath>

namespace {

constexpr size_t kMostSounds = 16;    // of a channel at once: in a great volley nobody hears one more
constexpr float kFullSounds = 4;      // sounds beyond these are softer: a computer's fast turn is no blast
constexpr float kFade = 1.0f / 2205;  // of the gain, a frame, so that no sound begins or stops with a click
constexpr float kRelease = 1.0f / 22'050;
constexpr float kLoudest = 0.95f;

}  // namespace

void Mixer::Update(int channel, const Channel& wanted) {
    Strip& strip = strips_[channel];
    const bool isOver = wanted.state == SoundChannel::State::Stopped || wanted.file != strip.wanted.file;
    if (strip.clip && isOver) {
        strip.clip->isLeaving = true;
        // What nobody hears has nothing to fade: without a sound card it would never go.
        if (strip.clip->gain > 0) strip.others.push_back(std::move(strip.clip));
        strip.clip.reset();
    }
    strip.wanted = wanted;
    if (wanted.state == SoundChannel::State::Playing && !strip.clip) {
        strip.clip = std::make_unique<Voice>(Voice{SoundFile(wanted.file)});
    }
}

void Mixer::PlayOnce(int channel, const QString& file) {
    Strip& strip = strips_[channel];
    if (strip.others.size() >= kMostSounds) strip.others.front()->isLeaving = true;
    if (strip.others.size() >= kMostSounds * 2) return;
    // Sounds that play already stay as they are. The new one starts at full gain: a shot that fades in is no
    // shot.
    const float share = 1 / std::sqrt(std::max(1.0f, float(strip.others.size() + 1) / kFullSounds));
    strip.others.push_back(
        std::make_unique<Voice>(Voice{SoundFile(file), share, strip.wanted.volume * share}));
}

void Mixer::Forget(int channel) {
    // Channels that were forgotten before have faded away by now.
    std::erase_if(strips_,
                  [](const auto& one) { return one.second.isForgotten && one.second.others.empty(); });
    Update(channel, {});
    Strip& strip = strips_[channel];
    for (const auto& voice : strip.others) voice->isLeaving = true;
    strip.isForgotten = true;
}

std::vector<Mixer::Ended> Mixer::TakeEnded() {
    return std::exchange(ended_, {});
}

// False once the voice is done.
bool Mixer::Add(Voice& voice, float volume, bool isLooping, float* frames, int count) {
    if (!voice.file.isOpen()) return false;
    const float most = kFade * float(count), target = voice.isLeaving ? 0 : volume * voice.share;
    const float gain = std::clamp(target, voice.gain - most, voice.gain + most);
    const int played = voice.file.AddTo(frames, count, voice.gain, gain, isLooping);
    voice.gain = gain;
    return played == count && !(voice.isLeaving && gain == 0);
}

void Mixer::MixClip(int channel, Strip& strip, float* frames, int count) {
    if (!strip.clip) return;
    const bool isPlaying = strip.wanted.state == SoundChannel::State::Playing;
    if (!isPlaying && strip.clip->gain == 0) return;  // the clip waits where it was paused
    if (Add(*strip.clip, isPlaying ? strip.wanted.volume : 0, strip.wanted.isLooping, frames, count)) return;
    strip.clip.reset();
    strip.wanted.state = SoundChannel::State::Stopped;
    ended_.push_back({channel, strip.wanted.file});
}

void Mixer::Mix(float* frames, int count) {
    std::fill_n(frames, count * SoundFile::kChannels, 0.0f);
    for (auto& [channel, strip] : strips_) {
        MixClip(channel, strip, frames, count);
        std::erase_if(strip.others, [&, volume = strip.wanted.volume](const auto& voice) {
            return !Add(*voice, volume, false, frames, count);
        });
    }
    Limit(frames, count);
}

// Many sounds at once are turned down together, to what one may have, and slowly up again.
void Mixer::Limit(float* frames, int count) {
    for (int i = 0; i < count * SoundFile::kChannels; i += SoundFile::kChannels) {
        const float peak = std::max(std::abs(frames[i]), std::abs(frames[i + 1]));
        limit_ = std::min(1.0f, limit_ + kRelease);
        if (peak * limit_ > kLoudest) limit_ = kLoudest / peak;
        frames[i] *= limit_;
        frames[i + 1] *= limit_;
    }
}
