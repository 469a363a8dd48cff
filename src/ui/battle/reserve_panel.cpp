/*
 * Lists the current player's units in reserve and lets the player pick one to place or disband one
 * for a refund. Opening the panel builds the rows, and a click on a row goes to GetUnit, which
 * notes the unit in the session and marks the hexes where it may enter. CloseReservePanel takes
 * both back. Rows hold their units weakly, so each click first checks that the unit still exists.
 * Disbanding changes the player's accounts and then builds the rows anew.
 */
#include "ui/battle/reserve_panel.h"

#include "base/numbers.h"
#include "battle/deployment_zone.h"
#include "battle/map_go.h"
#include "battle/selection.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"
#include "host/input.h"
#include "host/scenes.h"
#include "i18n/localization_manager.h"
#include "ports/dialogs.h"
#include "ports/readouts.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "units/unit.h"

static const InScene<ReservePanelGO> kInScene({Scene::Game}, {.creation = -5, .isHidden = true});

namespace {

// With the setting off, a unit counts as ready whatever its TurnToProduce says.
bool IsInProduction(const Unit& unit) {
    return PlayerSettings::Instance().ProductionTakesTime && unit.TurnToProduce != 0;
}

// What comes back for it: less when it has seen action.
int32_t RefundOf(const Unit& unit, float health) {
    const auto price = RoundHalfAway<int32_t>(health * float(unit.Cost));
    const bool isFresh =
        unit.NumberOfTimesTheUnitMoved == 0 && !(unit.XP > 0 && unit.Lvl == 1) && unit.CurrHP == unit.MaxHP;
    return isFresh ? price : price / 2;
}

}  // namespace

void UnitReserveSlotGO::SetUpSlot(const std::shared_ptr<Unit>& shown) {
    unit = shown;
    portrait_.Show(*shown);
    unitName_text = Markup::Escape(shown->GetUnitName());
    // Cut off, not rounded: 99.6 percent shows as 99%.
    HP_text = QString::number(Truncate<int>(shown->GetHPPercent(false) * 100)) + '%';
    HP_text.SetVisible(shown->MaxHP >= 1);
    productionTime_text = QString::number(shown->TurnToProduce);
    productionTime_text.SetVisible(IsInProduction(*shown));
    level_image.SetVisible(shown->Lvl > 1);
    level_image.SetPath("UI/Ranks/Outline/" + QString::number(shown->Lvl));
}

void ReservePanelGO::OnCreate() {
    instance = this;
    // Only the first line of the tutorial's text serves as the note for an empty reserve.
    empty = LocalizationManager::Translate("tutorial.content.reserve").section('\n', 0, 0);
    close.onClick = [this] { ManageReserveMenu(); };
    Install(Readouts::GenerateReserveButtonsList, [this] {
        // A hidden panel needs no new rows, since ManageReserveMenu builds them before it shows
        // the panel.
        if (shown()) GenerateButtonsList();
    });
    Install(Readouts::CloseReservePanel, [this] { CloseReservePanel(); });
    Install(Readouts::SelectNextUnitToDeploy, [this] {
        if (!slots_.IsEmpty()) GetUnit(slots_[0].unit.lock());
    });
}

void ReservePanelGO::OnDestroy() {
    instance = nullptr;
}

int ReservePanelGO::CountReadyUnits() {
    const Player* player = Session::now().currPlayer;
    if (!player || player->IsComputer) return 0;
    return int(std::count_if(player->ListOfUnits.begin(), player->ListOfUnits.end(),
                             [](const auto& unit) { return unit->IsReserve && !IsInProduction(*unit); }));
}

int ReservePanelGO::selectedID() const {
    const auto unit = Session::now().unitToDeploy.lock();
    return unit ? unit->ID : 0;
}

void ReservePanelGO::ManageReserveMenu() {
    Sounds::PlayUISound("Click");
    if (shown()) {
        CloseReservePanel();
        return;
    }
    GenerateButtonsList();
    if (Session::now().selectedUnitGO) UnselectUnit();
    Show();
    Tutorial::PerformAction(TutorialActions::OPEN_RESERVE_MENU);
}

