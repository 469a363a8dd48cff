/*
 * Finds where a unit stands, moves it from land to a sea hex, and plays the game on until its turn
 * count changes or the session ends. A person's turn is ended here after his callback; a
 * computer's is only waited for.
 */
#include "sent_units.h"

#include "battle/moves/arrival.h"
#include "battle/session.h"
#include "battle/turn/turn_manager.h"
#include "board/counters.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/world/hex_grid.h"
#include "core/world/map.h"
#include "days_from_sea.h"
#include "host/host.h"

#include <stdexcept>

Tile* PlaceOf(const Unit& unit) {
    return !unit.IsDead && unit.unitGO && unit.unitGO->tileGO ? unit.unitGO->tileGO->tile : nullptr;
}

// The unit must be on the map, as its hex is used unchecked.
Tile* FindSeaFor(const Unit& unit) {
    constexpr int32_t kCoast = 6;  // hexes
    for (Tile* tile : Utils::GetAllTilesInRadiusAround(*PlaceOf(unit), kCoast)) {
        if (IsSea(*tile) && !tile->GroundUnit) return tile;
    }
    return nullptr;
}

void PutToSea(Unit& unit, Tile& sea) {
    LeaveHex(*unit.unitGO);
    unit.unitGO->position = QVector2D(sea.tileGO->position());
    unit.EmbarkDisembarkBoat();
    AssignUnitToTile(*unit.unitGO, *sea.tileGO);
}

void LetAllPlay(const std::function<void(const Player&)>& inMorning,
                const std::function<void(const Player&)>& inEvening) {
    const int round = GameData::Instance().map->turnCount;
    while (GameData::Instance().map->turnCount == round && !Session::now().isOver) {
        // Kept from before the turn ends, so that the wait can see the change and the evening goes
        // to the player who has just finished.
        const Player* const player = Turn::now().currPlayer;
        if (!player->IsComputer) {
            inMorning(*player);
            TurnManager::instance->NextTurnConfirmation();
        }
        if (!Host::RunUntil([&] { return Turn::now().currPlayer != player || Session::now().isOver; }))
            throw std::runtime_error("a turn doesn't end");
        if (inEvening) inEvening(*player);
    }
}
