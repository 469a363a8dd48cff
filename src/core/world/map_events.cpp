// The map's lists of scenario events and notifications.
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/scenario_events.h"
#include "core/world/tile.h"
#include "ports/turns.h"

// Keeps the map's lists of events and notifications in order, and sets off the events that wait
// for the loss of a place. A capture reaches EventTriggerVPLoss, which tests each event against
// the taken tile, with IsValidForLossTrigger and AreAllVPsOccupied for triggers that list several
// places, and hands the matches to Turns::ProcessSingleEvent. Removing an event takes out the
// first one with that ID and changes nothing if there is none.
void Map::RemoveEvent(int32_t eventID) {
    const auto found = std::find_if(Events.begin(), Events.end(),
                                    [eventID](const auto& event) { return event->ID == eventID; });
    if (found != Events.end()) Events.erase(found);
}

void Map::CheckIncorrectEvents() {
    for (const std::shared_ptr<Event>& event : Events) {
        for (const std::shared_ptr<EventAction>& action : event->EventActions) {
            if (action->Unit) action->Unit = action->Unit->Clone(false);
        }
    }
}

void Map::RemoveLowHealthNotificationForUnit(int32_t unitID, Symbol ownerName, const QString& description) {
    std::erase_if(Notifications, [&](const std::shared_ptr<Notification>& notification) {
        if (notification->Type != NotificationTypes::UNIT_LOW_HEALTH ||
            notification->OwnerName != ownerName) {
            return false;
        }
        // Notifications of older saves know their unit by the text alone.
        return notification->UnitID != 0 ? notification->UnitID == unitID
                                         : notification->Description == ReadWords(description);
    });
}

void Map::EventTriggerVPLoss(Tile& tile, Player* capturing, Player* losing) {
    const auto isTriggered = [&](const Event& event) {
        switch (event.CheckType) {
            case CheckTypes::VP_LOSS:
                return event.CheckTileCoordinateX == tile.PosX && event.CheckTileCoordinateY == tile.PosY;
            case CheckTypes::VPS_LOSSES:
                // Membership comes first: without it, the capture of an unrelated hex would set
                // the event off again once the listed ones are all taken.
                return event.IsValidForLossTrigger(tile) && event.AreAllVPsOccupied(*this, tile, *capturing);
            case CheckTypes::VPS_LOSSES_ONE_OF:
                return event.IsValidForLossTrigger(tile);
            default:
                return false;
        }
    };
    // The copy holds shared pointers, so the loop stays valid and each event alive even when
    // processing erases it from Events.
    const auto events = Events;  // an event that has run its last time leaves the map's list
    for (const std::shared_ptr<Event>& event : events) {
        if (isTriggered(*event)) Turns::ProcessSingleEvent(*event, capturing, losing);
    }
}

bool Event::IsValidForLossTrigger(const Tile& tile) const {
    const Coordinates place{tile.PosX, tile.PosY};
    return std::find(VPsToBeLost.begin(), VPsToBeLost.end(), place) != VPsToBeLost.end();
}

// An empty list gives true, which the loss trigger never meets because it asks for membership
// first. A listed place outside the map has no holder and makes the answer false.
bool Event::AreAllVPsOccupied(const Map& map, const Tile& captured, const Player& capturing) const {
    return std::all_of(VPsToBeLost.begin(), VPsToBeLost.end(), [&](Coordinates place) {
        const Tile* tile = map.FindTile(place.posX, place.posY);
        // The captured tile counts as the capturer's, whatever its ownerPlayer says at this
        // moment. With two listed hexes of one country, one long lost and the other just taken by
        // a foreign player, both holders differ from that country and the answer is true.
        const Player* holder = tile == &captured ? &capturing : tile ? tile->ownerPlayer : nullptr;
        return holder && tile->OriginalCountryOwner != holder->Country;
    });
}
