// Parts of the interface that show what rules have just changed.
#pragma once

#include "ports/port.h"

class TileGO;
class UnitGO;
struct Unit;

namespace Readouts {

// What the pointer rests on
inline Port<void(TileGO& hex)> ShowTile{"Readouts::ShowTile"};
inline Port<void(UnitGO& unitGO)> HoverUnit{"Readouts::HoverUnit"};
inline Port<void(UnitGO& pointed)> ShowBattlePreview{
    "Readouts::ShowBattlePreview"};  // of the selected unit's attack
inline Port<void()> HideBattlePreview{"Readouts::HideBattlePreview"};

// The unit that the player commands
inline Port<void(UnitGO& unitGO)> ShowSelectedUnit{"Readouts::ShowSelectedUnit"};
inline Port<void()> CloseSelectedUnit{"Readouts::CloseSelectedUnit"};
inline Port<void(UnitGO& unitGO)> OpenUnitStats{"Readouts::OpenUnitStats"};

inline Port<void()> RefreshMoneyAmountUI{"Readouts::RefreshMoneyAmountUI"};
inline Port<void()> RefreshManpower{"Readouts::RefreshManpower"};
inline Port<void()> RefreshIncomePerTurnUI{"Readouts::RefreshIncomePerTurnUI"};
inline Port<void()> RefreshTechTreeNotification{"Readouts::RefreshTechTreeNotification"};
inline Port<void()> RefreshCoreUnits{"Readouts::RefreshCoreUnits"};
inline Port<void()> GenerateCoreUnitsSlots{"Readouts::GenerateCoreUnitsSlots"};
inline Port<void()> GenerateReserveButtonsList{"Readouts::GenerateReserveButtonsList"};
inline Port<void()> SelectNextUnitToDeploy{"Readouts::SelectNextUnitToDeploy"};  // of the reserve
inline Port<void()> CloseReservePanel{"Readouts::CloseReservePanel"};
inline Port<void()> RefreshDeployNotification{"Readouts::RefreshDeployNotification"};
inline Port<void()> RefreshCurrentPlayerFlag{"Readouts::RefreshCurrentPlayerFlag"};
inline Port<void()> RefreshTurnWeatherUI{"Readouts::RefreshTurnWeatherUI"};
inline Port<void()> ShowTurnNumberAndDate{"Readouts::ShowTurnNumberAndDate"};
inline Port<void()> ShowNotifications{"Readouts::ShowNotifications"};
inline Port<void()> UpdateVPtext{"Readouts::UpdateVPtext"};
inline Port<void()> CloseHoverUnit{"Readouts::CloseHoverUnit"};
inline Port<void(const Unit& unit)> RefreshIfIsSelectedUnit{"Readouts::RefreshIfIsSelectedUnit"};
inline Port<void(const Unit& unit)> ReceivedNewHero{"Readouts::ReceivedNewHero"};  // tells the player

}  // namespace Readouts
