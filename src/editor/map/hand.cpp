/*
 * Keeps the shared Hand; no picked terrain together with TILE_PLACING means empty-handed, the
 * state that DropTool restores.
 */
#include "editor/map/hand.h"

#include "core/of_battle.h"
#include "core/persistence/game_data.h"

static OfBattle<Hand> theHand;

Hand& Hand::now() {
    return *theHand;
}

bool Hand::HoldsTool() const {
    return selectedTileGO || paintMode != PaintMode::TILE_PLACING;
}

void Hand::DropTool() {
    selectedTileGO.reset();
    paintMode = PaintMode::TILE_PLACING;
}

Map& TheMap() {
    return *GameData::Instance().map;
}
