/*
 * Shows the army of the player on turn as a list that can be filtered, sorted and searched.
 * BuildFilteredUnitList collects weak pointers to the wanted units, and the list asks BindSlot to
 * fill a row for a place in that collection. While the panel is open, OnFrame refreshes the rows
 * at intervals, rebuilds them when a listed unit is gone, follows the selection and closes the
 * panel when the turn passes to another player. Handlers lock a row's unit at the press, because
 * it may have died since.
 */
#include "ui/battle/units/order_of_battle.h"

#include "battle/army.h"
#include "battle/deployment_zone.h"
#include "battle/selection.h"
#include "battle/unit_orders.h"
#include "board/counter_look.h"
#include "board/unit_go.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/roster.h"
#include "core/players/turn.h"
#include "core/settings/player_settings.h"
#include "core/settings/rules.h"
#include "core/units/hero.h"
#include "core/units/unit.h"
#include "core/world/map.h"
#include "host/scenes.h"
#include "i18n/phrases.h"
#include "i18n/scene_translator.h"
#include "i18n/translate.h"
#include "ports/dialogs.h"
#include "ports/sounds.h"
#include "ports/tutorial.h"
#include "ui/battle/turn_owner.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/battle/units/unit_cycle.h"
#include "ui/panel_button.h"
#include "ui/with_click.h"

static const InScene<OrderOfBattleGO> kOrderOfBattleGOInScene({Scene::Game}, {.creation = Creation::Panels,
                                                                              .isHidden = true});
static const PanelButton kOrderOfBattleButton({.place = 30,
                                               .icon = "army",
                                               .tooltip = "btn-order of battle",
                                               .panel = [] { return OrderOfBattleGO::instance; },
                                               .press = [] { OrderOfBattleGO::instance->ManageOOB(); },
                                               .needsTurn = true,
                                               .key = &PlayerSettings::ToggleOrderOfBattle,
                                               .givesWay = true,
                                               .closesOthers = true});

namespace {

// How old the list may grow before OnFrame calls KeepFresh, so the rules are asked about three
// times a second and not in every frame.
constexpr int kMillisecondsFresh = 300;

struct Family {
    const char* text;
    const char* filterType;
};
// The order matters: the dropdown's options are built from these rows, and filterType uses the
// chosen option as an index into them. A new family needs only a row here.
constexpr Family kFamilies[] = {{"oob-all", ""},
                                {"oob-infantry", "FilterInfantry"},
                                {"oob-tanks", "FilterTank"},
                                {"oob-antitanks", "FilterAntitank"},
                                {"oob-artillery", "FilterArtillery"},
                                {"oob-antiair", "FilterAA"},
                                {"oob-fighters", "FilterFighter"},
                                {"oob-light bombers", "FilterCAS"},
                                {"oob-heavy bombers", "FilterBomber"},
                                {"oob-ships", "FilterBoat"},
                                {"oob-buildings", "FilterBuilding"}};

QString AmountLine(const char* key, int value, int most) {
    // A value of 7 out of 10 gives "7/10" after the caption, on a line of its own.
    return '\n' + Captioned(Translate(key), QString("%1/%2").arg(value).arg(most));
}

// Reads unitGO without a check, so the unit must have passed IsOnMap. Sleep and skip exclude each
// other, while the marks for ammo and fuel can both be present.
QStringList GetNeeds(const Unit& unit) {
    QStringList needs;
    const CounterLook& look = unit.unitGO->look();
    if (look.ammo.isValid()) needs << "ammo " + look.ammo.name();
    if (look.fuel.isValid()) needs << "fuel " + look.fuel.name();
    if (unit.AsleepState == AsleepStates::SLEEP) needs << "sleep";
    if (unit.AsleepState == AsleepStates::SKIP) needs << "skip";
    return needs;
}

// Has to hold before a row touches unitGO or OwnerPlayer. Units in the list are tested again at
// each use, as they can die after it was built.
bool IsOnMap(const Unit& unit) {
    return !unit.IsDead && !unit.IsReserve && unit.OwnerPlayer && unit.unitGO;
}

}  // namespace

