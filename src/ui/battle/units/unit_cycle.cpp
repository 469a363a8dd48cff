#include "ui/battle/units/unit_cycle.h"

#include "battle/army.h"
#include "battle/selection.h"
#include "board/board.h"
#include "core/of_battle.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "host/input.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ui/battle/units/order_of_battle.h"
#include "view/camera_go.h"

namespace {

// The units of the army up to the one that was shown last, in this turn.
OfBattle<std::vector<std::weak_ptr<Unit>>> passedUnits;

// Whether the unit belongs to the family that the order of battle shows, or to the planes, ships or land
// units for which a key is held.
bool IsAskedFor(const Unit& unit) {
    const OrderOfBattleGO* list = OrderOfBattleGO::instance;
    if (list && list->shown() && !list->filterType().isEmpty()) return unit.FilterType == list->filterType();
    const PlayerSettings& settings = PlayerSettings::Instance();
    const bool isPlane = unit.Type == UnitTypes::Plane, isShip = unit.Type == UnitTypes::Boat;
    if (Input::IsHeld(settings.NextUnitAir)) return isPlane;
    if (Input::IsHeld(settings.NextUnitNaval)) return isShip;
    if (Input::IsHeld(settings.NextUnitGround)) return !isPlane && !isShip;
    return true;
}

using Army = std::vector<std::shared_ptr<Unit>>;

// How far the round through the army has come. The unit that was shown last may have left the army since, and
// so may others before it.
size_t CountPassed(const Army& army, const std::vector<std::weak_ptr<Unit>>& passed) {
    for (auto last = passed.rbegin(); last != passed.rend(); ++last) {
        const auto found = std::ranges::find(army, last->lock());
        if (found != army.end()) return size_t(found - army.begin()) + 1;
    }
    return 0;
}

void Step(bool isForward) {
    Sounds::PlayUISound("Click");
    const Player* player = Turn::now().currPlayer;
    if (!player || player->IsComputer) return;
    if (UnitGO* selected = Selection::now().selectedUnitGO) {
        selected->UpdateCounter();
        if (selected->isMoving) return;
    }
    const Army& army = player->ListOfUnits;
    std::vector<size_t> waiting;  // places in the army
    for (size_t i = 0; i < army.size(); ++i) {
        if (army[i]->unitGO && HasSomethingToDo(*army[i]) && IsAskedFor(*army[i])) waiting.push_back(i);
    }
    if (waiting.empty()) {
        Dialogs::ShowMessage(Translate("info-no unit to loop through"), 1);
        return;
    }
    auto& passed = *passedUnits;
    if (!isForward && !passed.empty()) passed.pop_back();
    const auto behind = std::ranges::lower_bound(waiting, CountPassed(army, passed));
    const bool isRoundOver = behind == (isForward ? waiting.end() : waiting.begin());
    if (isRoundOver) Dialogs::ShowMessage(Translate("info-looped through all"), 1);
    const size_t next = isForward ? (isRoundOver ? waiting.front() : *behind)
                                  : (isRoundOver ? waiting.back() : *std::prev(behind));
    passed.assign(army.begin(), army.begin() + std::ptrdiff_t(next) + 1);
    UnitGO& unitGO = *army[next]->unitGO;
    Board::instance->overlays.supplyLine = {};
    SelectUnit(unitGO, true);
    FocusOn(unitGO, 0.3f);
}

}  // namespace

void NextUnit() {
    Step(true);
}

void PrevUnit() {
    Step(false);
}

void RestartUnitCycle() {
    passedUnits->clear();
}

void FocusOn(UnitGO& unitGO, float seconds, double covered) {
    CameraGO& camera = *CameraGO::instance;
    // Puts the unit in the middle of the screen, or of its free part where a panel covers the rest.
    const QSizeF picture = camera.PictureSize();
    const double halfWidth = double(camera.orthographicSize) * picture.width() / picture.height();
    const QPointF aside(covered > 0.45 ? covered * halfWidth : 0, 0);
    camera.MoveCameraToPosition(unitGO.position.toPointF() - aside, seconds);
    static Handle<TileGO> shownLast;  // the ring of the last unit would lead the eye back there
    if (shownLast) shownLast->EndHighlight();
    shownLast = unitGO.tileGO;
    shownLast->HighlightTile();
}
