// A sound file that is read as it plays: Ogg, WAV, FLAC or MP3, given out as stereo of one rate.
#pragma once

#include <QString>

#include <memory>
#include <vector>

struct sf_private_tag;

class SoundFile {
  public:
    static constexpr int kRate = 44'100;  // frames a second; a frame is a value for the left and the right
    static constexpr int kChannels = 2;

    explicit SoundFile(const QString& path);

    bool isOpen() const { return file_ != nullptr; }
    const QString& fault() const { return fault_; }  // why the file isn't open
    // Adds the next frames of the file, times the gain, which moves evenly from one value to the other. Gives
    // how many frames there were: fewer than `count` at the end, unless the file loops.
    int AddTo(float* frames, int count, float gainFrom, float gainTo, bool isLooping);

  private:
    bool Fill();  // reads on; false at the end

    struct Close {
        void operator()(sf_private_tag* file) const;
    };
    std::unique_ptr<sf_private_tag, Close> file_;
    QString fault_;
    int channels_ = 0;
    double step_ = 1;          // frames of the file for one that is given out
    double place_ = 0;         // of the next frame, in `read_`
    std::vector<float> read_;  // stereo
};
