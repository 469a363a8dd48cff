#include "app/memory_watch.h"

#include "host/host.h"
#include "host/memory_manager.h"

#ifdef Q_OS_LINUX
#include <fcntl.h>
#include <unistd.h>
#endif

MemoryWatch::MemoryWatch() {
    MemoryManager::Initialize();
#ifdef Q_OS_LINUX
    // The kernel wakes this watch when programs have waited half a second for memory within ten seconds.
    constexpr char kShortage[] = "some 500000 10000000";
    file_ = open("/proc/pressure/memory", O_RDWR | O_NONBLOCK | O_CLOEXEC);
    if (file_ < 0 || write(file_, kShortage, sizeof kShortage) < 0) return;
    notifier_.emplace(file_, QSocketNotifier::Exception);
    QObject::connect(&*notifier_, &QSocketNotifier::activated, [] { Host::onLowMemory(); });
#endif
}

MemoryWatch::~MemoryWatch() {
    notifier_.reset();
#ifdef Q_OS_LINUX
    if (file_ >= 0) close(file_);
#endif
}
