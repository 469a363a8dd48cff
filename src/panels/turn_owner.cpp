/*
 * Tells whether the current player's turn is closed to the person here: without a current player,
 * on another client's turn in a real-time room, which also shows a message, or on a computer's
 * turn unless the session is AI only.
 */
#include "panels/turn_owner.h"

#include "core/players/player.h"
#include "core/session.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/peers.h"

bool Panels::MustWaitForTurn() {
    const Player* player = Session::now().currPlayer;
    if (!player) return true;
    if (Peers::IsRealtimeMultiplayer() && !player->IsLocalClientPlayer()) {
        Dialogs::ShowMessage(LocalizationManager::Translate("error-not your turn"), 2);
        return true;
    }
    return player->IsComputer && !Session::now().IsAIOnly;
}
