/*
 * Works out what the tutorial should point at for a task: controls to press, a unit to use or a
 * town to take. Nothing is remembered between calls; each answer comes from the present selection,
 * the open panels and the units of the player whose turn it is, so it moves on as the player
 * follows it. FindControls takes its list from ControlsFor, which leads through a panel step by
 * step. FindUnitFor ranks the units that pass CanDo, and some controls depend on the same test.
 */
#include "ui/tutorial/tutorial_lights.h"

#include "battle/army.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/position_bonuses.h"
#include "battle/selection.h"
#include "battle/supply/service.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_words.h"
#include "core/world/hex_grid.h"
#include "core/world/tile.h"
#include "core/world/towns.h"
#include "host/scenes.h"
#include "ui/battle/nations/diplomacy.h"
#include "ui/battle/nations/policies_menu.h"
#include "ui/battle/nations/research_menu.h"
#include "ui/battle/panel_bar.h"
#include "ui/battle/store/reserve_panel.h"
#include "ui/battle/store/store.h"
#include "ui/battle/story/objectives_panel.h"
#include "ui/battle/top_bar.h"
#include "ui/battle/units/command_bar.h"
#include "ui/battle/units/order_of_battle.h"
#include "ui/battle/units/transfer_panel.h"
#include "ui/battle/units/unit_panels.h"
#include "ui/battle/units/upgrade_panel.h"

#include <QLineF>

