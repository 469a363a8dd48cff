#include "battle/diplomacy/player_control.h"

#include "battle/diplomacy/relations.h"
#include "battle/events/unread_messages.h"
#include "battle/selection.h"
#include "battle/turn/computers_turn.h"
#include "battle/turn/seating.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "ports/computer_player.h"

bool SwitchPlayerControl(Player& player) {
    ComputersTurn& computers = ComputersTurn::now();
    GameData& game = GameData::Instance();
    if (player.IsComputer) ComputerPlayer::StopPlaying(player);
    player.LocalPassword.clear();
    player.IsComputer = !player.IsComputer;

    std::vector<InvalidIronManReasons> reasons;
    const bool wasIronMan = game.IsIronManModeON(reasons);
    game.violatedIronmanRule = true;
    game.SetIronManMode(false);

    Seating::SwitchPeople();
    if (!player.IsComputer) TellBriefing(player.Name);
    // What the computer meant to do with the nation's army doesn't bind the person.
    if (computers.playerNeedsToRedeployItsUnitsNow == &player)
        computers.playerNeedsToRedeployItsUnitsNow = nullptr;
    if (&player == Turn::now().currPlayer) {
        // The next click mustn't order a unit selected before. UnselectUnit alone keeps a walking unit
        // selected, and any unit in a halted game.
        UnselectUnit();
        Selection::now().selectedUnitGO = nullptr;
        player.IsEndTurnPanel = false;
        computers.startAITurn = player.IsComputer;
    }
    ShowNewRelations(false);
    return wasIronMan;
}
