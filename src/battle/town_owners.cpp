/*
 * Changes who holds a town, strikes towns off the map's goals and tells a loser's allies about
 * lost objectives. HandOverTile and StrikeTown keep the tile's owner, its marks and its flag in
 * step. TownAtStake objects form a chain from the innermost capture outwards, which Award walks,
 * so they must end in the reverse order of their making.
 */
#include "battle/town_owners.h"

#include "battle/turn/map_refresh.h"
#include "board/tile_go.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/world/map.h"
#include "core/world/notification.h"

namespace {

// A list of named goals replaces the towns' own marks; these count only while the list is empty.
bool IsObjective(const Tile& town) {
    const auto& named = GameData::Instance().map->listOfVPThatNeedsToBeHeld;
    const auto isTown = [&](const auto& goal) { return goal.first.get() == &town; };
    return named.empty() ? town.PrimaryObjective : std::ranges::any_of(named, isTown);
}

// Tells the reader of a friend's lost town. All towns lost since he last read the news share a line.
void AddToLosses(const Tile& town, const Player& loser, const Player& reader) {
    Notification news{.Type = NotificationTypes::VP_LOST,
                      .OwnerName = reader.Name,
                      .SenderName = loser.Name,
                      .Description = QString("%1:%2").arg(town.PosX).arg(town.PosY),
                      .IsImportant = true};
    // Unread notices are folded into the new one while they are removed: "3:4" and a new "5:6"
    // become "3:4;5:6". Losses of the reader's own stay apart.
    std::erase_if(GameData::Instance().map->Notifications, [&](const auto& one) {
        const bool isOfFriend = !one->SenderName.isEmpty() && one->SenderName != reader.Name;
        if (one->Type != news.Type || one->OwnerName != reader.Name || one->HasBeenShown || !isOfFriend)
            return false;
        QStringList places = one->Description.split(';') << news.Description;
        places.removeDuplicates();
        news.Description = places.join(';');
        return true;
    });
    Notification::Add(news, town.tileGO->position());
}

}  // namespace

void HandOverTile(Tile& tile, Player& owner) {
    tile.OwnerName = owner.Name;
    tile.ownerPlayer = &owner;
    tile.tileGO->SetVPFlag();
}

// Afterwards IsObjective may no longer recognise the town, so TellFriendsOfLoss belongs before
// this.
void StrikeTown(Tile& tile) {
    tile.ownerPlayer = nullptr;
    tile.OwnerName = {};
    tile.IsVictoryPoint = tile.PrimaryObjective = tile.SecondaryObjective = false;
    Map& map = *GameData::Instance().map;
    auto& goals = map.listOfVPThatNeedsToBeHeld;
    // The last goal stays in the list: without any the war wouldn't end at its turn limit.
    if (goals.size() > 1) goals.remove(map.TilesTable.at(tile.PosX, tile.PosY));
    tile.tileGO->RemoveVPFlag();
    TownsChanged();
}

void TellFriendsOfLoss(const Tile& town, const Player& loser, const Player& taker) {
    if (!IsObjective(town)) return;
    for (const std::shared_ptr<Player>& one : GameData::Instance().listOfPlayers) {
        const bool isFriend = one.get() != &loser && one->IsAlliedWith(&loser);
        const bool isTakers = one.get() == &taker || one->IsAlliedWith(&taker);
        // Allies of both sides aren't told.
        if (isFriend && !isTakers && IsPersons(*one)) AddToLosses(town, loser, *one);
    }
}

void TownAtStake::Award(const Tile& town) {
    // Marks every open capture of this town, not just the innermost, and leaves earlier awards
    // standing. Towns are compared by address.
    for (TownAtStake* one = innermost_; one; one = one->outer_) one->isAwarded_ |= &one->town_ == &town;
}
