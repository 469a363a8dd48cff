/*
 * Decodes a sound with libsndfile as it plays and brings it to kRate by drawing a straight line
 * between neighbouring frames. AddTo moves place_ through the stereo buffer read_ and calls Fill
 * while the frame after that place is missing. Fill drops the frames already passed and appends
 * the next block.
 */
#include "app/sound/sound_file.h"

#include "base/log.h"

#include <QFile>

#include <cmath>
#include <sndfile.h>

namespace {

constexpr int kFramesAtOnce = 2048;

}  // namespace

void SoundFile::Close::operator()(sf_private_tag* file) const {
    sf_close(file);
}

SoundFile::SoundFile(const QString& path) {
    SF_INFO info{};
    file_.reset(sf_open(QFile::encodeName(path).constData(), SFM_READ, &info));
    if (!file_ || info.samplerate <= 0 || info.channels <= 0) {
        fault_ = sf_strerror(file_.get());
        Log::Warning(QString("The sound %1 can't be played: %2").arg(path, fault_));
        file_.reset();
        return;
    }
    channels_ = info.channels;
    // A file of 22,050 frames a second gives 0.5, so each of its frames spans two that are given
    // out.
    step_ = double(info.samplerate) / kRate;
}

bool SoundFile::Fill() {
    std::vector<float> block(size_t(kFramesAtOnce * channels_));
    const auto count =
        size_t(std::max<sf_count_t>(0, sf_readf_float(file_.get(), block.data(), kFramesAtOnce)));
    // The frames that are still to come, and the one before them, which a place between two needs.
    const size_t used = std::min(size_t(place_), read_.size() / kChannels);
    // With 2048 frames read and place_ at 2047.5, 2047 frames go, the last one stays and place_
    // becomes 0.5.
    read_.erase(read_.begin(), read_.begin() + std::ptrdiff_t(used * kChannels));
    place_ -= double(used);
    for (size_t frame = 0; frame < count; ++frame) {
        const float* values = &block[frame * size_t(channels_)];
        read_.push_back(values[0]);
        read_.push_back(values[channels_ > 1 ? 1 : 0]);
    }
    return count > 0;
}

int SoundFile::AddTo(float* frames, int count, float gainFrom, float gainTo, bool isLooping) {
    // Set by a rewind and cleared by frames that are read: a looping file that yields none ends
    // the call instead of being rewound forever.
    bool hasRewound = false;
    for (int i = 0; i < count; ++i) {
        while (size_t(place_) + 1 >= read_.size() / kChannels) {
            if (Fill()) {
                hasRewound = false;
            } else if (!isLooping || std::exchange(hasRewound, true)) {
                return i;
            } else {
                sf_seek(file_.get(), 0, SEEK_SET);
            }
        }
        const auto left = size_t(place_);
        const auto share = float(place_ - double(left));
        const float gain = gainFrom + (gainTo - gainFrom) * float(i) / float(count);
        for (size_t side = 0; side < kChannels; ++side) {
            const float* value = &read_[left * kChannels + side];
            frames[size_t(i) * kChannels + side] += gain * (value[0] + (value[kChannels] - value[0]) * share);
        }
        place_ += step_;
    }
    return count;
}
