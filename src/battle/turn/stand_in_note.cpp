#include "battle/turn/stand_in_note.h"

#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"

#include <algorithm>

namespace {

void NoteTurns(const Player& nation, const Map& map) {
    const auto isBefore = [&](const auto& one) {
        return one->Type == NotificationTypes::PLAYED_BY_COMPUTER && one->OwnerName == nation.Name;
    };
    const auto before = std::ranges::find_if(map.Notifications, isBefore);
    Notification::Add({.Type = NotificationTypes::PLAYED_BY_COMPUTER,
                       .OwnerName = nation.Name,
                       .Amount = before == map.Notifications.end() ? float(map.turnCount) : (*before)->Amount,
                       .IsImportant = true});
}

bool IsStillLost(const Map& map, const Player& nation, const QString& place) {
    const Tile* const town = map.FindTile(place.section(':', 0, 0).toInt(), place.section(':', 1).toInt());
    return town && town->OwnerName != nation.Name;
}

// In the place of the news of each
void NoteLostTowns(const Player& nation, Map& map) {
    Notification all{.Type = NotificationTypes::VP_LOST, .OwnerName = nation.Name, .IsImportant = true};
    QStringList places;
    std::erase_if(map.Notifications, [&](const auto& one) {
        if (one->Type != all.Type || one->OwnerName != nation.Name) return false;
        places << one->Description.split(';');
        all.PosX = one->PosX;
        all.PosY = one->PosY;
        return true;
    });
    places.removeDuplicates();
    places.removeIf([&](const QString& place) { return !IsStillLost(map, nation, place); });
    if (places.isEmpty()) return;
    all.Description = places.join(';');
    Notification::Add(all);
}

}  // namespace

void NoteStandIn(const Player& nation) {
    if (!StandsInForFriend(nation)) return;
    Map& map = *GameData::Instance().map;
    NoteTurns(nation, map);
    NoteLostTowns(nation, map);
}
