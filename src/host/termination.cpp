#include "host/termination.h"

#ifdef Q_OS_UNIX
#include <csignal>
#include <fcntl.h>
#include <unistd.h>

namespace {

// The signals that ask for the end: the system's, Ctrl+C in the terminal that started the game, and that
// terminal's end.
constexpr int kWishes[] = {SIGTERM, SIGINT, SIGHUP};

int ends[2] = {-1, -1};

// A signal may come in the middle of anything: here one can do little more than write a byte.
void NoteTermination(int) {
    [[maybe_unused]] const auto written = write(ends[1], "", 1);
}

}  // namespace
#endif

Termination::Termination(std::function<void()> end) {
#ifdef Q_OS_UNIX
    if (pipe(ends) != 0) return;
    for (const int end : ends) fcntl(end, F_SETFD, FD_CLOEXEC);
    notifier_.emplace(ends[0], QSocketNotifier::Read);
    QObject::connect(&*notifier_, &QSocketNotifier::activated, [this, end = std::move(end)] {
        notifier_->setEnabled(false);
        end();
    });
    for (const int wish : kWishes) {
        if (std::signal(wish, NoteTermination) == SIG_IGN) std::signal(wish, SIG_IGN);  // nohup
    }
#endif
}

void Termination::LeaveToParent() {
#ifdef Q_OS_UNIX
    for (const int wish : kWishes) std::signal(wish, SIG_IGN);
#endif
}

Termination::~Termination() {
#ifdef Q_OS_UNIX
    for (const int wish : kWishes) std::signal(wish, SIG_DFL);
    notifier_.reset();
    for (const int end : ends) {
        if (end >= 0) close(end);
    }
#endif
}