void UnitOrderOfBattleSlotGO::SetUpSlot(const std::shared_ptr<Unit>& shown) {
    const Unit& one = *shown;
    needs = GetNeeds(one);
    isWaiting = HasSomethingToDo(one);
    unitXP_text = Translate("history-xp") + QString::number(one.XP);
    HP_text = QString::number(one.CurrHP) + '/' + QString::number(one.MaxHP);
    heroName_text = one.Hero ? Markup::Escape(one.Hero->Name.text()) : QString();
    heroName_text.SetVisible(one.Hero != nullptr);
    // Set without notice: otherwise merely filling the row would run its handler, which writes
    // AutoSupplies.
    autoSupplies_toggle.SetValueWithoutNotify(one.AutoSupplies);
    autoSupplies_toggle.SetTooltip(Translate("tooltip-unit auto supplies"));
    // A unit that can't move at all gets no button, while one that can't be redeployed just now
    // gets a refused button with the reason.
    redeploy_button.SetVisible(one.MaxMP != 0);
    redeploy_button.SetTooltip(Translate("tooltip-redeploy unit"));
    redeploy_button.Refuse(AskRedeploy(one).text());
    transfer_button.SetVisible(one.ActionPoints >= 2);
    delete_button.Refuse(AskDisband(*one.unitGO).text());
    slot_button.SetTooltip(Translate("tooltip-show unit") +
                           AmountLine("txt-health points", one.CurrHP, one.MaxHP) +
                           AmountLine("txt-ammunitions", one.CurrAmmo, one.MaxAmmo) +
                           AmountLine("txt-fuel", one.CurrAutonomy, one.MaxAutonomy));
    Show(shown);
}

void OrderOfBattleGO::OnCreate() {
    instance = this;
    FollowLanguage(filter_dropdown, [this] {
        QStringList families;
        for (const Family& family : kFamilies) families << Translate(family.text);
        filter_dropdown.SetOptions(families);
    });
    Localize(unitName_inputfield, "inpt-search unit");
    LocalizeTooltip(sortByLowHealth_toggle, "tggl-sort by low health");
    LocalizeTooltip(sortByUpkeepCost_toggle, "tggl-sort by upkeep cost");
    LocalizeTooltip(sortByCoreUnits_toggle, "tggl-sort by core unit");
    LocalizeTooltip(autoSupplies_toggle, "tooltip-auto supplies for all");
    Localize(empty, "txt-empty order of battle");

    // Takes any arguments, so the same function serves the dropdown, the search field and the
    // toggles, whose values differ in type. The values themselves are read later from the
    // controls.
    const auto refresh = [this](auto&&...) {
        GenerateAllSlots();
        _activeSlots.ScrollTo(0);
    };
    filter_dropdown.onValueChanged = refresh;
    unitName_inputfield.onValueChanged = refresh;
    for (Toggle* toggle : {&sortByLowHealth_toggle, &sortByUpkeepCost_toggle, &sortByCoreUnits_toggle}) {
        toggle->onValueChanged = WithClick([refresh](bool) { refresh(); });
    }
    autoSupplies_toggle.onValueChanged = WithClick([this](bool isOn) {
        // The order is given for the chosen family; neither the searched name nor the toggle for
        // core units is passed on.
        SetAutoSupplies(*Turn::now().currPlayer, filterType(), isOn);
        GenerateAllSlots();
    });
    close.onClick = [this] { ManageOOB(); };
    _activeSlots.fill = [this](UnitOrderOfBattleSlotGO& slot, int place) { BindSlot(slot, place); };
}

void OrderOfBattleGO::OnFirstFrame() {
    const Map* map = GameData::Instance().map.get();
    sortByCoreUnits_toggle.SetVisible(map && map->IsCampaign);
    sortByUpkeepCost_toggle.SetVisible(Rules::now().upkeep);
}

int OrderOfBattleGO::selectedID() const {
    // Returns 0 when nothing is selected, which ShowSelectedUnitInOOB takes as no unit.
    const UnitGO* selected = Selection::now().selectedUnitGO;
    return selected ? selected->unit->ID : 0;
}

