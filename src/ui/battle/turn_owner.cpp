/*
 * Answers for the panels who has the turn, whether the person must wait for it, and whether an
 * order's terms are granted, with a short message where a reason is due.
 */
#include "ui/battle/turn_owner.h"

#include "battle/diplomacy/diplomacy.h"
#include "battle/turn/told_turn.h"
#include "core/players/player.h"
#include "core/players/seats.h"
#include "core/players/turn.h"
#include "host/controls/markup.h"
#include "host/scenes.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ui/battle/game/hand_over.h"

Player& Panels::TurnOwner() {
    // The pointer isn't checked. Once MustWaitForTurn has returned false there is a current
    // player.
    return *Turn::now().currPlayer;
}

bool Panels::MustWaitForTurn() {
    const Player* player = Turn::now().currPlayer;
    // While the hand-over sheet covers the screen, nobody may act yet, even though a current
    // player is set.
    if (!player || HandOverPanel::IsCovering()) return true;
    if (Scenes::Active() == Scene::MapEditor) return false;  // there are no turns
    if (MustAwaitPeers()) {
        // The host has yet to tell what its events have done.
        const bool isOwn = player->IsLocalClientPlayer();
        Dialogs::ShowMessage(Translate(isOwn ? "txt-waiting for human player" : "error-not your turn"), 2);
        return true;
    }
    return Seats::now().isComputersTurn();
}

bool Panels::AreGranted(const Terms& terms) {
    if (terms.areRefused()) Dialogs::ShowMessage(Markup::Escape(terms.refusal), 2);
    return !terms.areRefused();
}
