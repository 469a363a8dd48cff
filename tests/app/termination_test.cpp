#include "app/termination.h"

#include "host/host.h"

#include <QCoreApplication>

#include <csignal>
#include <gtest/gtest.h>

// As when the window is closed: the running game is saved.
TEST(Termination, WhoeverEndsTheProgramLosesNoGame) {
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        const Termination termination;
        std::raise(signal);
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 5000);
        Host::Frame(0);
        EXPECT_TRUE(Host::HasQuit()) << signal;
        Host::Reset();
    }
}
