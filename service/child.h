// Prepares programs that the service starts. Ctrl+C reaches them too, but they leave it to the service, which
// still needs them to end in good order.
#pragma once

#include "host/termination.h"

#include <QProcess>

namespace Child {

// `limit` is called in the child before its program starts. Until then the child shares the service's memory:
// `limit` may make system calls, and change nothing else.
inline void Prepare(
    QProcess& process, void (*limit)() = [] {}) {
#if QT_VERSION >= QT_VERSION_CHECK(6, 6, 0)
    // With a plain fork the child first waits for a word of the service. If the service is killed meanwhile,
    // the child waits for ever, and keeps the port.
    process.setUnixProcessParameters(QProcess::UnixProcessFlag::UseVFork);
#endif
    process.setChildProcessModifier([limit] {
        Termination::LeaveToParent();
        limit();
    });
}

}  // namespace Child
