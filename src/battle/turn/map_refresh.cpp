#include "battle/turn/map_refresh.h"

#include "battle/sight/fog_of_war.h"
#include "battle/sight/vision.h"
#include "battle/victory.h"
#include "board/board.h"
#include "calls/scope.h"
#include "core/persistence/game_data.h"
#include "core/players/absent_friend.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"
#include "core/world/towns.h"

// Whether the player reads the news as his turn begins. While he is away, invitations to alliances wait for
// him, and so does the news of turns that others played for him.
static bool IsReadBy(const Player& player, const Notification& news) {
    const bool isAway = StandsInForFriend(player);
    const bool isOfThosePlayed = news.Type == NotificationTypes::PLAYED_BY_COMPUTER ||
                                 (news.Type == NotificationTypes::VP_LOST && news.SenderName == player.Name);
    const bool waits = (news.Type == NotificationTypes::ALLIANCE_INVITATION && isAway) ||
                       (isOfThosePlayed && (isAway || IsLedForFriend(player)));
    return news.OwnerName == player.Name && !waits;
}

void ManageNotifications(Opening turn) {
    auto& notifications = GameData::Instance().map->Notifications;
    if (turn == Opening::New) {
        std::erase_if(notifications, [](const auto& one) { return one->HasBeenShown; });
    }
    const Player* current = Turn::now().currPlayer;
    if (current) {
        for (const auto& one : notifications) one->HasBeenShown |= IsReadBy(*current, *one);
    }
}

namespace {

void LookOverMap() {
    PlaceFogOfWarEverywhere();
    RemoveFogOfWarAroundVictoryPoints();
    ProcessFogOfWar(false);
    RemoveFogOfWarAroundUnits();
}

// Renews the fog in the middle of a turn. Hexes that the player's units have seen on their way stay clear.
void LookOverMapAgain() {
    Player* const player = Turn::now().currPlayer;
    const auto seenBefore = player ? player->ClearedFOW : std::vector<Tile::Coordinates>();
    LookOverMap();
    if (!player) return;
    player->ClearedFOW = seenBefore;
    RemovePlayerSavedFOW();
}

// The viewer's own units are shown first, whatever has fought above or below them.
void ShowOwnAbove() {
    const Player* const viewer = Seats::now().viewer();
    const auto isOwn = [viewer](const UnitGO* one) { return one && one->unit->OwnerPlayer == viewer; };
    for (const auto& unitGO : Board::instance->units().objects()) {
        const TileGO* const hex = unitGO->tileGO;
        unitGO->isCovered =
            hex && !isOwn(unitGO.get()) && (isOwn(hex->airUnitGO) || isOwn(hex->groundUnitGO));
    }
}

}  // namespace

void DoMapFogOfWar(Opening turn) {
    if (turn == Opening::Resumed) {
        const Peers::Scope scope(Peers::Doing::SeenBefore);
        LookOverMapAgain();
    } else {
        LookOverMap();
    }
    ShowOwnAbove();
    Board::instance->DrawBordersOnMap();
}

void DiplomacyChanged(bool refreshBorders) {
    RefreshAlliancesAndWarsForCurrentPlayers();
    ResetRadarSpottings();
    CheckIfEndOfScenario();  // nations that are allied now may hold all goals together
    LookOverMapAgain();
    if (refreshBorders) Board::instance->DrawBordersOnMap();
}

void TownsChanged() {
    UpdateVpsList();
    RecountCapturedMajorVPs();
    DiplomacyChanged(true);
    CheckIfEndOfScenario();
}

void ResetRadarSpottings() {
    for (auto* detections : {&Contacts::now().radarDetections, &Contacts::now().sonarDetections}) {
        for (TileGO* hex : *detections) hex->ClearUnitSpotted();
        detections->clear();
    }
}

void RedrawNation(const Player& player) {
    for (const std::shared_ptr<Tile>& tile : GameData::Instance().map->TilesTable) {
        if (tile->IsVictoryPoint && tile->OwnerName == player.Name) tile->tileGO->SetVPFlag();
    }
    Board::instance->DrawBordersOnMap();
    for (const std::shared_ptr<Unit>& unit : player.ListOfUnits) {
        if (unit->unitGO) unit->unitGO->SetSprite();
    }
}
