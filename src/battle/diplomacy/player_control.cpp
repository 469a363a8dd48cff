#include "battle/diplomacy/player_control.h"

#include "battle/diplomacy/relations.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/session.h"
#include "ports/computer_player.h"

namespace {

// Whom the screen shows: who has the turn, else the last person to have it this round, else whom it showed.
Player* FindViewer() {
    const Session& session = Session::now();
    if (session.currPlayer && !session.currPlayer->IsComputer) return session.currPlayer;
    Player* viewer = session.humanPlayer && !session.humanPlayer->IsComputer ? session.humanPlayer : nullptr;
    bool isReached = false;
    for (const std::shared_ptr<Player>& player : NationsNow()) {
        isReached |= player->IsPlaying;
        if (!player->IsComputer && (isReached || !viewer)) viewer = player.get();
    }
    return viewer;
}

}  // namespace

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

    session.humanPlayer = FindViewer();
    session.IsAIOnly = !session.humanPlayer;
    if (&player == session.currPlayer) {
        session.isAIPlaying = player.IsEndTurnPanel = false;
        session.startAITurn = player.IsComputer;
    }
    ShowNewRelations(false);
    return wasIronMan;
}