void OrderOfBattleGO::ManageOOB() {
    // Closing comes before the test for the turn, so an open list can be closed while the player
    // has to wait.
    if (shown()) {
        Sounds::PlayUISound("Click");
        return CloseOOB();
    }
    if (Panels::MustWaitForTurn()) return;
    Sounds::PlayUISound("Click");
    GenerateAllSlots();
    // ShowSelectedUnitInOOB does nothing while the panel is hidden, so it must follow Show.
    Show();
    ShowSelectedUnitInOOB();
    Tutorial::PerformAction(TutorialActions::OPEN_ORDER_OF_BATTLE_MENU);
}

void OrderOfBattleGO::CloseOOB() {
    Hide();
}

void OrderOfBattleGO::OnHide() {
    unitName_inputfield.SetValueWithoutNotify({});  // the next search starts from an empty field
    if (TransferPanel::instance) TransferPanel::instance->Hide();
}

void OrderOfBattleGO::OnFrame() {
    const Player* player = Turn::now().currPlayer;
    // owner_ is the player for whom the list was built. When another is on turn, the rows would
    // show the wrong army.
    if (!player || player->Name != owner_) return CloseOOB();
    if (!sinceRefresh_.isRunning() || sinceRefresh_.ElapsedMilliseconds() > kMillisecondsFresh) KeepFresh();
    // Stores the new selection and compares the old one with it in a single step, so the list
    // scrolls once for each change and can be scrolled freely in between.
    if (std::exchange(shownID_, selectedID()) == selectedID()) return;
    Q_EMIT refreshed();
    ShowSelectedUnitInOOB();
}

// Units fight, march and die while the list is open.
void OrderOfBattleGO::KeepFresh() {
    sinceRefresh_.Restart();
    // One unit that died, went to reserve or changed sides is enough to rebuild the whole list.
    // Otherwise the rows are only filled again, and the places stay as they are.
    const bool isAnyGone = std::any_of(_filteredUnits.begin(), _filteredUnits.end(), [this](const auto& one) {
        const auto unit = one.lock();
        return !unit || !IsOnMap(*unit) || unit->OwnerName != owner_;
    });
    isAnyGone ? GenerateAllSlots() : _activeSlots.Refresh();
    ShowWhetherAllHaveSupplies();
}

void OrderOfBattleGO::ShowWhetherAllHaveSupplies() {
    // A unit that no longer exists doesn't count against the rest.
    const bool doAll = std::ranges::all_of(_filteredUnits, [](const auto& one) {
        const auto unit = one.lock();
        return !unit || unit->AutoSupplies;
    });
    // all_of is true for an empty list, hence the second condition. With notice, this line would
    // give the order for the whole family each time the state is merely shown.
    autoSupplies_toggle.SetValueWithoutNotify(doAll && !_filteredUnits.empty());
}

Symbol OrderOfBattleGO::filterType() const {
    return kFamilies[filter_dropdown.value()].filterType;
}

void OrderOfBattleGO::GenerateAllSlots() {
    BuildFilteredUnitList();
    _activeSlots.SetLength(int(_filteredUnits.size()));
    empty.SetVisible(_filteredUnits.empty());
    ShowWhetherAllHaveSupplies();
    // The list is fresh now, so the next KeepFresh is put off by a full interval.
    sinceRefresh_.Restart();
}

void OrderOfBattleGO::BuildFilteredUnitList() {
    // Emptied before the test for a player, so that no rows remain when nobody is on turn.
    _filteredUnits.clear();
    const Player* player = Turn::now().currPlayer;
    if (!player) return;
    owner_ = player->Name;
    // If both toggles are on, low health wins over upkeep.
    const ArmyOrders order = sortByLowHealth_toggle.value()    ? ArmyOrders::Health
                             : sortByUpkeepCost_toggle.value() ? ArmyOrders::Upkeep
                                                               : ArmyOrders::Standing;
    const Symbol family = filterType();
    const QString& name = unitName_inputfield.value();
    for (const auto& unit : SortedUnits(*player, order)) {
        // The toggle for core units doesn't sort: it leaves out the units that aren't core units.
        const bool isWanted = (family.isEmpty() || unit->FilterType == family) &&
                              (unit->IsCoreUnit || !sortByCoreUnits_toggle.value());
        if (isWanted && IsOnMap(*unit) && IsFoundBy(name, unit->GetUnitName()))
            _filteredUnits.push_back(unit);
    }
}

