// What the turn cycle asks of the interface around the battle.
#pragma once

#include "ports/port.h"

enum class GameOutcomes : int32_t;

namespace Shell {

inline Port<void()> CloseTurnPanels{
    "Shell::CloseTurnPanels"};  // a turn ends: whatever shows its nation's affairs
inline Port<void()> ShowPreviousTurnSummary{"Shell::ShowPreviousTurnSummary"};
inline Port<void()> ExplainScenario{"Shell::ExplainScenario"};  // to whoever plays, if nobody has yet
// Covers the map until the next person at this device has confirmed, with a password if there is one.
inline Port<void()> ShowEndTurnPanel{"Shell::ShowEndTurnPanel"};
inline Port<void()> UploadTurn{"Shell::UploadTurn"};                // of a game kept by the web service
inline Port<void()> LeaveBattle{"Shell::LeaveBattle"};              // for the main menu; the game is saved
inline Port<void()> ReturnToMapEditor{"Shell::ReturnToMapEditor"};  // from a play-test
// What lies over the menu of a battle.
inline Port<void()> ShowSaves{"Shell::ShowSaves"};
inline Port<void()> ShowSettings{"Shell::ShowSettings"};
inline Port<void()> ShowManual{"Shell::ShowManual"};
inline Port<bool()> CloseSheet{"Shell::CloseSheet"};  // false when none is open
// As the person who plays sees it.
inline Port<void(GameOutcomes outcome)> EndTheGame{"Shell::EndTheGame"};
// The next one for new players, in place of the battle that is shown.
inline Port<void(const QString& file)> OpenFirstBattle{"Shell::OpenFirstBattle"};

}  // namespace Shell
