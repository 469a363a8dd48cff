/*
 * Plays a war as the master of a room, sums up what that device told by kind of call, then lets a
 * second device follow from those calls alone. The game is compared on the way, and the first
 * difference becomes the result. One stopwatch is restarted between the stages, so their order
 * matters for the times printed.
 */
#include "peer.h"

#include "base/random.h"
#include "calls/agreement.h"
#include "core/players/turn.h"
#include "inspect.h"
#include "support/two_devices.h"

#include <QElapsedTimer>

#include <cstdio>

int PlayForPeer(const QString& file, const PeerWishes& wishes) {
    TwoDevices devices(file, wishes.comparesTurns);
    QElapsedTimer watch;
    watch.start();
    devices.PlayAsMaster(wishes.rounds);
    qint64 bytes = 0;
    for (const auto& [kind, sum] : devices.told) {
        std::printf("%-28s %8d calls %10lld bytes, at most %lld\n", kind.constData(), sum.calls,
                    static_cast<long long>(sum.bytes), static_cast<long long>(sum.most));
        bytes += sum.bytes;
    }
    // Whole numbers: 300000 bytes in 10 rounds are 292 KB, so 29 a round. Zero rounds divide by 1.
    std::printf("played in %.1f seconds, told %lld KB a round\n", double(watch.restart()) / 1000,
                static_cast<long long>(bytes / 1024 / std::max(wishes.rounds, 1)));
    std::fflush(stdout);

    Random::MakeRepeatable(4711);  // another device has dice of its own
    devices.onCompared = [](bool isSame) {
        const Player* player = Turn::now().currPlayer;
        std::printf("round %3d %-20s %s\n", GameData::Instance().map->turnCount,
                    qPrintable(player ? player->Name.text() : "nobody"), isSame ? "same" : "DIFFERS");
        std::fflush(stdout);
    };
    const auto difference = devices.HearAsGuest();
    std::printf("heard in %.1f seconds\n", double(watch.restart()) / 1000);
    // The port answers that this is a realtime room while ten agreements are timed; the time
    // printed is their average.
    PortInstallations room;
    room.Install(Peers::IsRealtimeMultiplayer, [] { return true; });
    for (int i = 0; i < 10; ++i) Agreement::Now();
    std::printf("to note what all agree on takes %.1f ms\n", double(watch.elapsed()) / 10);
    if (!difference) return 0;
    PrintDifference(Utils::ConvertByteArrayToObject(difference->first),
                    Utils::ConvertByteArrayToObject(difference->second));
    return 1;
}
