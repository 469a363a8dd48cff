/*
 * Puts news into the running map's notification list and keeps that list free of repeats and of
 * news that a later event has made pointless. Add dates an entry, lets the death of a unit clear
 * its low health warnings and open needs, and then appends the entry unless an equal one is there.
 * Unread goes another way: it hands out an entry that is still open, so that the caller can extend
 * it in place. Both work on the map held by GameData, and both rely on HasBeenShown to tell what
 * the player has already read.
 */
#include "core/world/notification.h"

#include "core/persistence/game_data.h"
#include "core/persistence/record.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/map.h"

// The argument only selects the overload by its type; its value is not used. Each name carries its
// number, so a new enumerator needs its own pair here with the same number as in the enum.
const EnumNames& NamesOf(NotificationTypes) {
    static const EnumNames names{"NotificationTypes",
                                 {{"DEFAULT", 0},
                                  {"VP_LOST", 1},
                                  {"UNIT_LOW_HEALTH", 2},
                                  {"UNIT_NO_SUPPLIES", 3},
                                  {"UNIT_UNDER_ATTACK", 4},
                                  {"UNIT_AMBUSH", 5},
                                  {"UNIT_KILLED", 6},
                                  {"UNIT_DESTROYED", 7},
                                  {"UNIT_SUNK", 8},
                                  {"UNIT_SHOT_DOWN", 9},
                                  {"UNIT_SURRENDERED", 10},
                                  {"UNIT_BLEW_UP", 11},
                                  {"UNIT_CANNOT_FIND_PATH", 12},
                                  {"UNIT_REACHED_DESTINATION", 13},
                                  {"UNIT_PURCHASE", 14},
                                  {"UNIT_TRANSFER", 15},
                                  {"VP_ANNEXED", 16},
                                  {"VP_RECEIVED", 17},
                                  {"VP_OWNERSHIP_LOSS", 18},
                                  {"RESEARCH_COMPLETE", 19},
                                  {"ALLIANCE_INVITATION", 20},
                                  {"ALLIANCE_PROPOSITION_ACCEPTED", 21},
                                  {"ALLIANCE_PROPOSITION_REJECTED", 22},
                                  {"MONEY_TRANSFER", 23},
                                  {"MONEY_TRANSFER_NEUTRALITY", 24},
                                  {"COUNTRY_CHANGED", 25},
                                  {"TERRITORY_LOSS", 26},
                                  {"TERRITORY_GAIN", 27},
                                  {"REINFORCEMENTS_PLAYER", 28},
                                  {"REINFORCEMENTS_ALLIES", 29},
                                  {"REINFORCEMENTS_ENEMIES", 30},
                                  {"PLAYED_BY_COMPUTER", 31}}};
    return names;
}

// Built at the first call and shared from then on. It lists each data member of Notification, so a
// new member has to be added here to become part of the record.
const RecordType& Notification::record() {
    static const RecordType type = RecordType::of<Notification>(
        "Notification", RecordType::Class,
        {
            Property("TurnCreated", &Notification::TurnCreated),
            Property("Type", &Notification::Type),
            Property("OwnerName", &Notification::OwnerName),
            Property("SenderName", &Notification::SenderName),
            Property("Amount", &Notification::Amount),
            Property("Description", &Notification::Description),
            Property("UnitID", &Notification::UnitID),
            Property("UnitResearchedFilterType", &Notification::UnitResearchedFilterType),
            Property("PosX", &Notification::PosX),
            Property("PosY", &Notification::PosY),
            Property("IsImportant", &Notification::IsImportant),
            Property("HasBeenShown", &Notification::HasBeenShown),
            Property("Reason", &Notification::Reason),
        });
    return type;
}

