/*
 * Blanks what may differ between devices, takes the fingerprint of the rest of the game and puts
 * the blanked values back.
 */
#include "calls/war_digest.h"

#include "core/persistence/fingerprint.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "core/world/notification.h"

// The closure refers to the member itself, so the players and units must stay where they are until
// the destructor has run.
template <typename V>
void SharedGame::Hide(V& member) {
    V value{};
    std::swap(value, member);
    restore_.push_back([&member, value = std::move(value)] { member = value; });
}

SharedGame::SharedGame() {
    GameData& game = GameData::Instance();
    Hide(game.map->Notifications);
    Hide(game.map->timePlayed);
    Hide(game.messages);
    Hide(game.unreadMessages);
    Hide(game.modSignatures);  // noted by the device that has saved
    for (const auto& player : game.listOfPlayers) {
        Hide(player->ClearedFOW);
        Hide(player->IsEndTurnPanel);
        Hide(player->Overlay);
        Hide(player->LineDatas);  // the latest may be on its way
        for (const auto& unit : player->ListOfUnits) {
            Hide(unit->FacingRotation);
            Hide(unit->CustomName);
        }
    }
}

SharedGame::~SharedGame() {
    for (const auto& restore : restore_) restore();
}

uint64_t DigestOfWar() {
    // Destroyed only after the return value has been reckoned, so the fingerprint sees the blanked
    // members.
    const SharedGame shared;
    return FingerprintOf(GameData::Instance());
}
