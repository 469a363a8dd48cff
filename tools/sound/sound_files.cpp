/*
 * Writes and reads sound through libsndfile as interleaved floats. The library counts frames while
 * the vector counts single values, so positions are multiplied by the channels. A handle closes
 * itself when it goes out of scope, also when an error is thrown.
 */
#include "sound_files.h"

#include "base/files.h"

#include <QDir>
#include <QFileInfo>

#include <algorithm>
#include <memory>
#include <sndfile.h>

using OpenFile = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

void WriteOgg(const QString& path, const Recording& recording, double quality) {
    QDir().mkpath(QFileInfo(path).path());
    SF_INFO info{};
    info.samplerate = recording.rate;
    info.channels = recording.channels;
    info.format = SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    const OpenFile file(sf_open(QFile::encodeName(path).constData(), SFM_WRITE, &info), sf_close);
    // Without a handle the library is asked for the error of the last failed opening.
    if (!file) throw FileError("Can't write the sound: " + QString(sf_strerror(nullptr)), path);
    // Has to come before the first write, after which the encoder's quality is settled.
    sf_command(file.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    const auto count = sf_count_t(recording.frames.size()) / recording.channels;
    constexpr sf_count_t kBlock = 4096;  // the encoder keeps each block on the stack
    for (sf_count_t at = 0; at < count; at += kBlock) {
        const sf_count_t frames = std::min(kBlock, count - at);
        if (sf_writef_float(file.get(), &recording.frames[size_t(at * recording.channels)], frames) !=
            frames) {
            throw FileError("Can't write all of the sound", path);
        }
    }
}

Recording ReadRecording(const QString& path) {
    SF_INFO info{};
    const OpenFile file(sf_open(QFile::encodeName(path).constData(), SFM_READ, &info), sf_close);
    if (!file) throw FileError("Can't read the sound: " + QString(sf_strerror(nullptr)), path);
    Recording recording{{}, info.channels, info.samplerate};
    std::vector<float> block(size_t(4096 * info.channels));
    while (const auto count = sf_readf_float(file.get(), block.data(), 4096)) {
        // The last block may be short, so only the frames just read are added; what lies behind
        // them is left from the block before.
        recording.frames.insert(recording.frames.end(), block.begin(), block.begin() + count * info.channels);
    }
    return recording;
}