namespace {

using enum TutorialActions;
using Controls = std::initializer_list<Control*>;

// The button that opens the panel, and once it is open what to press there.
QObjectList Within(Component& panel, Controls controls = {}) {
    // A hidden panel gives its button in the bar whatever controls were passed. An open panel
    // without controls gives an empty list, as there is nothing more to press.
    if (!panel.shown()) return {PanelBar::instance->ButtonOf(panel)};
    QObjectList usable;
    for (Control* control : controls) {
        if (control->CanBeUsed()) usable.append(control);
    }
    return usable;
}

QObjectList Commands(Controls buttons) {
    // Without a selected unit there is nobody to command, so the list is empty even if the bar
    // could be opened.
    return Selection::now().selectedUnitGO ? Within(*CommandBar::instance, buttons) : QObjectList();
}

// The first nation that has taken no side is a friend to be, the last one an enemy: the row to choose, and
// once it is chosen the decision.
QObjectList Decision(TutorialActions task) {
    DiplomacyGO& panel = *DiplomacyGO::instance;
    if (!panel.shown()) return Within(panel);
    std::vector<DiplomacySlotGO*> neutrals;
    for (DiplomacySlotGO& slot : panel.slots_) {
        if (slot.relation().isEmpty()) neutrals.push_back(&slot);
    }
    // front() and back() below need at least one entry. With a single neutral nation both tasks
    // point at the same row.
    if (neutrals.empty()) return {};
    DiplomacySlotGO& slot = task == INVITE_TO_FACTION ? *neutrals.front() : *neutrals.back();
    // The row has to be chosen before its decision is pointed at; after that Within still drops a
    // button that can't be used.
    if (panel.chosen() != &slot) return {&slot.choose};
    return Within(panel, {task == INVITE_TO_FACTION ? &slot.inviteToAlliance_button : &slot.status_button});
}

bool IsFor(const Unit& unit, TutorialActions task) {
    switch (task) {
        case DEPLOY_UNIT:
            return !unit.BuiltByEngineers && !unit.IsMine;
        case BUILD_SOMETHING:
            return unit.BuiltByEngineers && !unit.IsMine;
        case DEPLOY_CARRIER_PLANE:
            return unit.CanBeRefueledOnCarrier;
        case DEPLOY_LAND_MINES:
            return unit.IsMine && unit.Type != UnitTypes::Boat;
        default:
            // Among the tasks that Deployment is called with, only DEPLOY_NAVAL_MINES ends up
            // here: a mine of the boat type.
            return unit.IsMine && unit.Type == UnitTypes::Boat;
    }
}

// What is to be deployed waits in the reserve, or has to be bought.
QObjectList Deployment(TutorialActions task) {
    const auto& units = Turn::now().currPlayer->ListOfUnits;
    const auto waiting = std::find_if(units.begin(), units.end(), [task](const auto& unit) {
        return unit->IsReserve && IsFor(*unit, task);
    });
    // Nothing suitable waits in the reserve, so the way leads to the store: its button in the bar,
    // or nothing once it is open.
    if (waiting == units.end()) return Within(*StoreGO::instance);
    ReservePanelGO& panel = *ReservePanelGO::instance;
    if (!panel.shown()) return Within(panel);
    for (int place = 0; place < panel._deploySlotGOs.length(); ++place) {
        auto* slot = static_cast<UnitReserveSlotGO*>(panel._deploySlotGOs.Find(place));
        // Find may give no row for a place, hence the test. A slot that is already selected isn't
        // pointed at again, and the list stays empty, because the next step is on the map.
        if (slot && slot->unitID() == (*waiting)->ID && panel.selectedID() != slot->unitID()) {
            return {&slot->slot_button};
        }
    }
    return {};
}

// Beside the unit, or a step away from there.
bool HasEnemyInReach(const UnitGO& unitGO) {
    // An encirclement above 0 is taken as an enemy right beside the unit, which then needn't move
    // at all.
    if (CalculateEncirclement(unitGO) > 0) return true;
    Tile& from = *unitGO.tileGO->tile;
    // The step is only counted on with 2 movement points or more.
    if (!unitGO.unit->CanMove() || unitGO.unit->CurrMP < 2) return false;
    std::vector<Tile*> near;
    // Radius 2 is one step plus the neighbouring tile. It is an estimate: whether the tile between
    // can be entered isn't asked. Only ground units on visible tiles count, so the hint doesn't
    // give away hidden enemies.
    Utils::GetAllTilesInRadiusAround(from, 2, near);
    return std::any_of(near.begin(), near.end(), [&](const Tile* tile) {
        return tile->GroundUnit && tile->isVisible() &&
               tile->GroundUnit->OwnerPlayer->IsAtWarWith(unitGO.unit->OwnerPlayer);
    });
}

bool CanAttack(const Unit& unit) {
    return unit.ActionPoints > 0 && !unit.HasAttacked && unit.CurrAmmo > 0 && !StaysGrounded(unit);
}

bool CanDo(UnitGO& unitGO, TutorialActions task) {
    const Unit& unit = *unitGO.unit;
    // The Ask functions return a Refusal, and one that isn't given means that the order is
    // possible.
    const auto allows = [](const Refusal& refusal) { return !refusal.isGiven(); };
    const bool isFoot = unit.FilterType == UnitFilters::Infantry && unit.Type == UnitTypes::Infantry;
    // tileGO is tested because a unit may have no tile; such a unit is no garrison.
    const bool isGarrison = unitGO.tileGO && unitGO.tileGO->tile->IsVictoryPoint;
    switch (task) {
        case CAMERA_MOVE:
            return isFoot;
        case SELECT_UNIT:
            return isFoot && CalculateEncirclement(unitGO) == 0;
        case OPEN_UNIT_HISTORY:
            // The selected unit will do whatever its kind; otherwise the rule of SELECT_UNIT
            // holds. MOVE_UNIT builds on this case, so the recursion is at most two calls deep.
            return &unitGO == Selection::now().selectedUnitGO || CanDo(unitGO, SELECT_UNIT);
        case MOVE_UNIT:  // rather one that is not to fight soon
            return unit.CanMove() && CanDo(unitGO, OPEN_UNIT_HISTORY);
        case OPEN_DAMAGE_BREAKDOWN:
        case ATTACK_ENEMY_UNIT:
        case DESTROY_ENEMY_UNIT:
            return CanAttack(unit) && HasEnemyInReach(unitGO);
        case BOMBARD_ENEMY_UNIT:
            // Unlike the attacks above, this doesn't look for an enemy in reach; being artillery
            // that can fire is enough.
            return CanAttack(unit) && unit.FilterType == UnitFilters::Artillery;
        case CHECK_SUPPLIES_STATUS:
        case RESUPPLY_UNIT:
            // One possible kind of supply is enough: ammunition, fuel or healing.
            return allows(AskResupplyAmmo(unitGO)) || allows(AskResupplyFuel(unitGO)) ||
                   allows(AskHeal(unitGO));
        case EMBARK_IN_TRAIN:
            return isFoot && !unit.IsParatrooper && !unit.IsEngineers &&  // these lay mines soon
                   unit.ActionPoints > 0 && HasTransportAround(unitGO) &&
                   unitGO.tileGO->tile->enumType != TileTypes::HARBOUR && allows(AskEmbarkDisembark(unitGO));
        case EMBARK_IN_BOAT:
            // The type is tested along with the name because "submarine" contains "marine" as
            // well.
            return unit.Type == UnitTypes::Infantry && unit.GetNameToLower().contains("marine");
        case PERFORM_LANDING:
            return unit.IsOnBoat && unit.CanMove();
        case EMBARK_IN_PLANE:
        case DROP_PARATROOPERS:
            return unit.IsParatrooper;
        case BUILD_SOMETHING:
        case DEPLOY_LAND_MINES:
            // Engineers aboard a train or a boat are left out, as are those that have already
            // built.
            return unit.IsEngineers && !unit.HasBuilt && !unit.IsTrain && !unit.IsOnBoat;
        case DEPLOY_NAVAL_MINES:
            return unit.IsDestroyer && !unit.HasBuilt;
        case REDEPLOY_UNIT:
            return isFoot && !isGarrison && allows(AskRedeploy(unit));
        case UPGRADE_UNIT:
            return unit.Type == UnitTypes::Infantry && !unit.IsParatrooper &&  // there is hardly a better one
                   allows(AskForUpgrades(unit)) &&
                   allows(AskUpgrade(unit, &unit));  // into others of its kind
        case DISBAND_UNIT:
            return unit.GetNameToLower().contains("infantry") && !isGarrison;
        case SUBMARINE_DIVE:
            return unit.IsSubmarine;
        case DEPLOY_CARRIER_PLANE:
            return unit.IsCarrier;
        default:
            return false;
    }
}

// Of a long list a few more rows exist than are seen.
bool IsInSight(const LongListModel& list, int place) {
    const int margin = 3;
    // A row counts as seen if the rows three places before and after it exist too, or the list
    // ends there. With 20 places and rows for 5 to 14, the places 8 to 11 are in sight; with rows
    // for 0 to 9, it is 0 to 6.
    return (place < margin || list.Find(place - margin)) &&
           (place + margin >= list.length() || list.Find(place + margin));
}

// The last tank is missed in the lessons that follow.
bool IsOnlyOneOfItsKind(const Unit& unit) {
    const auto& units = Turn::now().currPlayer->ListOfUnits;
    // The unit itself is counted, so fewer than 2 means that no other shares its FilterType.
    return std::count_if(units.begin(), units.end(),
                         [&](const auto& other) { return other->FilterType == unit.FilterType; }) < 2;
}

// The cheapest unit in sight that can be spared, rather one that sleeps than one that fights, and who gets it
QObjectList Transfer() {
    OrderOfBattleGO& army = *OrderOfBattleGO::instance;
    TransferPanel& offer = *TransferPanel::instance;
    if (!army.shown()) return Within(army);
    // Once the offer is open, only the receiver is left to choose, and the first one will do.
    if (offer.shown() && offer.receivers.size() > 0) return {&offer.receivers[0].button};
    UnitRow* cheapest = nullptr;
    std::tuple<bool, bool, int32_t> least;
    for (int place = 0; place < army._activeSlots.length(); ++place) {
        auto* row = static_cast<UnitRow*>(army._activeSlots.Find(place));
        // The row holds its unit weakly, so the unit may be gone although the row still exists.
        const auto unit = row ? row->unit.lock() : nullptr;
        if (!unit || unit->MaxMP == 0 || !row->transfer_button.CanBeUsed() ||
            !IsInSight(army._activeSlots, place))
            continue;
        // Tuples compare from left to right and false comes before true: being awake weighs most,
        // then being the only one of its kind, then the cost. A sleeping unit for 300 (false,
        // false, 300) is thus given away before an awake one for 100 (true, false, 100).
        const std::tuple loss(unit->AsleepState == AsleepStates::NONE, IsOnlyOneOfItsKind(*unit), unit->Cost);
        if (cheapest && loss >= least) continue;
        least = loss;
        cheapest = row;
    }
    return cheapest ? QObjectList{&cheapest->transfer_button} : QObjectList();
}

// The selected unit's button, then the best of the other classes, then the deal.
QObjectList Upgrade() {
    UpgradePanel& panel = *UpgradePanel::instance;
    if (!panel.shown()) return Commands({&CommandBar::instance->upgrade_button});
    // Comes before the search for an offer: when the deal can be closed, no other choice is
    // pointed at.
    if (panel.buy_button.CanBeUsed()) return {&panel.buy_button};
    Button* best = nullptr;
    const UnitGO* const selected = Selection::now().selectedUnitGO;
    for (UpgradeSlot& offer : panel.offers) {
        const bool isOpen = selected && !AskUpgrade(*selected->unit, offer.unit.get()).isGiven();
        // Each open offer of another class replaces the one before, so the last in the panel's
        // order wins.
        if (isOpen && !offer.isOwnClass) best = &offer.button;
    }
    // May hold a null pointer when no offer is open; FindControls removes it.
    return {best};
}

QObjectList ControlsFor(TutorialActions task) {
    CommandBar& bar = *CommandBar::instance;
    TopBar& top = *Scenes::Root().Find<TopBar>();
    UnitGO* const selected = Selection::now().selectedUnitGO;
    switch (task) {
        case OPEN_OBJECTIVE_WINDOW:
            return Within(*ObjectivesPanel::instance);
        case OPEN_FORECAST_WINDOW:
            return {&top.weather_image};
        case OPEN_UNIT_HISTORY:
            return {&Scenes::Root().Find<SelectedUnitUI>()->history};
        case OPEN_MANPOWER_WINDOW:
            return {&top.manpower_Text};
        case OPEN_UPKEEP_WINDOW:
            return {&top.playerMoneyAmount_Text};
        case PURCHASE_UNIT: {
            StoreGO& store = *StoreGO::instance;
            // Buying comes first when it is possible, otherwise something has to be added to the
            // order.
            return Within(store, {store.buy_button.CanBeUsed() ? &store.buy_button : &store.add});
        }
        case OPEN_RESERVE_MENU:
            return Within(*ReservePanelGO::instance);
        case DEPLOY_UNIT:
        case DEPLOY_CARRIER_PLANE:
        case BUILD_SOMETHING:
        case DEPLOY_LAND_MINES:
        case DEPLOY_NAVAL_MINES:
            return Deployment(task);
        case OPEN_ORDER_OF_BATTLE_MENU:
            return Within(*OrderOfBattleGO::instance);
        case TRANSFER_UNIT:
            return Transfer();
        case OPEN_POLICIES_MENU:
        case PICK_POLICY:
            // Opening and picking share one path: the bar's button while the panel is hidden, then
            // the button that decides.
            return Within(*PoliciesMenu::instance, {&PoliciesMenu::instance->decide});
        case OPEN_RESEARCH_MENU:
        case START_RESEARCH:
            return Within(*ResearchMenu::instance, {&ResearchMenu::instance->decide});
        case OPEN_DIPLOMACY_MENU:
            return Within(*DiplomacyGO::instance);
        case INVITE_TO_FACTION:
        case DECLARE_WAR:
            return Decision(task);
        case END_TURN:
            return {&bar.endTurn};
        case EMBARK_IN_TRAIN:
        case EMBARK_IN_BOAT:
        case EMBARK_IN_PLANE:
            // The selected unit must be one meant for this task. Within alone wouldn't notice, as
            // it only asks whether the button can be used.
            return selected && CanDo(*selected, task) ? Within(bar, {&bar.embarkDisembark_Button})
                                                      : QObjectList();
        case UPGRADE_UNIT:
            return Upgrade();
        case REDEPLOY_UNIT:
            return Commands({&bar.redeploy_Button});
        case DISBAND_UNIT:
            return Commands({&bar.disband});
        case CHECK_SUPPLIES_STATUS:  // a grey button shows the route as well
            return selected ? QObjectList{&bar.resupplyBoth_Button} : QObjectList();
        case RESUPPLY_UNIT:
            // Healing goes before ammunition and fuel when it is possible; otherwise whichever
            // supply buttons can be used are pointed at together.
            if (selected && !AskHeal(*selected).isGiven()) return {&bar.resupplyHP_Button};
            return Commands({&bar.resupplyHP_Button, &bar.resupplyAmmo_Button, &bar.resupplyFuel_Button,
                             &bar.resupplyBoth_Button});
        case DROP_PARATROOPERS:  // not where they have just boarded: first they fly
            return selected && selected->tileGO->tile->enumType != TileTypes::AIRPORT
                       ? Commands({&bar.showDropZone_Button})
                       : QObjectList();
        case SUBMARINE_DIVE:
            return Commands({&bar.diveSurface_Button});
        default:
            // Tasks such as CAMERA_MOVE or MOVE_UNIT are done on the map and have no control.
            return {};
    }
}

}  // namespace

