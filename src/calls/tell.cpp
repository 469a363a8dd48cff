/*
 * Sends calls to peers at once or, between Begin and Send, gathers them in one buffer that goes
 * out compressed and in parts.
 */
#include "calls/tell.h"

#include "calls/masters_events.h"
#include "core/of_battle.h"
#include "core/persistence/object_blob.h"

#include <QDataStream>
#include <QIODevice>

namespace {

constexpr qsizetype kMostBytes = 900'000;  // a message of a room takes a million

struct Gathered {
    bool isOpen = false;
    QByteArray calls;
};
OfBattle<Gathered> gathered;

}  // namespace

void Peers::EventsNews::Begin() {
    gathered->isOpen = IsRealtimeMultiplayer();
}

void Peers::EventsNews::Send() {
    // The flag falls here, so a second Send, or one without Begin, does nothing.
    if (!std::exchange(gathered->isOpen, false)) return;
    QByteArray calls = std::exchange(gathered->calls, {});
    if (!calls.isEmpty()) calls = Utils::Compress(calls);  // as a whole: they tell of the same things
    const int32_t question = MastersEvents::now().Answer();
    qsizetype told = 0;
    // Runs at least once: even an empty buffer gives one part, marked as the last. 2,000,000 bytes
    // go as 900,000, 900,000 and 200,000, with `before` at 0, 900,000 and 1,800,000.
    do {
        const QByteArray part = calls.mid(told, kMostBytes);
        const auto before = int32_t(std::exchange(told, told + part.size()));
        const Calls::EventsRun news{{part.begin(), part.end()}, told == calls.size(), before, question};
        RPC(news.kName, ValuesOf(news));
    } while (told < calls.size());
}

bool Peers::EventsNews::AreAny() {
    return !gathered->calls.isEmpty();
}

void Peers::Send(const QString& name, const Arguments& values) {
    if (!gathered->isOpen) return RPC(name, values);
    QByteArray call;  // written at once: the records in it change later
    QDataStream written(&call, QIODevice::WriteOnly);
    written << name.toUtf8() << Utils::ObjectToBlob(values);
    gathered->calls += call;
}
