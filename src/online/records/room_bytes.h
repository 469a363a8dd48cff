// The bytes that members of a room send each other: what comes before the content, of which the service reads
// nothing. Numbers have their high byte first.
#pragma once

#include <QByteArray>
#include <QUuid>

#include <cstdint>

// Comes before what a member says: another member's number, or one of these.
struct SentTo {
    static constexpr uint16_t kOthers = 0;
    static constexpr uint16_t kDecision = 0xFFFC;  // to all, what only the master decides: else it is lost
    static constexpr uint16_t kAside = 0xFFFD;     // to all, what any member may do at any time
    static constexpr uint16_t kLacking = 0xFFFE;   // to the members who wait for the master's game
    static constexpr uint16_t kAll = 0xFFFF;

    static constexpr qsizetype kSize = sizeof(uint16_t);
    static QByteArray Write(uint16_t to);
    static uint16_t Read(const QByteArray& message);
    // What all hear is a call of the battle, and the service keeps it.
    static constexpr bool IsCall(uint16_t to) { return to == kAll || to == kAside || to == kDecision; }
};

// Comes before what a member hears.
struct SentFrom {
    uint16_t member = 0;
    uint32_t number = 0;     // of the call, 0 if it is none
    bool isMasters = false;  // the sender was the master then
    bool isAside = false;    // as SentTo says
    bool isOwn = false;      // it was sent from this device
    QUuid account;           // the sender's

    static constexpr qsizetype kSize = 23;
    QByteArray Write() const;
    static SentFrom Read(const QByteArray& message);
    static void MarkAsOwn(QByteArray& message);
};
