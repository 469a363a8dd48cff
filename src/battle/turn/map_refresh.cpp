#include "battle/turn/map_refresh.h"

#include "battle/sight/fog_of_war.h"
#include "battle/victory.h"
#include "board/board.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "core/world/map.h"
#include "core/world/notification.h"

void ManageNotifications() {
    auto& notifications = GameData::Instance().map->Notifications;
    if (!GameData::Instance().isLoadedGame) {
        std::erase_if(notifications, [](const auto& one) { return one->HasBeenShown; });
    }
    const Player* current = Session::now().currPlayer;
    if (current) {
        for (const auto& one : notifications) one->HasBeenShown |= one->OwnerName == current->Name;
    }
}

void DoMapFogOfWar() {
    PlaceFogOfWarEverywhere();
    RemoveFogOfWarAroundVictoryPoints();
    ProcessFogOfWar(false);
    RemoveFogOfWarAroundUnits();
    if (GameData::Instance().isLoadedGame) RemovePlayerSavedFOW();
    Board::instance->DrawBordersOnMap();
}

void DiplomacyChanged(bool refreshBorders) {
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
