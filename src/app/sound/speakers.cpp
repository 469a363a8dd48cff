/*
 * Carries the state of the game's channels to a sound card in another thread, and brings back word
 * of clips that have ended. Speakers numbers the channels and sends orders through Tell, and
 * SoundCard passes them to its Mixer. The audio sink pulls from MixedSound, which mixes on demand
 * and turns the result into 16-bit values. Only numbers and copied values cross between the
 * threads, while the channel pointers stay on the game's side.
 */
#include "app/sound/speakers.h"

#include "app/sound/mixer.h"
#include "base/log.h"
#include "ports/sound_files.h"

#include <QAudioSink>
#include <QMediaDevices>
#include <QTimer>

#include <memory>

// What the sound card reads from: an endless file of mixed sound.
class MixedSound : public QIODevice {
  public:
    explicit MixedSound(Mixer& mixer, std::function<void(const std::vector<Mixer::Ended>&)> onEnded)
        : mixer_(mixer), onEnded_(std::move(onEnded)) {
        // Unbuffered, or QIODevice would read ahead and mix sound before the sink asks for it.
        open(QIODevice::ReadOnly | QIODevice::Unbuffered);
    }
    bool isSequential() const override { return true; }
    // A constant amount, so that the sound never seems to run out.
    qint64 bytesAvailable() const override { return kMost; }

