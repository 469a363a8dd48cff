/*
 * Moves the selection forwards or backwards through the units of the current person that have
 * something left to do. Step gathers them anew at each call, in the order of the player's list and
 * filtered by IsAskedFor. Only a position is kept between calls, in UIManager, so it has to be
 * fitted to a list that may have changed since.
 */
#include "ui/battle/unit_cycle.h"

#include "battle/army.h"
#include "battle/selection.h"
#include "battle/session.h"
#include "board/board.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "host/input.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/battle/order_of_battle.h"
#include "ui/battle/ui_manager.h"
#include "units/unit.h"
#include "units/unit_words.h"
#include "view/camera_go.h"

namespace {

// The order of battle shows one family, or a held key asks for planes, ships or land units.
bool IsAskedFor(const Unit& unit) {
    const OrderOfBattleGO* list = OrderOfBattleGO::instance;
    // A filter in the open order of battle wins over the held keys, which aren't read then.
    if (list && list->shown() && !list->filterType().isEmpty()) return unit.FilterType == list->filterType();
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isPlane = unit.Type == UnitTypes::Plane, isShip = unit.Type == UnitTypes::Boat;
    if (Input::IsHeld(settings.NextUnitAir)) return isPlane;
    if (Input::IsHeld(settings.NextUnitNaval)) return isShip;
    if (Input::IsHeld(settings.NextUnitGround)) return !isPlane && !isShip;
    return true;
}

void Step(int direction) {
    Sounds::PlayUISound("Click");
    Session& session = Session::now();
    const Player* player = session.currPlayer;
    if (!player || player->IsComputer) return;
    if (UnitGO* selected = session.selectedUnitGO) {
        selected->UpdateCounter();
        // As long as the selected unit moves, it stays selected and the position doesn't change.
        if (selected->isMoving) return;
    }
    std::vector<Unit*> units;
    for (const auto& unit : player->ListOfUnits) {
        if (HasSomethingToDo(*unit) && IsAskedFor(*unit)) units.push_back(unit.get());
    }
    const int count = int(units.size());
    if (count == 0) {
        Dialogs::ShowMessage(LocalizationManager::Translate("info-no unit to loop through"), 1);
        return;
    }
    int& place = UIManager::instance->placeInUnitCycle;
    place += direction;
    // With 5 units, a step on from place 4 gives 5 and starts again at 0; a step back from 0 gives
    // -1 and goes to 4. Both tell the player that he has been through all.
    if (place < 0 || (direction > 0 && place >= count)) {
        place = direction > 0 ? 0 : count - 1;
        Dialogs::ShowMessage(LocalizationManager::Translate("info-looped through all"), 1);
    }
    // The list may have become shorter. A step back from 6 gives 5, which the test above lets
    // pass; with 3 units left it becomes 2.
    place = std::min(place, count - 1);
    UnitGO* const unitGO = units[size_t(place)]->unitGO;
    if (!unitGO) return;
    Board::instance->overlays.supplyLine = {};
    SelectUnit(*unitGO, true);
    FocusOn(*unitGO, 0.3f);
}

}  // namespace

void NextUnit() {
    Step(1);
}

void PrevUnit() {
    Step(-1);
}

void FocusOn(UnitGO& unitGO, float seconds) {
    CameraGO::instance->MoveCameraToPosition(unitGO.position.toPointF(), seconds);
    unitGO.tileGO->HighlightTile();
}
