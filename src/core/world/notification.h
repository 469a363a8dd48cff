// Entries of the notification strip.
#pragma once

#include "base/symbol.h"

#include <QPointF>
#include <QString>

#include <cstdint>

class RecordType;
struct EnumNames;

enum class NotificationTypes : uint8_t {
    DEFAULT = 0,
    VP_LOST = 1,
    UNIT_LOW_HEALTH = 2,
    UNIT_NO_SUPPLIES = 3,
    UNIT_UNDER_ATTACK = 4,
    UNIT_AMBUSH = 5,
    UNIT_KILLED = 6,
    UNIT_DESTROYED = 7,
    UNIT_SUNK = 8,
    UNIT_SHOT_DOWN = 9,
    UNIT_SURRENDERED = 10,
    UNIT_BLEW_UP = 11,
    UNIT_CANNOT_FIND_PATH = 12,
    UNIT_REACHED_DESTINATION = 13,
    UNIT_PURCHASE = 14,
    UNIT_TRANSFER = 15,
    VP_ANNEXED = 16,
    VP_RECEIVED = 17,
    VP_OWNERSHIP_LOSS = 18,
    RESEARCH_COMPLETE = 19,
    ALLIANCE_INVITATION = 20,
    ALLIANCE_PROPOSITION_ACCEPTED = 21,
    ALLIANCE_PROPOSITION_REJECTED = 22,
    MONEY_TRANSFER = 23,
    MONEY_TRANSFER_NEUTRALITY = 24,
    COUNTRY_CHANGED = 25,
    TERRITORY_LOSS = 26,
    TERRITORY_GAIN = 27,
    REINFORCEMENTS_PLAYER = 28,
    REINFORCEMENTS_ALLIES = 29,
    REINFORCEMENTS_ENEMIES = 30,
    PLAYED_BY_COMPUTER = 31
};
const EnumNames& NamesOf(NotificationTypes);

// News for one player, kept with the map.
struct Notification {
    static const RecordType& record();
    // Adds it to the running map, dated this round, unless the player has had the same news from the same
    // place and sender this round.
    static void Add(Notification news);
    static void Add(Notification news, QPointF place);  // on the map
    // The line that its player has yet to read of this kind and reason in this round, for more to join it. A
    // new one if there is none.
    static Notification& Unread(Notification news, QPointF place);
    bool IsUnitDeathNotification() const {
        return Type >= NotificationTypes::UNIT_KILLED && Type <= NotificationTypes::UNIT_BLEW_UP;
    }

    int32_t TurnCreated = 0;  // the round
    NotificationTypes Type{};
    Symbol OwnerName;  // the player it is for
    // name of the player it comes from (the current player, for transfers and invitations)
    Symbol SenderName;
    float Amount = 0;     // money of a MONEY_TRANSFER, the first round of those PLAYED_BY_COMPUTER
    QString Description;  // what the text names, or all of it; towns as "x:y", several with semicolons
    int32_t UnitID = 0;
    Symbol UnitResearchedFilterType;  // filter type of the unit whose research completed
    float PosX = 0;                   // where on the map (HexLayout); 0, 0 is nowhere
    float PosY = 0;
    bool IsImportant = false;
    bool HasBeenShown = false;
    QString Reason;  // why a UNIT_CANNOT_FIND_PATH, as kept words
};
