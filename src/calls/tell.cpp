#include "calls/tell.h"

#include "core/of_battle.h"
#include "core/persistence/object_blob.h"

#include <QDataStream>

namespace {

constexpr qsizetype kMostBytes = 900'000;  // a message of a room takes a million

struct Gathered {
    bool isOpen = false;
    QByteArray calls;
};
OfBattle<Gathered> gathered;

void SendGathered(bool areOver) {
    const QByteArray calls = std::exchange(gathered->calls, {});
    const Calls::EventsRun news{{calls.begin(), calls.end()}, areOver};
    Peers::RPC(news.kName, Peers::ValuesOf(news));
}

}  // namespace

void Peers::EventsNews::Begin() {
    gathered->isOpen = IsRealtimeMultiplayer();
}

void Peers::EventsNews::Send() {
    if (std::exchange(gathered->isOpen, false)) SendGathered(true);
}

bool Peers::EventsNews::AreAny() {
    return !gathered->calls.isEmpty();
}

void Peers::Send(const QString& name, const Arguments& values) {
    if (!gathered->isOpen) return RPC(name, values);
    QByteArray call;  // at once: the records that it tells of change
    QDataStream written(&call, QIODevice::WriteOnly);
    written << name.toUtf8() << Utils::ConvertObjectToByteArray(values);
    if (gathered->calls.size() + call.size() > kMostBytes) SendGathered(false);
    gathered->calls += call;
}
