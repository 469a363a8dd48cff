/*
 * Plays WAV files of constant loudness through a Mixer and judges the result by one number, the
 * loudness of the last frame mixed. Constant writes such a file into a temporary folder, and Hear
 * takes so many frames out of the mixer. The mixer keeps its place between calls, so the frames of
 * successive Hear calls add up and decide which sounds still play at each check.
 */
#include "app/sound/mixer.h"

#include "base/files.h"

#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

using State = SoundChannel::State;

class MixerTest : public testing::Test {
  protected:
    // A WAV file that repeats one value, so that it is equally loud all the time.
    QString Constant(const QString& name, float loud, int frames, int rate = SoundFile::kRate) {
        // The argument's type sets the width of the field: an int gives four bytes, an int16_t
        // two.
        const auto bytes = [](auto value) {
            return QByteArray(reinterpret_cast<const char*>(&value), sizeof value);
        };
        QByteArray samples;
        for (int i = 0; i < frames; ++i) samples += bytes(int16_t(loud * 32'767));
        const QByteArray format = "fmt " + bytes(16) + bytes(int16_t(1)) + bytes(int16_t(1)) + bytes(rate) +
                                  bytes(rate * 2) + bytes(int16_t(2)) + bytes(int16_t(16));
        const QByteArray data = "data" + bytes(int(samples.size())) + samples;
        Files::Write(folder.filePath(name),
                     "RIFF" + bytes(int(4 + format.size() + data.size())) + "WAVE" + format + data);
        return folder.filePath(name);
    }
    // Mixes so many frames and gives the last one's loudness.
    float Hear(int frames) {
        std::vector<float> mixed(size_t(frames) * 2);
        mixer.Mix(mixed.data(), frames);
        return std::max(mixed[mixed.size() - 2], mixed.back());
    }

    QTemporaryDir folder;
    Mixer mixer;
};

}  // namespace

TEST_F(MixerTest, AClipPlaysPausesLoopsAndEnds) {
    Mixer::Channel music{Constant("music.wav", 0.5f, 30'000), State::Playing, 0.5f, false};
    mixer.Update(1, music);
    EXPECT_NEAR(Hear(10'000), 0.25f, 0.01f);
    music.state = State::Paused;
    mixer.Update(1, music);
    Hear(5000);
    EXPECT_EQ(Hear(100'000), 0);
    EXPECT_TRUE(mixer.TakeEnded().empty());
    music.state = State::Playing;
    mixer.Update(1, music);
    EXPECT_NEAR(Hear(5000), 0.25f, 0.01f);
    // 10'000, 5000 and 20'000 frames exceed the clip's 30'000, while the frames of the pause do
    // not count.
    Hear(20'000);
    EXPECT_EQ(mixer.TakeEnded().size(), 1u);
    EXPECT_EQ(Hear(100), 0);

    music.isLooping = true;
    mixer.Update(1, music);
    EXPECT_NEAR(Hear(100'000), 0.25f, 0.01f);
    mixer.Forget(1);
    Hear(5000);
    EXPECT_EQ(Hear(100), 0);
}

TEST_F(MixerTest, ShortSoundsAddUpToNoMoreThanACardCanTake) {
    mixer.Update(1, {});
    mixer.PlayOnce(1, folder.filePath("missing.ogg"));
    const QString slow = Constant("slow.wav", 0.4f, 10'000, 22'050);
    mixer.PlayOnce(1, slow);
    EXPECT_NEAR(Hear(15'000), 0.4f, 0.01f);  // the file lasts twice as long at our rate
    // Added up plainly, a hundred of these would reach 40.
    for (int i = 0; i < 100; ++i) mixer.PlayOnce(1, slow);
    EXPECT_LE(Hear(100), 0.96f);
    EXPECT_GT(Hear(100), 0.9f);
}

TEST_F(MixerTest, ManySoundsAtOnceAreNoBlast) {
    const QString shot = Constant("shot.wav", 0.1f, 10'000), silence = Constant("silence.wav", 0, 10'000);
    for (int i = 0; i < 4; ++i) mixer.PlayOnce(1, shot);
    // Silent sounds raise the number of sounds to fifteen without adding loudness. The next shot
    // then adds only 0.05 to the 0.4.
    for (int i = 0; i < 11; ++i) mixer.PlayOnce(1, silence);
    EXPECT_NEAR(Hear(2500), 0.4f, 0.01f) << "the first shots stay as they are";
    mixer.PlayOnce(1, shot);
    EXPECT_NEAR(Hear(2500), 0.45f, 0.01f) << "the sixteenth is half as loud";
}
