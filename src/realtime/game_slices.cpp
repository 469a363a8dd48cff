/*
 * Cuts a game into slices, checks them and joins them again. The sender fills one slice again and
 * again, raising its index, while the receiver stores each under its index. A slice has to pass
 * IsSound before it is added, because adding uses its index unchecked.
 */
#include "realtime/game_slices.h"

#include "core/display_utils.h"
#include "core/persistence/boxed.h"
#include "core/persistence/stored_class.h"
#include "host/clock.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"

#include <QUuid>

static const StorableType kBytes(&ValueTypeOf<std::vector<uint8_t>>);

// Rounds up, so that a shorter rest gets its own slice: 40000 bytes make 3.
static int32_t CountSlices(int64_t bytes) {
    return int32_t((bytes + GameSlice::CHUNK_SIZE - 1) / GameSlice::CHUNK_SIZE);
}

GameSlice::GameSlice(const QByteArray& game)
    : id(QString::fromLatin1(QUuid::createUuid().toRfc4122().toHex())),
      count(CountSlices(game.size())),
      total(int32_t(game.size())) {}

void GameSlice::TakeBytes(const QByteArray& game) {
    const QByteArray part = game.mid(qsizetype(index) * CHUNK_SIZE, CHUNK_SIZE);
    bytes.assign(part.begin(), part.end());
}

bool GameSlice::IsSound() const {
    // For a total of 40000, the slice with index 2 must have exactly 40000 - 32768 = 7232 bytes.
    return total > 0 && total <= kMostBytes && count == CountSlices(total) && index >= 0 && index < count &&
           int64_t(bytes.size()) == std::min<int64_t>(CHUNK_SIZE, total - int64_t(index) * CHUNK_SIZE);
}

// Shows the next message only once the one before has ended.
void ShowTransfer(const char* text, int64_t done, int64_t total) {
    static double next = 0;
    // The second test lets the message through if the clock has been set back, when `next` would
    // lie too far ahead.
    if (Clock::RealTime() < next && next <= Clock::RealTimeIn(1)) return;
    next = Clock::RealTimeIn(1);
    Dialogs::ShowMessage(Translate(text) + '\n' + Utils::FormatReceivedTotal(done, total, true), 1);
}

void SlicedGame::Add(const GameSlice& slice) {
    // Sound slices with equal totals have equal counts, so the index fits `slices_`.
    if (slice.total != total_) throw StoredDataError("a slice of another game");
    QByteArray& place = slices_[size_t(slice.index)];
    received_ += int64_t(slice.bytes.size()) - place.size();  // a slice that comes twice counts once
    place = QByteArray(reinterpret_cast<const char*>(slice.bytes.data()), qsizetype(slice.bytes.size()));
}

QByteArray SlicedGame::game() const {
    QByteArray game;
    game.reserve(total_);
    // Joins by index, not by arrival. A slice that hasn't come adds nothing, so the result is the
    // game only once isWhole is true.
    for (const QByteArray& slice : slices_) game += slice;
    return game;
}
