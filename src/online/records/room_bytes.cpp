/*
 * Packs and unpacks the fixed bytes before a room message's content. Write and Read of each struct
 * must agree on the places below: 2 bytes of member, 4 of number, 1 of marks and 16 of account
 * make the 23 of SentFrom::kSize.
 */
#include "online/records/room_bytes.h"

#include <QtEndian>

// In this order: member, number, marks, account.
static constexpr qsizetype kNumber = 2, kMarks = 6, kAccount = 7;
// One bit each, so that they combine in a single byte: the master's own message has 1 | 2 = 3.
static constexpr char kMasters = 1, kOwn = 2, kAside = 4;

QByteArray SentTo::Write(uint16_t to) {
    QByteArray bytes(kSize, 0);
    qToBigEndian(to, bytes.data());
    return bytes;
}
uint16_t SentTo::Read(const QByteArray& message) {
    return qFromBigEndian<uint16_t>(message.constData());
}

QByteArray SentFrom::Write() const {
    QByteArray bytes(kAccount, 0);
    qToBigEndian(member, bytes.data());
    qToBigEndian(number, bytes.data() + kNumber);
    bytes[kMarks] = char((isMasters ? kMasters : 0) | (isAside ? kAside : 0) | (isOwn ? kOwn : 0));
    return bytes + account.toRfc4122();
}
// The message must hold at least kSize bytes; its length isn't looked at here.
SentFrom SentFrom::Read(const QByteArray& message) {
    return {.member = qFromBigEndian<uint16_t>(message.constData()),
            .number = qFromBigEndian<uint32_t>(message.constData() + kNumber),
            .isMasters = (message[kMarks] & kMasters) != 0,
            .isAside = (message[kMarks] & kAside) != 0,
            .isOwn = (message[kMarks] & kOwn) != 0,
            .account = QUuid::fromRfc4122(message.mid(kAccount, kSize - kAccount))};
}
// Changes one bit in place, so the other marks and the content stay as they are.
void SentFrom::MarkAsOwn(QByteArray& message) {
    message[kMarks] = char(message[kMarks] | kOwn);
}
