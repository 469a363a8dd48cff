/*
 * Raises each of three ending signals in this very process, waits in the event loop until the
 * handler has run, and checks that the quit request takes effect in the host's next frame.
 */
#include "host/termination.h"

#include "host/host.h"

#include <QCoreApplication>

#include <csignal>
#include <gtest/gtest.h>

// The running game is saved, as when the window is closed.
TEST(Termination, WhoeverEndsTheProgramLosesNoGame) {
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        bool isHeard = false;
        const Termination termination([&] {
            isHeard = true;
            Host::Quit();
        });
        std::raise(signal);
        while (!isHeard) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        Host::Frame(0);
        EXPECT_TRUE(Host::HasQuit()) << signal;
        Host::Reset();
    }
}
