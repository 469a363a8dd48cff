// Prepares programs that the service starts. Ctrl+C reaches them too, but they leave it to the service, which
// still needs them to end in good order.
#pragma once

#include "host/termination.h"

#include <QProcess>

namespace Child {

// `limit` is called in the child before its program starts. The service's memory is its own until then: it
// may ask things of the system, and nothing else.
inline void Prepare(
    QProcess& process, void (*limit)() = [] {}) {
#if QT_VERSION >= QT_VERSION_CHECK(6, 6, 0)
    // Without it the child first waits for a word of the service. If the service is killed meanwhile, the
    // child waits for ever, and keeps the port.
    process.setUnixProcessParameters(QProcess::UnixProcessFlag::UseVFork);
#endif
    process.setChildProcessModifier([limit] {
        Termination::LeaveToParent();
        limit();
    });
}

}  // namespace Child
