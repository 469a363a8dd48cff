/*
 * Turns a score into a finished Ogg file: the arranged and performed music goes through the
 * external fluidsynth program, and the stereo samples it gives back are evened out, trimmed,
 * brought to one loudness and limited. The order counts, for riding the gain and cutting silence
 * both change the loudness that is measured after them, and the limiter has to see the final gain.
 * The written file is read back for its check, so the faults include what the encoder did. Samples
 * lie left, right, left, right, which is why indices go in twos.
 */
#include "recording.h"

#include "base/files.h"
#include "checker.h"
#include "level.h"
#include "loudness.h"
#include "performer.h"
#include "sound_files.h"
#include "wave.h"

#include <QFile>
#include <QProcess>
#include <QTemporaryDir>

#include <cmath>

namespace {

const QString kFont = "/usr/share/sounds/sf2/FluidR3_GM.sf2";
constexpr double kWhole = -21;  // LUFS: under the sounds of the battle

Arrangement Read(const QString& scorePath) {
    return Arrange(ReadScore(QString::fromUtf8(Files::Read(scorePath))));
}

// The temporary folder goes away with its files on return or on a throw, so the samples are read
// into memory first. Only the values are handed on: the callers count on two channels at 44,100.
std::vector<float> Synthesize(const QByteArray& midi) {
    if (!QFile::exists(kFont)) {
        throw ScoreError(
            "Music needs a player and its instruments: apt-get install fluidsynth fluid-soundfont-gm");
    }
    const QTemporaryDir folder;
    Files::Write(folder.filePath("music.mid"), midi);
    // Waits for the program to end. The result is also nonzero when the program can't be started
    // or crashes, so one test covers these cases.
    const int failed = QProcess::execute("fluidsynth", {"-q",
                                                        "-n",
                                                        "-i",
                                                        "-g",
                                                        "0.5",
                                                        "-r",
                                                        "44100",
                                                        "-O",
                                                        "float",
                                                        "-F",
                                                        folder.filePath("music.wav"),
                                                        "-o",
                                                        "synth.chorus.active=0",
                                                        "-o",
                                                        "synth.reverb.active=1",
                                                        "-o",
                                                        "synth.reverb.room-size=0.82",
                                                        "-o",
                                                        "synth.reverb.damp=0.35",
                                                        "-o",
                                                        "synth.reverb.width=0.9",
                                                        "-o",
                                                        "synth.reverb.level=0.75",
                                                        "-o",
                                                        "synth.polyphony=512",
                                                        kFont,
                                                        folder.filePath("music.mid")});
    if (failed) throw ScoreError("fluidsynth failed");
    return ReadRecording(folder.filePath("music.wav")).frames;
}

// Brings soft and loud parts nearer together: a part that is soft in a concert hall would be lost under a
// battle.
void Ride(std::vector<float>& frames) {
    constexpr double kShare = 0.35;  // of the way towards the middle
    const Loudness loudness = MeasureLoudness(frames, 2);
    const double step = 4410;
    double gain = 0;
    for (size_t i = 0; i < frames.size() / 2; ++i) {
        // Each measure covers the three seconds that follow it; the change is made in their middle.
        const size_t middle = size_t(std::max(0.0, double(i) / step - 15));
        // Ten seconds in, i is 441,000 and the step 100, so measure 85 counts, which spans 8.5 to
        // 11.5 seconds. Near the end the last measure is held.
        const size_t moment = std::min(middle, loudness.course.size() - 1);
        // In decibels: a part 10 below the whole is raised by 3.5. The clamp limits the change to
        // between -3.5 and +4.9, so that near silence isn't pulled up without bound.
        const double away = std::clamp(loudness.whole - loudness.course[moment], -10.0, 14.0) * kShare;
        // Follows the target with a lag of about a second, so that steps between measures aren't
        // heard. The first frame takes its target at once.
        gain = i ? gain + (away - gain) / 44'100 : away;
        const auto factor = float(std::pow(10, gain / 20));
        frames[i * 2] *= factor;
        frames[i * 2 + 1] *= factor;
    }
}

void CutSilence(std::vector<float>& frames) {
    const auto isHeard = [](float value) { return std::abs(value) > 0.0004f; };
    const auto first = std::find_if(frames.begin(), frames.end(), isHeard) - frames.begin();
    const auto last = frames.rend() - std::find_if(frames.rbegin(), frames.rend(), isHeard);
    // The end is cut before the front, since `last` counts from the old beginning. Halving and
    // doubling keeps whole pairs; an odd cut at the front would swap left and right.
    frames.resize(size_t(last) / 2 * 2);
    // Leaves 4410 values, a twentieth of a second in stereo, before the first heard one, so that a
    // soft attack stays whole.
    frames.erase(frames.begin(), frames.begin() + std::max<std::ptrdiff_t>(0, first / 2 * 2 - 4410));
    const size_t fade = std::min<size_t>(frames.size(), 2 * 44'100);
    for (size_t i = 0; i < fade; ++i) frames[frames.size() - 1 - i] *= std::min(1.0f, float(i) / float(fade));
}

}  // namespace

// Needs no synthesizer, so a score can be checked where none is installed.
QStringList CheckScore(const QString& scorePath) {
    return CheckMusic(Read(scorePath));
}

QStringList RecordMusic(const QString& scorePath, const QString& oggPath) {
    // The dice are shared by the whole program; seeding them here makes a score come out the same
    // whatever drew from them before.
    Dice().seed(1);
    const Arrangement music = Read(scorePath);
    std::vector<float> frames = Synthesize(Perform(music));
    Ride(frames);
    CutSilence(frames);
    // Decibels to a factor: a recording measured at -27 needs 6 more, which is a factor of about
    // 2.
    const auto gain = float(std::pow(10, (kWhole - MeasureLoudness(frames, 2).whole) / 20));
    for (float& value : frames) value *= gain;
    Limit(frames, 2, 0.8f);
    WriteOgg(oggPath, {frames, 2}, 0.35);
    return CheckMusic(music) + CheckRecording(ReadRecording(oggPath).frames);
}
