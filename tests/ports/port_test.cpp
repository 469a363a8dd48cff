/*
 * Checks that a port answers with its default until a function is installed, and again once an
 * empty one replaces it, and that a recorder writes down calls with their arguments in order.
 */
#include "core/persistence/boxed.h"
#include "ports/dialogs.h"
#include "ports/peers.h"

#include <gtest/gtest.h>

TEST(Port, GivesItsDefaultUntilARoomInstallsItsFunction) {
    EXPECT_FALSE(Peers::IsMasterClient());
    Peers::IsMasterClient.install([] { return true; });
    EXPECT_TRUE(Peers::IsMasterClient());
    Peers::IsMasterClient.install({});
    EXPECT_FALSE(Peers::IsMasterClient());
}

TEST(Port, RecorderHearsCallsInTheirOrder) {
    PortRecorder recorder;
    Dialogs::ShowMessage("No money", 2.5f);
    Peers::RPC("RPC_EndTurn", {Boxed(1)});
    EXPECT_EQ(recorder.calls(),
              QStringList({"Dialogs::ShowMessage(\"No money\", 2.5)", "Peers::RPC(\"RPC_EndTurn\", …)"}));
}