// A lost unit needs no orders or supplies any more: its owner no longer reads that it waits for them. Others
// of the same name, such as partisans, may still do so.
static void ForgetNeeds(Map& map, const Notification& death) {
    using enum NotificationTypes;
    const auto isNamesake = [&](const auto& unit) { return unit->WriteName() == death.Description; };
    const Player* const owner = GameData::Instance().TryFindPlayerByName(death.OwnerName);
    // Counts the owner's list as it stands, so the dead unit is included if it has not left that
    // list yet. An unknown owner gives 0.
    const auto namesakes = owner ? std::ranges::count_if(owner->ListOfUnits, isNamesake) : 0;
    std::erase_if(map.Notifications, [&](const auto& one) {
        const bool isNeed = (one->Type == UNIT_CANNOT_FIND_PATH || one->Type == UNIT_NO_SUPPLIES) &&
                            one->OwnerName == death.OwnerName && !one->HasBeenShown;
        if (isNeed) one->Description = RemoveSurplus(one->Description, death.Description, namesakes);
        // The text has been shortened by now. Testing isNeed again keeps other kinds of news in
        // the list even if their text is empty.
        return isNeed && one->Description.isEmpty();
    });
}

void Notification::Add(Notification news) {
    Map* map = GameData::Instance().map.get();
    if (!map) return;
    // The round has to be set before the comparison below, since it is part of the key.
    news.TurnCreated = map->turnCount;
    if (news.IsUnitDeathNotification()) {
        map->RemoveLowHealthNotificationForUnit(news.UnitID, news.OwnerName, news.Description);
        ForgetNeeds(*map, news);
    }
    // Amount, UnitID and Reason are not compared. A second VP_LOST for the same owner with the
    // same text, place and sender is dropped in round 4 but added again in round 5.
    const auto key = [](const Notification& n) {
        return std::tie(n.Type, n.TurnCreated, n.PosX, n.PosY, n.Description, n.OwnerName, n.SenderName);
    };
    // Two equal gifts of one round are two pieces of news.
    const bool isGift =
        !news.SenderName.isEmpty() && (news.Amount != 0 || news.Type == NotificationTypes::UNIT_TRANSFER);
    // A gift is equal to nothing, so it is appended every time.
    const auto isSame = [&](const auto& other) { return !isGift && key(*other) == key(news); };
    auto& all = map->Notifications;
    // Of several news about one unit's low health that its owner hasn't read, the latest says it all.
    const auto isOlder = [&](const auto& other) {
        return !other->HasBeenShown && std::tie(other->Type, other->OwnerName, other->UnitID) ==
                                           std::tie(news.Type, news.OwnerName, news.UnitID);
    };
    // Erasing before the search for an equal entry lets the new warning replace an unread one and
    // move to the end of the list. An equal warning that was already shown this round stays, and
    // keeps the new one out.
    if (news.Type == NotificationTypes::UNIT_LOW_HEALTH) std::erase_if(all, isOlder);
    if (std::none_of(all.begin(), all.end(), isSame)) all.push_back(std::make_shared<Notification>(news));
}

// The place is filled in before the other Add runs, because it takes part in the comparison there.
void Notification::Add(Notification news, QPointF place) {
    news.PosX = float(place.x());
    news.PosY = float(place.y());
    Add(std::move(news));
}

// Needs a running map, unlike Add, which drops the news without one. Place and text are not
// compared: a second unit stopped for the same reason in the same round gets the first one's line,
// with the place and text that line already has. The reference stays good while the list grows,
// because the entry is held by pointer, but ends when the entry is erased and nobody else holds
// it.
Notification& Notification::Unread(Notification news, QPointF place) {
    Map& map = *GameData::Instance().map;
    const auto found = std::ranges::find_if(map.Notifications, [&](const auto& one) {
        return !one->HasBeenShown && one->TurnCreated == map.turnCount &&
               std::tie(one->Type, one->OwnerName, one->Reason) ==
                   std::tie(news.Type, news.OwnerName, news.Reason);
    });
    if (found != map.Notifications.end()) return **found;
    news.TurnCreated = map.turnCount;
    news.PosX = float(place.x());
    news.PosY = float(place.y());
    // Appends directly, without the search for equal news in Add, and returns the stored entry, so
    // what the caller changes shows up in the map's list.
    return *map.Notifications.emplace_back(std::make_shared<Notification>(std::move(news)));
}
