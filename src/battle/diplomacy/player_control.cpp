#include "battle/diplomacy/player_control.h"

#include "battle/diplomacy/relations.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "ports/computer_player.h"

bool SwitchPlayerControl(Player& player) {
    Session& session = Session::now();
    GameData& game = GameData::Instance();
    if (player.IsComputer) ComputerPlayer::StopPlaying(player);
    player.LocalPassword.clear();
    player.IsComputer = !player.IsComputer;

    std::vector<InvalidIronManReasons> reasons;
    const bool wasIronMan = game.IsIronManModeON(reasons);
    game.violatedIronmanRule = true;
    game.SetIronManMode(false);

    session.seats.SwitchPeople();
    // What a computer meant to do with its army isn't for the person's.
    if (session.playerNeedsToRedeployItsUnitsNow == &player)
        session.playerNeedsToRedeployItsUnitsNow = nullptr;
    if (&player == session.currPlayer) {
        UnselectUnit();                    // the next click isn't for whom the other has led
        session.selectedUnitGO = nullptr;  // even while it walks, or time stands
        player.IsEndTurnPanel = false;
        session.startAITurn = player.IsComputer;
    }
    ShowNewRelations(false);
    return wasIronMan;
}
