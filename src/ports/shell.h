// What the turn cycle asks of the interface around the battle.
#pragma once

#include "ports/port.h"

enum class GameOutcomes : int32_t;

namespace Shell {

inline Port<void()> CloseTurnPanels{
    "Shell::CloseTurnPanels"};  // a turn ends: whatever shows its nation's affairs
inline Port<void()> ShowPreviousTurnSummary{"Shell::ShowPreviousTurnSummary"};
inline Port<void()> ExplainScenario{"Shell::ExplainScenario"};  // to the player, unless it has been explained
// Covers the map until the next person at this device has confirmed, with a password if there is one.
inline Port<void()> ShowEndTurnPanel{"Shell::ShowEndTurnPanel"};
inline Port<void()> UploadTurn{"Shell::UploadTurn"};                // of a game kept by the web service
inline Port<void()> LeaveBattle{"Shell::LeaveBattle"};              // for the main menu; the game is saved
inline Port<void()> ReturnToMapEditor{"Shell::ReturnToMapEditor"};  // from a play-test
// Sheets over the menu of a battle.
inline Port<void()> ShowSaves{"Shell::ShowSaves"};
inline Port<void()> ShowSettings{"Shell::ShowSettings"};
inline Port<void()> ShowManual{"Shell::ShowManual"};
inline Port<bool()> CloseSheet{"Shell::CloseSheet"};  // false when none is open
// `outcome` is that of the person at this device.
inline Port<void(GameOutcomes outcome)> EndTheGame{"Shell::EndTheGame"};
// Opens the next battle for new players in place of the running one.
inline Port<void(const QString& file)> OpenFirstBattle{"Shell::OpenFirstBattle"};

}  // namespace Shell
