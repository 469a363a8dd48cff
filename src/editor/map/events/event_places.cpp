/*
 * Tells which actions name a place, and takes lost towns out of the map's events.
 */
#include "editor/map/events/event_places.h"

#include "core/world/map.h"
#include "editor/map/events/action_forms.h"

bool NamesHex(const EventAction& action) {
    return FormOf(action.Type).has(ActionPart::Place);
}

void ForgetTowns(Map& map, const std::function<bool(Coordinates& place)>& isGone) {
    std::erase_if(map.Events, [&](const std::shared_ptr<Event>& event) {
        // Read before towns are erased, so that an event whose list was empty for other reasons
        // stays.
        const bool wasWill = event->IsWill();
        std::erase_if(event->VPsToBeLost, isGone);
        if (Coordinates town{event->CheckTileCoordinateX, event->CheckTileCoordinateY};
            event->CheckType == CheckTypes::VP_LOSS) {
            if (isGone(town)) event->CheckType = CheckTypes::NONE;
            // `town` is a copy, so a place changed by isGone must be written back.
            event->CheckTileCoordinateX = int16_t(town.posX);
            event->CheckTileCoordinateY = int16_t(town.posY);
        }
        return wasWill && event->VPsToBeLost.empty();
    });
}
