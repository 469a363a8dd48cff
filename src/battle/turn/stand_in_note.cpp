#include "battle/turn/stand_in_note.h"

#include "battle/turn/computers_turn.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/hex_layout.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"

#include <algorithm>

namespace {

void NoteTurns(const Player& nation, Map& map) {
    Notification turns{.Type = NotificationTypes::PLAYED_BY_COMPUTER,
                       .OwnerName = nation.Name,
                       .Amount = float(map.turnCount),
                       .Description = nation.IsComputer ? QString() : nation.UserName,
                       .IsImportant = true};
    std::erase_if(map.Notifications, [&](const auto& one) {
        const bool isBefore = one->Type == turns.Type && one->OwnerName == nation.Name &&
                              one->Description == turns.Description && !one->HasBeenShown;
        if (isBefore) turns.Amount = one->Amount;
        return isBefore;
    });
    Notification::Add(turns);
}

// A town isn't lost if the player holds it again, or the friend to whose country it belongs.
bool IsStillLost(const Map& map, const Player& nation, const QString& place) {
    const Tile* const town = map.FindTile(place.section(':', 0, 0).toInt(), place.section(':', 1).toInt());
    if (!town || town->OwnerName == nation.Name) return false;
    const Player* const owner = GameData::Instance().TryFindPlayerByName(town->OwnerName);
    return !owner || !owner->IsAlliedWith(&nation) || owner->Country != town->OriginalCountryOwner;
}

QStringList PlacesOf(const Notification& loss) {
    if (!loss.Description.isEmpty()) return loss.Description.split(';');
    // In earlier versions, news of a town that an event has taken only stood at it on the map.
    const QPoint hex = HexLayout::HexAt({loss.PosX, loss.PosY});
    return {QString("%1:%2").arg(hex.x()).arg(hex.y())};
}

// One note of all lost towns, in place of the news of each. It names the nation itself as its sender: so it
// is kept until the player who was away is back (map_refresh.cpp).
void NoteLostTowns(const Player& nation, Map& map) {
    Notification all{.Type = NotificationTypes::VP_LOST,
                     .OwnerName = nation.Name,
                     .SenderName = nation.Name,
                     .IsImportant = true};
    QStringList places;
    std::erase_if(map.Notifications, [&](const auto& one) {
        const bool isLoss = one->Type == all.Type || one->Type == NotificationTypes::TERRITORY_LOSS;
        if (!isLoss || one->OwnerName != nation.Name) return false;
        places << PlacesOf(*one);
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
    Map& map = *GameData::Instance().map;
    if (!StandsInForFriend(nation) && !IsLedForFriend(nation)) return;
    NoteTurns(nation, map);
    NoteLostTowns(nation, map);
}

void NoteBegunTurn(const Player& nation) {
    if (&nation != Turn::now().currPlayer) return;
    const bool isComputers = StandsInForFriend(nation) && !ComputersTurn::now().startAITurn;
    const auto hasActed = [](const auto& unit) { return unit->HasMoved || unit->HasAttacked; };
    const bool isFriends = IsLedForFriend(nation) && std::ranges::any_of(nation.ListOfUnits, hasActed);
    if (isComputers || isFriends) NoteTurns(nation, *GameData::Instance().map);
}
