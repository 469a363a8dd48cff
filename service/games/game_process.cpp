#include "service/games/game_process.h"

#include "base/log.h"
#include "service/child.h"

#include <QDataStream>
#include <QDeadlineTimer>
#include <QFile>

#include <csignal>
#include <malloc.h>
#include <stdexcept>
#include <sys/prctl.h>
#include <sys/resource.h>

namespace {

constexpr rlim_t kSeconds = 15;        // of the processor: a busy machine gives little of it
constexpr int kLongestWait = 120'000;  // milliseconds, for a process that stands still
constexpr rlim_t kMemory = 1'500'000'000;
constexpr quint32 kMostAnswer = 64'000'000;

void Limit(int resource, rlim_t most) {
    const rlimit limit{most, most};
    setrlimit(__rlimit_resource(resource), &limit);
}

// Gives this process so many seconds of the processor from now on. The system ends it when it takes more.
void LimitProcessorTime(rlim_t seconds) {
    rusage used{};
    rlimit limit{};
    getrusage(RUSAGE_SELF, &used);
    getrlimit(RLIMIT_CPU, &limit);
    limit.rlim_cur = rlim_t(used.ru_utime.tv_sec + used.ru_stime.tv_sec) + seconds;
    setrlimit(RLIMIT_CPU, &limit);
}

QDataStream& operator<<(QDataStream& out, const TurnOrder::Nation& nation) {
    return out << nation.name << nation.country << nation.opensRounds << nation.isComputer;
}
QDataStream& operator>>(QDataStream& in, TurnOrder::Nation& nation) {
    return in >> nation.name >> nation.country >> nation.opensRounds >> nation.isComputer;
}

// A message is its length and its bytes.
bool ReadAll(QFile& file, char* to, qint64 size) {
    while (size > 0) {
        const qint64 got = file.read(to, size);
        if (got <= 0) return false;
        to += got;
        size -= got;
    }
    return true;
}

}  // namespace

int GameProcess::Serve() {
    QFile in, out;
    if (!in.open(0, QIODevice::ReadOnly | QIODevice::Unbuffered) ||
        !out.open(1, QIODevice::WriteOnly | QIODevice::Unbuffered)) {
        return 1;
    }
    KeepModSignatures();
    // One game after the other fills the same memory: the system needn't clear it each time.
    mallopt(M_MMAP_THRESHOLD, 512 * 1024 * 1024);
    mallopt(M_TRIM_THRESHOLD, 512 * 1024 * 1024);
    quint32 size = 0;
    while (ReadAll(in, reinterpret_cast<char*>(&size), sizeof size)) {
        QByteArray question(qsizetype(size), Qt::Uninitialized);
        if (!ReadAll(in, question.data(), size)) return 1;
        QDataStream read(question);
        bool hasPeople;
        QStringList people;
        QByteArray game;
        read >> hasPeople >> people >> game;
        const auto list = std::vector<QString>(people.begin(), people.end());
        LimitProcessorTime(kSeconds);
        const auto order = ReadTurnOrder(game, hasPeople ? std::optional(list) : std::nullopt);

        QByteArray answer;
        QDataStream write(&answer, QIODevice::WriteOnly);
        write << order.has_value();
        if (order) {
            write << order->turn << order->current << order->next << order->changed
                  << quint32(order->nations.size());
            for (const auto& nation : order->nations) write << nation;
        }
        size = quint32(answer.size());
        out.write(reinterpret_cast<const char*>(&size), sizeof size);
        out.write(answer);
        // Each thread of the service has such a process: all would keep what their largest game took.
        constexpr size_t kKept = 100'000'000;
        if (mallinfo2().fordblks > kKept) malloc_trim(0);
    }
    return 0;
}

void GameProcess::Start() {
    process_ = std::make_unique<QProcess>();
    process_->setProcessChannelMode(QProcess::ForwardedErrorChannel);
    Child::Prepare(*process_, [] {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
#if !defined(__SANITIZE_ADDRESS__) && !defined(__SANITIZE_THREAD__)  // sanitizers take terabytes
        Limit(RLIMIT_AS, kMemory);
#endif
        Limit(RLIMIT_CORE, 0);
    });
    process_->start(program_, {kOption});
}

void GameProcess::Stop() {
    if (!process_) return;
    process_->kill();
    process_->waitForFinished();
    process_.reset();
}

bool GameProcess::Ask(const QByteArray& question, QByteArray& answer) {
    const QDeadlineTimer deadline(kLongestWait);
    quint32 size = quint32(question.size());
    process_->write(reinterpret_cast<const char*>(&size), sizeof size);
    process_->write(question);
    const auto await = [&](qint64 bytes) {
        while (process_->bytesAvailable() < bytes) {
            if (!process_->waitForReadyRead(int(deadline.remainingTime()))) return false;
        }
        return true;
    };
    if (!await(sizeof size)) return false;
    process_->read(reinterpret_cast<char*>(&size), sizeof size);
    if (size > kMostAnswer || !await(size)) return false;
    answer = process_->read(size);
    return true;
}

std::optional<TurnOrder> GameProcess::Read(const QByteArray& game,
                                           const std::optional<std::vector<QString>>& people) {
    QByteArray question;
    QDataStream write(&question, QIODevice::WriteOnly);
    const auto names = people.value_or(std::vector<QString>());
    write << people.has_value() << QStringList(names.begin(), names.end()) << game;

    QByteArray answer;
    const bool isUsed = bool(process_);
    if (!process_) Start();
    if (!Ask(question, answer)) {
        // Over a bad game the process crashes or hangs. One that ended by itself couldn't read any game.
        const bool hasEnded = process_->state() == QProcess::NotRunning;
        const bool isUnable = hasEnded && (process_->error() == QProcess::FailedToStart ||
                                           (process_->exitStatus() == QProcess::NormalExit && !isUsed));
        Stop();
        if (isUnable) throw std::runtime_error("the program that reads games can't run");
        if (!isUsed) {
            Log::Warning("A game ended the process that read it.");
            return {};
        }
        // A game that the process had read before may be to blame: a new process tries again.
        return Read(game, people);
    }
    QDataStream read(answer);
    bool isGame = false;
    read >> isGame;
    if (!isGame) return {};
    TurnOrder order;
    quint32 count = 0;
    read >> order.turn >> order.current >> order.next >> order.changed >> count;
    while (count-- > 0 && read.status() == QDataStream::Ok) read >> order.nations.emplace_back();
    return read.status() == QDataStream::Ok ? std::optional(std::move(order)) : std::nullopt;
}