  protected:
    qint64 readData(char* data, qint64 size) override {
        // Only whole frames of 4 bytes are given: a request for 1,002 bytes yields 250 frames,
        // which is 1,000 bytes.
        const int frames = int(std::min(size, kMost) / kFrame);
        mixed_.resize(size_t(frames) * SoundFile::kChannels);
        mixer_.Mix(mixed_.data(), frames);
        auto* out = reinterpret_cast<qint16*>(data);
        // The mixer's limit holds values to 0.95 either way, so the largest becomes about 31,129
        // and fits.
        for (const float value : mixed_) *out++ = qint16(std::lround(value * 32'767));
        if (const auto ended = mixer_.TakeEnded(); !ended.empty()) onEnded_(ended);
        return frames * kFrame;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

  private:
    static constexpr qint64 kFrame = SoundFile::kChannels * sizeof(qint16);
    static constexpr qint64 kMost = 1 << 16;

    Mixer& mixer_;
    std::function<void(const std::vector<Mixer::Ended>&)> onEnded_;
    std::vector<float> mixed_;
};

class SoundCard : public QObject {
  public:
    using OnEnded = std::function<void(const std::vector<Mixer::Ended>& channels)>;
    explicit SoundCard(OnEnded onEnded) : sound_(mixer_, std::move(onEnded)) {
        sound_.setParent(this);  // so that it moves to the card's thread as well
        again_.setSingleShot(true);
        connect(&again_, &QTimer::timeout, this, [this] { Open(); });
    }

    // Called in the card's thread: asking the system for its cards may take long.
    void Start() {
        // Made here and not in the constructor, so that it belongs to the card's thread.
        devices_ = std::make_unique<QMediaDevices>();
        connect(devices_.get(), &QMediaDevices::audioOutputsChanged, this, [this] { Open(); });
        Open();
        if (!sink_) Log::Info("There is no sound card: the game plays silently.");
    }
    void Stop() {
        again_.stop();
        sink_.reset();
        devices_.reset();
    }
    void Update(int channel, const Mixer::Channel& wanted) { mixer_.Update(channel, wanted); }
    void PlayOnce(int channel, const QString& file) {
        // Nothing is mixed without a sink: the sounds would pile up and burst out together once a
        // card came.
        if (sink_) mixer_.PlayOnce(channel, file);
    }
    void Forget(int channel) { mixer_.Forget(channel); }

  private:
    // Runs at the start, when the outputs change and after a pause. A sink that already plays to
    // the default device is left alone, so its sound isn't interrupted.
    void Open() {
        const QAudioDevice device = QMediaDevices::defaultAudioOutput();
        if (device.isNull()) return sink_.reset();
        if (sink_ && device == device_) return;
        device_ = device;
        QAudioFormat format;
        format.setSampleRate(SoundFile::kRate);
        format.setChannelCount(SoundFile::kChannels);
        format.setSampleFormat(QAudioFormat::Int16);
        sink_ = std::make_unique<QAudioSink>(device, format);
        sink_->setBufferSize(format.bytesForDuration(80'000));
        // Queued because the handler destroys the sink, which must not happen while the sink is
        // still sending its signal.
        connect(
            sink_.get(), &QAudioSink::stateChanged, this, [this] { GiveUpIfStopped(); },
            Qt::QueuedConnection);
        sink_->start(&sound_);
        // Notices a start that fails at once, before Start looks at sink_.
        GiveUpIfStopped();
    }
    // The system's sound service has ended, and may start again.
    void GiveUpIfStopped() {
        // A queued call may come after the sink has gone.
        if (!sink_ || sink_->state() != QAudio::StoppedState) return;
        sink_.reset();
        again_.start(kPause);
    }

    static constexpr int kPause = 4000;  // milliseconds: Qt looks for the service again after three seconds

    Mixer mixer_;
    MixedSound sound_;
    // A child of the card, so that it moves to the card's thread too: a timer can only be started
    // in its own thread.
    QTimer again_{this};
    std::unique_ptr<QMediaDevices> devices_;
    QAudioDevice device_;
    std::unique_ptr<QAudioSink> sink_;
};

Speakers::Speakers() {
    // Called in the card's thread, handled in the game's.
    card_ = new SoundCard([this](const std::vector<Mixer::Ended>& ended) {
        QMetaObject::invokeMethod(this, [this, ended] {
            for (const auto& [number, file] : ended) {
                // A channel forgotten in the meantime is no longer in the map, so its old pointer
                // isn't used.
                const auto channel = channels_.find(number);
                // The channel may play another clip by now.
                if (channel != channels_.end() && channel->second->clip().file == file) {
                    channel->second->ClipEnded();
                }
            }
        });
    });
    card_->moveToThread(&thread_);
    thread_.setObjectName("sound");
    thread_.start(QThread::HighPriority);
    Tell([](SoundCard& card) { card.Start(); });

    ports_.Install(SoundOutput::Update, [this](SoundChannel& channel) {
        // The values are copied now, in the caller's thread, because the channel may have changed
        // or gone when the order runs.
        Tell([number = NumberOf(channel), wanted = Mixer::Channel{channel.clip().file, channel.state(),
                                                                  channel.volume(), channel.isLooping()}](
                 SoundCard& card) { card.Update(number, wanted); });
    });
    ports_.Install(SoundOutput::PlayOnce, [this](SoundChannel& channel, const SoundClip& clip) {
        Tell(
            [number = NumberOf(channel), file = clip.file](SoundCard& card) { card.PlayOnce(number, file); });
    });
    ports_.Install(SoundFiles::FaultOf, [](const QString& file) { return SoundFile(file).fault(); });
    ports_.Install(SoundOutput::Forget, [this](SoundChannel& channel) {
        const int number = NumberOf(channel);
        channels_.erase(number);
        Tell([number](SoundCard& card) { card.Forget(number); });
    });
}

Speakers::~Speakers() {
    ports_.End();
    // Queued behind the orders sent before it. Stop takes down the sink and the devices in the
    // thread they belong to, and only then does the event loop end.
    Tell([](SoundCard& card) {
        card.Stop();
        card.thread()->quit();
    });
    thread_.wait();
    // The card may be deleted from this thread only because its own has finished.
    delete card_;
}

template <typename Order>
void Speakers::Tell(Order order) {
    QMetaObject::invokeMethod(card_, [card = card_, order = std::move(order)] { order(*card); });
}

// Gives a new number at first sight. Numbers only grow, so a later channel at the same address
// isn't mixed up with one whose sounds are still fading.
int Speakers::NumberOf(SoundChannel& channel) {
    const auto known = std::find_if(channels_.begin(), channels_.end(),
                                    [&](const auto& one) { return one.second == &channel; });
    if (known != channels_.end()) return known->first;
    channels_[++lastNumber_] = &channel;
    return lastNumber_;
}
