#include "battle/turn/map_refresh.h"

#include "battle/sight/fog_of_war.h"
#include "battle/sight/vision.h"
#include "battle/victory.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/current_relations.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/map.h"
#include "core/world/notification.h"
#include "core/world/tile.h"

#include <QScopedValueRollback>

void ManageNotifications(Opening turn) {
    auto& notifications = GameData::Instance().map->Notifications;
    if (turn == Opening::New) {
        std::erase_if(notifications, [](const auto& one) { return one->HasBeenShown; });
    }
    const Player* current = Session::now().currPlayer;
    if (current) {
        for (const auto& one : notifications) one->HasBeenShown |= one->OwnerName == current->Name;
    }
}

void DoMapFogOfWar(Opening turn) {
    const QScopedValueRollback wakes(wakesSleepers, wakesSleepers && turn == Opening::New);
    Player* const player = Session::now().currPlayer;
    const auto seenBefore = player ? player->ClearedFOW : std::vector<Tile::Coordinates>();
    PlaceFogOfWarEverywhere();
    RemoveFogOfWarAroundVictoryPoints();
    ProcessFogOfWar(false);
    RemoveFogOfWarAroundUnits();
    if (turn == Opening::Resumed && player) {
        player->ClearedFOW = seenBefore;  // nothing is seen for the first time
        RemovePlayerSavedFOW();
    }
    Board::instance->DrawBordersOnMap();
}

void DiplomacyChanged(bool refreshBorders) {
    RefreshAlliancesAndWarsForCurrentPlayers();
    ResetRadarSpottings();
    CheckIfEndOfScenario();  // whoever stands together now may hold everything
    PlaceFogOfWarEverywhere();
    RemoveFogOfWarAroundVictoryPoints();
    RemoveFogOfWarAroundUnits();
    ProcessFogOfWar(false);
    if (refreshBorders) Board::instance->DrawBordersOnMap();
}

void ResetRadarSpottings() {
    for (auto* detections : {&Session::now().radarDetections, &Session::now().sonarDetections}) {
        for (TileGO* hex : *detections) hex->ClearUnitSpotted();
        detections->clear();
    }
}