QObjectList FindControls(TutorialActions task, const UnitGO* unitGO) {
    QObjectList found = ControlsFor(task);
    // Must come before the test for an empty list below, as a list with only a null in it would
    // count as filled.
    found.removeAll(nullptr);
    // Whoever could do it has done all that this turn allows; where nobody has done anything, a new turn
    // wouldn't help.
    const bool needsUnit = task == ATTACK_ENEMY_UNIT || task == BOMBARD_ENEMY_UNIT ||
                           task == DESTROY_ENEMY_UNIT || task == OPEN_DAMAGE_BREAKDOWN ||
                           task == RESUPPLY_UNIT || task == EMBARK_IN_TRAIN || task == PERFORM_LANDING ||
                           task == MOVE_UNIT;
    const bool hasSomebodyActed =
        std::ranges::any_of(Turn::now().currPlayer->ListOfUnits,
                            [](const auto& unit) { return unit->HasMoved || unit->HasAttacked; });
    // If no unit can be resupplied but one has already moved, this points at the end of the turn.
    // A control that was found, or a unit that was passed in, takes precedence.
    if (found.isEmpty() && needsUnit && !unitGO && hasSomebodyActed) found = {&CommandBar::instance->endTurn};
    return found;
}

UnitGO* FindUnitFor(TutorialActions task, Symbol kind) {
    const auto isMeant = [&](UnitGO& unitGO) {
        const Unit& unit = *unitGO.unit;
        if (kind.isNull()) return CanDo(unitGO, task);
        // A given kind replaces the rules of the task: the class must match, and the unit must be
        // able to move or, for any task but MOVE_UNIT, to attack.
        return unit.FilterType == kind && (task == MOVE_UNIT ? unit.CanMove() : CanAttack(unit));
    };
    UnitGO* const selected = Selection::now().selectedUnitGO;
    // A suitable selection wins without being ranked, so the hint doesn't jump away from the unit
    // that the player has picked.
    if (selected && isMeant(*selected)) return selected;
    UnitGO* best = nullptr;
    std::pair<bool, int32_t> most;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        // Units without a unitGO have nothing to point at, and isMeant needs one.
        if (!unit->unitGO || !isMeant(*unit->unitGO)) continue;
        // Rather one of the front than a garrison far behind it, and one that is hurt than one that lacks
        // fuel; but the cheapest leaves.
        const bool isGood = unit->AsleepState == AsleepStates::NONE &&
                            (task != RESUPPLY_UNIT || !AskHeal(*unit->unitGO).isGiven());
        const bool leaves = task == REDEPLOY_UNIT || task == DISBAND_UNIT;
        // The cost is negated so that the cheapest ranks highest. For REDEPLOY_UNIT an awake unit
        // for 100 (true, -100) beats an awake one for 300 (true, -300), and both beat a sleeping
        // one for 50 (false, -50).
        const std::pair rank(isGood, leaves ? -unit->Cost : 0);
        // On equal rank the earlier unit in the list stays, which keeps the hint steady from call
        // to call.
        if (best && rank <= most) continue;
        best = unit->unitGO;
        most = rank;
    }
    if (best) return best;
    // Asks again by the task alone, so that a unit of another class can take over.
    if (!kind.isNull()) return FindUnitFor(task);  // it is lost, or has done its part
    return task == CHECK_SUPPLIES_STATUS ? FindUnitFor(SELECT_UNIT) : nullptr;  // nobody lacks any
}

const TileGO* FindTownToTake() {
    const Player& player = *Turn::now().currPlayer;
    const auto& towns = Towns::now().victoryPoints;
    const TileGO* nearest = nullptr;
    double least = 0;
    for (const Tile* town : towns) {
        // Towns without an owner are passed over, as are those of nations with which the player
        // isn't at war.
        if (!town->ownerPlayer || !player.IsAtWarWith(town->ownerPlayer)) continue;
        for (const Tile* own : towns) {
            const double away = QLineF(town->tileGO->position(), own->tileGO->position()).length();
            // The first pair is taken whatever its distance, since `least` means nothing until
            // `nearest` is set. The distance is a straight line, not a route.
            if (own->ownerPlayer != &player || (nearest && away >= least)) continue;
            nearest = town->tileGO;
            least = away;
        }
    }
    // Stays null when no enemy holds a town or the player has none to measure from.
    return nearest;
}
