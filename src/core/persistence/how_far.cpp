#include "core/persistence/how_far.h"

#include <utility>

// The time of the room ends with a Z. Numbers of ten digits follow, in the order of their members; older
// saves lack the last.
static constexpr qsizetype kDigits = 10;

HowFar HowFar::Read(const QString& text) {
    const qsizetype end = text.indexOf('Z') + 1, numbers = end > 0 ? end : text.size();
    const auto read = [&](int place) { return text.mid(numbers + kDigits * place, kDigits).toLongLong(); };
    return {text.first(numbers), read(0), read(1), read(2), read(3), read(4)};
}

QString HowFar::Write() const {
    if (battle == 0) return room;  // nobody has played in the room yet
    QString text = room;
    for (const qint64 number : {battle, turns, orders, heard, ordered})
        text += QString::number(number).rightJustified(kDigits, '0');
    return text;
}

bool HowFar::LacksOrdersOf(const HowFar& own) const {
    return *this != own && std::pair(battle, heard) < std::pair(own.battle, own.ordered);
}