void ReservePanelGO::CloseReservePanel() {
    // A call while the panel is closed must not drop the unit selected on the map.
    if (!shown()) return;
    MapGO::instance->overlays.countdowns.clear();
    DestroyPotentialTilesAboveMap();
    Session::now().unitToDeploy.reset();
    if (Session::now().selectedUnitGO) UnselectUnit();
    Hide();
}

void ReservePanelGO::OnFrame() {
    if (Input::WasPressed(KeyCode::Mouse1)) MapGO::instance->overlays.countdowns.clear();
    // The picked unit is also changed from outside this panel, so its ID is compared on each frame
    // and the signal sent only when it differs.
    if (std::exchange(shownID_, selectedID()) != selectedID()) Q_EMIT refreshed();
}

void ReservePanelGO::GenerateButtonsList() {
    slots_.Clear();
    Player* player = Session::now().currPlayer;
    if (!player) return;
    // Sorts the player's own list, not a copy. Units with the same number of turns keep their
    // order: turns of 2, 0, 1, 0 become 0, 0, 1, 2, with the two ready units as they stood.
    std::stable_sort(player->ListOfUnits.begin(), player->ListOfUnits.end(),
                     [](const auto& a, const auto& b) { return a->TurnToProduce < b->TurnToProduce; });
    for (const std::shared_ptr<Unit>& unit : player->ListOfUnits) {
        if (!unit->IsReserve) continue;
        slots_.Add([&](UnitReserveSlotGO& slot) {
            slot.SetUpSlot(unit);
            // The weak pointer keeps a row from holding a unit alive; GetUnit and DisbandUnit
            // return at once when it is gone.
            slot.slot_button.onClick = [this, one = std::weak_ptr(unit)] { GetUnit(one.lock()); };
            slot.delete_button.onClick = [this, one = std::weak_ptr(unit)] { DisbandUnit(one.lock()); };
            slot.delete_button.SetTooltip(LocalizationManager::Translate("tooltip-disband unit"));
        });
    }
    empty.SetVisible(slots_.IsEmpty());
}

void ReservePanelGO::GetUnit(const std::shared_ptr<Unit>& unit) {
    if (!unit) return;
    Sounds::PlayUISound("Click");
    if (Session::now().selectedUnitGO) UnselectUnit();
    Session::now().unitToDeploy = unit;
    PrepareSpawningZone(*unit);
}

void ReservePanelGO::DisbandUnit(const std::shared_ptr<Unit>& unit) {
    Player* player = Session::now().currPlayer;
    if (!player || !unit) return;
    Sounds::PlayUISound("Unfield unit");
    // Checked before anything is paid back, so a refused unit leaves the accounts as they were.
    if (unit->IsKillGoal) {
        Dialogs::ShowMessage(LocalizationManager::Translate("error-cannot delete kill goal"), 2);
        return;
    }
    // Without a maximum there is nothing to divide by, and the unit counts as having full health.
    const float health = unit->MaxHP > 0 ? float(unit->CurrHP) / float(unit->MaxHP) : 1;
    // Manpower comes back by health alone, without the halving that RefundOf applies to money.
    player->AddManpower(RoundHalfAway<int32_t>(health * float(unit->manpowerCost)), false, true);
    player->AddMoney(RefundOf(*unit, health), true);
    // The count stops at zero, and a name that was never counted is left out.
    if (int32_t* bought = player->PurchasedUnits.find(unit->Name); bought && *bought > 0) --*bought;
    player->RemoveUnit(*unit, true);
    Session::now().unitToDeploy.reset();
    DestroyPotentialTilesAboveMap();
    // Comes after RemoveUnit, or the disbanded unit would get a row again.
    GenerateButtonsList();
    Readouts::RefreshCoreUnits();
    Readouts::RefreshManpower();
    Readouts::RefreshIncomePerTurnUI();
    Readouts::RefreshDeployNotification();
    Tutorial::PerformAction(TutorialActions::DISBAND_UNIT);
}
