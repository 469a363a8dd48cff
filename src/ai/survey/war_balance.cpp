/*
 * Weighs the base incomes of our allies against those of our enemies to judge whether the war goes
 * well.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"

void CheckWinningWar(Situation& s) {
    s.allianceProduction = s.enemiesProduction = 0;
    if (!s.player->IsAtWar()) return;
    s.player->CalculateTurnIncome();  // the incomes of the other nations were just worked out
    for (const std::shared_ptr<Player>& player : GameData::Instance().listOfPlayers) {
        if (player->isAtWarWithCurrentPlayer) {
            s.enemiesProduction += player->baseIncome;
        } else if (player->isAlliedWithCurrentPlayer) {
            s.allianceProduction += player->baseIncome;
        }
    }
    // Keeps the division below from dividing by zero when no enemy earns anything.
    if (s.enemiesProduction == 0) s.enemiesProduction = 1;
    s.warIncomeRatio = float(s.allianceProduction) / float(s.enemiesProduction);
    // Slightly behind still counts as winning: 90 against 100 passes, 80 against 100 doesn't.
    s.areWeWinning = s.warIncomeRatio >= 0.85f;
}