// `place` must be a valid index into _filteredUnits, which holds because GenerateAllSlots sets the
// list's length from it.
void OrderOfBattleGO::BindSlot(UnitOrderOfBattleSlotGO& slot, int place) {
    const auto unit = _filteredUnits[size_t(place)].lock();
    if (!unit || !IsOnMap(*unit)) return;
    slot.SetUpSlot(unit);
    // The handlers hold the row and not the unit, so they act on whatever unit the row shows when
    // it is pressed, and they don't keep a dead unit alive.
    slot.slot_button.onClick = [this, &slot] { SelectUnit(slot.unit.lock()); };
    slot.redeploy_button.onClick = [this, &slot] { RedeployUnit(slot.unit.lock()); };
    slot.BindPartings([this] { GenerateAllSlots(); });
    slot.autoSupplies_toggle.onValueChanged = WithClick([&slot](bool isOn) {
        if (const auto unit = slot.unit.lock()) unit->AutoSupplies = isOn;
    });
}

void OrderOfBattleGO::ShowSelectedUnitInOOB() {
    const int id = selectedID();
    if (!shown() || id == 0) return;
    const auto found = std::find_if(_filteredUnits.begin(), _filteredUnits.end(), [id](const auto& one) {
        const auto unit = one.lock();
        return unit && unit->ID == id;
    });
    const bool isListed = found != _filteredUnits.end();
    // A selected unit that the filters leave out sends the list to its top, without a highlight.
    const int place = isListed ? int(found - _filteredUnits.begin()) : 0;
    _activeSlots.ScrollTo(place);
    if (isListed) Q_EMIT highlighted(place);
}

void OrderOfBattleGO::SelectUnit(const std::shared_ptr<Unit>& unit) {
    Sounds::PlayUISound("Click");
    TransferPanel::instance->Hide();
    if (!unit || !IsOnMap(*unit)) return;
    // A computer's unit is only looked at, not selected.
    if (!unit->OwnerPlayer->IsComputer) ::SelectUnit(*unit->unitGO, true);
    // With shownID_ already up to date, OnFrame sees no change and doesn't scroll.
    shownID_ = selectedID();  // the row stays where it was pressed
    Q_EMIT refreshed();
    FocusOn(*unit->unitGO, 0.3f, covered);
}

void OrderOfBattleGO::RedeployUnit(const std::shared_ptr<Unit>& unit) {
    if (!unit || !IsOnMap(*unit) || unit->unitGO->isMoving || unit->OwnerPlayer->IsComputer) return;
    Sounds::PlayUISound("Click");
    // A refusal here doesn't forbid the redeployment. It turns the plain question into a stern one
    // that adds the reason and the rule for deployment.
    const Refusal noWayBack = AskPlaceToDeploy(*unit);
    const QString question =
        Translate("info-confirmation unit redeployment") + QString::number(unit->GetRedeployCost());
    // Name and ID are kept in place of a pointer, so the answer can find the unit again even among
    // newly loaded objects.
    const auto action = [this, owner = unit->OwnerName, id = unit->ID] { ConfirmRedeployUnit(owner, id); };
    const QString loss = "\n\n" + noWayBack.text() + '\n' + unit->GetDeploymentRule();
    noWayBack.isGiven() ? Dialogs::AskToDestroy(question + loss, action)
                        : Dialogs::ShowConfirmationWindow(question, action);
    Dialogs::LeaveInSight(unit->unitGO->position.toPointF());
}

// The game may have been loaded anew since the question.
void OrderOfBattleGO::ConfirmRedeployUnit(Symbol owner, int32_t id) {
    const Player* player = GameData::Instance().TryFindPlayerByName(owner);
    const auto unit = player && !player->IsComputer ? FindUnit(*player, id) : nullptr;
    if (!unit) return;
    // Redeploy checks and acts in one call, so the sound and the rebuilt list come only after it
    // has given no refusal.
    const Refusal refusal = Redeploy(*unit);
    if (refusal.isGiven()) return Dialogs::ShowMessage(refusal.text(), 2);
    Sounds::PlayUISound("Unfield unit");
    GenerateAllSlots();
}
