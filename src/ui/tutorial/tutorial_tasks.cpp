/*
 * Answers which unit should do a task, to which hex it should go and which controls come next.
 * Everything hangs on the table kTasks: a row joins a text with three functions, and FindUnitFor,
 * FindGoal and FindControls look up the row and call the matching one. These functions read the
 * game's present state and remember nothing between calls, so the answers change as soon as the
 * player selects a unit, opens a panel or acts. The unit is looked for first, since the goal and
 * many of the controls depend on it.
 */
#include "ui/tutorial/tutorial_tasks.h"

#include "battle/army.h"
#include "battle/combat/attack_rules.h"
#include "battle/combat/position_bonuses.h"
#include "battle/combat/targets.h"
#include "battle/moves/reach.h"
#include "battle/nation/technology.h"
#include "battle/selection.h"
#include "battle/supply/service.h"
#include "battle/unit_orders.h"
#include "battle/unit_upgrade.h"
#include "board/tile_go.h"
#include "board/unit_go.h"
#include "core/players/player.h"
#include "core/players/turn.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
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

#include <map>

namespace {

// --- Who: how well a unit could do the task now, 0 if it can't

int Nobody(const UnitGO&) {
    // Stands in rows whose task needs no unit. FindControls compares a row's function with this
    // one by address, so such rows must name it and not another function that returns 0.
    return 0;
}

bool IsSelected(const UnitGO& unitGO) {
    return &unitGO == Selection::now().selectedUnitGO;
}

bool IsOnFoot(const Unit& unit) {
    return unit.FilterType == UnitFilters::Infantry && unit.Type == UnitTypes::Infantry;
}

int FreeInfantry(const UnitGO& unitGO) {
    return IsOnFoot(*unitGO.unit) && CalculateEncirclement(unitGO) == 0;
}

int WhoeverIsSelected(const UnitGO& unitGO) {
    return IsSelected(unitGO) || FreeInfantry(unitGO);
}

int WhoCanMove(const UnitGO& unitGO) {  // rather a unit that is not to fight soon
    // Free infantry gets 2, other units that can move get 1.
    return unitGO.unit->CanMove() ? 1 + FreeInfantry(unitGO) : 0;
}

// An enemy in the unit's range from where it stands or, if it may still move, from a step away; planes fly
// far.
const TileGO* FindEnemy(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // An infantry unit with range 1 and 3 movement points looks 2 hexes far, with 1 point left
    // just 1 hex. A plane with 8 points and range 1 looks 9 hexes far.
    const int steps = !unit.CanMove() || unit.CurrMP < 2 ? 0
                      : unit.Type == UnitTypes::Plane    ? unit.CurrMP
                                                         : 1;
    const TileGO* nearest = nullptr;
    double least = 0;
    for (const Tile* tile : Utils::GetAllTilesInRadiusAround(*unitGO.tileGO->tile, steps + unit.Range)) {
        const UnitGO* const enemy = tile->tileGO->groundUnitGO;
        const UnitGO* const above = tile->tileGO->airUnitGO;
        // Another plane is above him.
        if (unit.Type == UnitTypes::Plane && above && above != &unitGO) continue;
        // Only a visible ground unit of a nation at war counts; a hidden one would give away what
        // the player can't see.
        if (!enemy || !tile->isVisible() || !enemy->unit->OwnerPlayer->IsAtWarWith(unit.OwnerPlayer))
            continue;
        const double away = QLineF(unitGO.tileGO->position(), tile->tileGO->position()).length();
        // At equal distances the enemy found first stays.
        if (!CanFight(unit, *enemy) || (nearest && away >= least)) continue;
        nearest = tile->tileGO;
        least = away;
    }
    return nearest;
}

int WhoCanAttack(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // The search for an enemy stands last, as it goes through the hexes around and is needless for
    // a unit that can't attack anyway. Planes rank below other units, so one is proposed only
    // where nothing else can attack or the page asks for its kind.
    const bool canAttack =
        unit.ActionPoints > 0 && !unit.HasAttacked && !StaysGrounded(unit) && FindEnemy(unitGO);
    return !canAttack ? 0 : unit.Type == UnitTypes::Plane ? 1 : 2;
}

int ArtilleryInRange(const UnitGO& unitGO) {
    return unitGO.unit->FilterType == UnitFilters::Artillery ? WhoCanAttack(unitGO) : 0;
}

// What an Ask function gives is a reason against the order, so no reason means that the order can
// be carried out. A unit that can be healed ranks above one that merely lacks ammunition or fuel.
int WhoNeedsHelp(const UnitGO& unitGO) {
    if (!AskHeal(unitGO).isGiven()) return 2;
    return !AskResupplyAmmo(unitGO).isGiven() || !AskResupplyFuel(unitGO).isGiven();
}

int WhoeverIsSupplied(const UnitGO& unitGO) {
    return WhoNeedsHelp(unitGO) ? 2 : FreeInfantry(unitGO);
}

// Engineers and paratroopers are left out: they have lessons of their own.
template <Transport transport>
int WhoCanBoard(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    // Paratroopers pass for a plane, but not for a train or a ship; engineers pass for none.
    const bool isMissed = unit.IsEngineers || (unit.IsParatrooper && transport != Transport::Plane);
    return IsOnFoot(unit) && !isMissed && !unit.IsTrain && unit.ActionPoints > 0 &&
           HasTransportAround(unitGO) && TransportFor(unitGO) == transport &&
           !AskEmbarkDisembark(unitGO).isGiven();
}

int Paratroopers(const UnitGO& unitGO) {
    return unitGO.unit->IsParatrooper;
}

int WhoIsAtSea(const UnitGO& unitGO) {
    const Tile& tile = *unitGO.tileGO->tile;
    const auto isLand = [](const Tile* neighbour) { return neighbour->enumType != TileTypes::SEA; };
    if (!unitGO.unit->IsOnBoat || !unitGO.unit->CanMove() || isLand(&tile)) return 0;
    // 2 beside a hex that isn't sea, 1 on the open sea, so the unit closest to landing is
    // preferred. Rivers count as land here, though EnemysCoast doesn't offer them as a goal.
    return 1 + std::ranges::any_of(tile.neighbours, isLand);
}

int Engineers(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    return unit.IsEngineers && !unit.HasBuilt && !unit.IsTrain && !unit.IsOnBoat;
}

int Destroyer(const UnitGO& unitGO) {
    return unitGO.unit->IsDestroyer && !unitGO.unit->HasBuilt;
}

int Submarine(const UnitGO& unitGO) {
    return unitGO.unit->IsSubmarine;
}

int Carrier(const UnitGO& unitGO) {
    return unitGO.unit->IsCarrier;
}

// Turns a cost into a fitness: 300 gives 9700, and 12,000 gives 1. It never falls to 0, which
// would mean that the unit can't do the task.
int Cheapness(const Unit& unit) {
    return std::max(1, 10'000 - unit.Cost);
}

int WhoCanBeSpared(const UnitGO& unitGO) {
    // A unit on a victory point isn't proposed, because sending it away or disbanding it would
    // leave the town empty.
    const bool isGarrison = unitGO.tileGO->tile->IsVictoryPoint;
    return IsOnFoot(*unitGO.unit) && !isGarrison && !AskRedeploy(*unitGO.unit).isGiven()
               ? Cheapness(*unitGO.unit)
               : 0;
}

int WhoCanBeUpgraded(const UnitGO& unitGO) {
    const Unit& unit = *unitGO.unit;
    const bool canBeBetter =
        IsOnFoot(unit) && !unit.IsParatrooper && !unit.GetNameToLower().contains("garrison");
    return canBeBetter && !AskForUpgrades(unit).isGiven() && !AskUpgrade(unit, &unit).isGiven()
               ? Cheapness(unit)
               : 0;
}

// --- Where: the hex to which the selected unit should go

const TileGO* Anywhere(const UnitGO&) {
    return nullptr;
}

bool IsEnemysTown(const Tile& town, const Unit& unit) {
    return town.ownerPlayer && unit.OwnerPlayer->IsAtWarWith(town.ownerPlayer);
}

const TileGO* EmptyTown(const UnitGO& unitGO) {
    // Victory points are tried in the order of their list, so the first one in reach is taken,
    // which needn't be the nearest.
    for (const Tile* town : Towns::now().victoryPoints) {
        const bool isThere = unitGO.unit->Type != UnitTypes::Plane && IsInReach(unitGO, town->tileGO);
        if (isThere && IsEnemysTown(*town, *unitGO.unit)) return town->tileGO;
    }
    return nullptr;
}

const TileGO* NearestEnemy(const UnitGO& unitGO) {  // an enemy in range is marked already
    return Selection::now().listOfTargetedUnit.empty() ? FindEnemy(unitGO) : nullptr;
}

// The free land hex that is nearest to a town of the enemy's.
const TileGO* EnemysCoast(const UnitGO& unitGO) {
    const TileGO* nearest = nullptr;
    double least = 0;
    // Chooses among the unit's potential tiles, so the goal is one it can reach now. Every pair of
    // a hex and an enemy's town is measured: a hex 2 away from one town beats a hex 3 away from
    // another.
    for (const TileGO* hex : unitGO.listOfpotentialTiles) {
        const TileTypes ground = hex->tile->enumType;
        if (ground == TileTypes::SEA || ground == TileTypes::RIVER || hex->groundUnitGO) continue;
        for (const Tile* town : Towns::now().victoryPoints) {
            const double away = QLineF(hex->position(), town->tileGO->position()).length();
            // The owner is checked first, or a neutral town close by would set the least distance.
            if (!IsEnemysTown(*town, *unitGO.unit) || (nearest && away >= least)) continue;
            nearest = hex;
            least = away;
        }
    }
    return nearest;
}

// --- With what: the controls to use next; those of a unit only once it is selected

using Controls = std::initializer_list<Control*>;

QObjectList Nothing(const UnitGO*) {
    return {};
}

// The button that opens the panel; once the panel is open, the first of its controls that can be pressed.
QObjectList Within(Component& panel, Controls controls = {}) {
    if (!panel.shown()) return {PanelBar::instance->ButtonOf(panel)};
    // The order of the controls is their priority: a later one is pointed out only while those
    // before it can't be pressed.
    const auto usable = std::ranges::find_if(controls, &Control::CanBeUsed);
    return usable == controls.end() ? QObjectList() : QObjectList{*usable};
}

// The buttons are pointers to members of the panel, so a row of the table can name them without an
// instance. For the store, the button that buys comes before the one that adds.
template <class Panel, auto... buttons>
QObjectList Open(const UnitGO*) {
    return Within(*Panel::instance, {&(Panel::instance->*buttons)...});
}

template <auto... buttons>
QObjectList Order(const UnitGO* unitGO) {
    // These buttons act on the selected unit, so nothing is pointed out while another one is
    // selected.
    return unitGO && IsSelected(*unitGO) ? Open<CommandBar, buttons...>(unitGO) : QObjectList();
}

template <auto readout>
QObjectList PointAt(const UnitGO*) {
    return {&(Scenes::Root().Find<TopBar>()->*readout)};
}

QObjectList History(const UnitGO*) {
    return {&Scenes::Root().Find<SelectedUnitUI>()->history};
}

QObjectList EndOfTurn(const UnitGO*) {
    return {&CommandBar::instance->endTurn};
}

QObjectList SupplyRoute(const UnitGO* unitGO) {  // the button shows the route even when it can't be pressed
    return unitGO && IsSelected(*unitGO) ? QObjectList{&CommandBar::instance->resupplyBoth_Button}
                                         : QObjectList();
}

// Only after a flight, not on the airfield where the troops have just boarded.
QObjectList Parachutes(const UnitGO* unitGO) {
    // The type of the hex is all that tells a flight from boarding: over an airport there is no
    // hint, even if it is another one.
    const bool hasFlown = unitGO && unitGO->tileGO->tile->enumType != TileTypes::AIRPORT;
    return hasFlown ? Order<&CommandBar::showDropZone_Button>(unitGO) : QObjectList();
}

// The first neutral nation should become a friend, the last one an enemy: the row to choose, and once it is
// chosen the button of the decision.
QObjectList Decide(bool isFriend) {
    DiplomacyGO& panel = *DiplomacyGO::instance;
    if (!panel.shown()) return Within(panel);
    std::vector<DiplomacySlotGO*> neutrals;
    for (DiplomacySlotGO& slot : panel.slots_) {
        // An empty relation marks a neutral nation. If a single one is left, it is both the first
        // and the last, and both tasks point to its row.
        if (slot.relation().isEmpty()) neutrals.push_back(&slot);
    }
    if (neutrals.empty()) return {};
    DiplomacySlotGO& slot = isFriend ? *neutrals.front() : *neutrals.back();
    if (panel.chosen() != &slot) return {&slot.choose};
    return Within(panel, {isFriend ? &slot.inviteToAlliance_button : &slot.status_button});
}

QObjectList Invitation(const UnitGO*) {
    return Decide(true);
}

QObjectList DeclarationOfWar(const UnitGO*) {
    return Decide(false);
}

// The family of units whose next design is the nearest, then that design.
QObjectList Research(const UnitGO*) {
    ResearchMenu& menu = *ResearchMenu::instance;
    if (!menu.shown()) return Within(menu);
    const Player& player = *Turn::now().currPlayer;
    const Unit* nearest = nullptr;
    for (const auto& unit : UnitClasses::now().listOfAllUnits) {
        if (!IsInTimeline(player, *unit) || HasResearched(player, unit->Name)) continue;
        // Pairs compare the year first and then the month, so March 1941 comes before November
        // 1941, and that before January 1942.
        const auto date = [](const Unit& one) { return std::pair(one.ProductionYear, one.ProductionMonth); };
        if (!nearest || date(*unit) < date(*nearest)) nearest = unit.get();
    }
    for (UnitFamily& family : menu.families.rows) {
        // Once the right family is chosen, or no design is left to research, the loop ends without
        // a result and the button that decides is next.
        if (nearest && family.filter == nearest->FilterType && !family.isChosen) return {&family.button};
    }
    return Within(menu, {&menu.decide});
}

bool IsTroop(const Unit& unit) {  // planes for carriers have a lesson of their own
    return !unit.BuiltByEngineers && !unit.IsMine && !unit.CanBeRefueledOnCarrier;
}
bool IsBuilding(const Unit& unit) {
    return unit.BuiltByEngineers && !unit.IsMine;
}
bool IsCarrierPlane(const Unit& unit) {
    return unit.CanBeRefueledOnCarrier;
}
bool IsLandMine(const Unit& unit) {
    return unit.IsMine && unit.Type != UnitTypes::Boat;
}
bool IsNavalMine(const Unit& unit) {
    return unit.IsMine && unit.Type == UnitTypes::Boat;
}

// The unit to deploy waits in the reserve, is still being made, or has to be bought.
template <bool isMeant(const Unit&)>
QObjectList Deploy(const UnitGO*) {
    const Unit* next = nullptr;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        if (!unit->IsReserve || !isMeant(*unit)) continue;
        // The unit that is ready soonest wins; among equals, the first in the list.
        if (!next || unit->TurnToProduce < next->TurnToProduce) next = unit.get();
    }
    // With none in the reserve the way leads to the store. A unit still in production needs turns
    // to pass, so the button that ends the turn is next, and the reserve is opened only for a unit
    // that is ready.
    if (!next) return Within(*StoreGO::instance);
    if (next->TurnToProduce > 0) return EndOfTurn(nullptr);
    ReservePanelGO& panel = *ReservePanelGO::instance;
    if (!panel.shown()) return Within(panel);
    for (int place = 0; place < panel._deploySlotGOs.length(); ++place) {
        auto* slot = static_cast<UnitReserveSlotGO*>(panel._deploySlotGOs.Find(place));
        // Nothing is pointed out once the unit is chosen there: the next click belongs on the map.
        if (slot && slot->unitID() == next->ID && panel.selectedID() != slot->unitID()) {
            return {&slot->slot_button};
        }
    }
    return {};
}

// The list opens at the selected unit: its row's button, then the receiver.
QObjectList Transfer(const UnitGO* unitGO) {
    OrderOfBattleGO& army = *OrderOfBattleGO::instance;
    TransferPanel& offer = *TransferPanel::instance;
    if (!unitGO || !IsSelected(*unitGO)) return {};
    if (!army.shown()) return Within(army);
    // Open receivers come before the list's rows, as the list is still shown behind them and would
    // send the player back to the button he has just pressed.
    if (offer.shown() && offer.receivers.size() > 0) return {&offer.receivers[0].button};
    for (int place = 0; place < army._activeSlots.length(); ++place) {
        auto* row = static_cast<UnitRow*>(army._activeSlots.Find(place));
        if (row && row->unitID() == unitGO->unit->ID) return {&row->transfer_button};
    }
    return {};
}

// The selected unit's button, then the best of the other classes, then the button that buys.
QObjectList Upgrade(const UnitGO* unitGO) {
    UpgradePanel& panel = *UpgradePanel::instance;
    if (!panel.shown()) return Order<&CommandBar::upgrade_button>(unitGO);
    if (panel.buy_button.CanBeUsed()) return {&panel.buy_button};
    Button* best = nullptr;
    for (UpgradeSlot& offer : panel.offers) {
        const bool isOpen = unitGO && !AskUpgrade(*unitGO->unit, offer.unit.get()).isGiven();
        // Later offers replace earlier ones, so the last one open to the unit is taken.
        if (isOpen && !offer.isOwnClass) best = &offer.button;
    }
    // The list may hold a null pointer when no offer fits; FindControls removes it.
    return {best};
}

// One row of the table. The three aliases are function types, so a function with another signature
// doesn't compile.
struct Task {
    using Who = int(const UnitGO&);
    using Where = const TileGO*(const UnitGO&);
    using WithWhat = QObjectList(const UnitGO*);

    const char* text;
    Who& who;  // references, so that no row can leave them out
    Where& where;
    WithWhat& controls;
};

using enum TutorialActions;
using Bar = CommandBar;

// One row for each task that a page of the lessons can ask for.
const std::map<TutorialActions, Task> kTasks{
    {CAMERA_MOVE, {"moveCamera", Nobody, Anywhere, Nothing}},
    {CAMERA_ZOOM, {"cameraZoom", Nobody, Anywhere, Nothing}},
    {OPEN_OBJECTIVE_WINDOW, {"openObjectives", Nobody, Anywhere, Open<ObjectivesPanel>}},
    {OPEN_FORECAST_WINDOW, {"openForecast", Nobody, Anywhere, PointAt<&TopBar::weather_image>}},
    {OPEN_UNIT_HISTORY, {"openUnitHistory", WhoeverIsSelected, Anywhere, History}},
    {SELECT_UNIT, {"selectUnit", FreeInfantry, Anywhere, Nothing}},
    {MOVE_UNIT, {"moveUnit", WhoCanMove, EmptyTown, Nothing}},
    {EMBARK_IN_TRAIN,
     {"loadTrain", WhoCanBoard<Transport::Train>, Anywhere, Order<&Bar::embarkDisembark_Button>}},
    {EMBARK_IN_BOAT,
     {"loadShip", WhoCanBoard<Transport::Ship>, Anywhere, Order<&Bar::embarkDisembark_Button>}},
    {EMBARK_IN_PLANE,
     {"loadPlane", WhoCanBoard<Transport::Plane>, Anywhere, Order<&Bar::embarkDisembark_Button>}},
    {OPEN_MANPOWER_WINDOW, {"openManpowerWindow", Nobody, Anywhere, PointAt<&TopBar::manpower_Text>}},
    {OPEN_UPKEEP_WINDOW, {"openUpkeepWindow", Nobody, Anywhere, PointAt<&TopBar::playerMoneyAmount_Text>}},
    {PURCHASE_UNIT, {"purchaseUnit", Nobody, Anywhere, Open<StoreGO, &StoreGO::buy_button, &StoreGO::add>}},
    {UPGRADE_UNIT, {"upgradeUnit", WhoCanBeUpgraded, Anywhere, Upgrade}},
    {OPEN_RESERVE_MENU, {"openReserveMenu", Nobody, Anywhere, Open<ReservePanelGO>}},
    {DEPLOY_UNIT, {"deployUnit", Nobody, Anywhere, Deploy<IsTroop>}},
    {OPEN_ORDER_OF_BATTLE_MENU, {"openOOB", Nobody, Anywhere, Open<OrderOfBattleGO>}},
    {REDEPLOY_UNIT, {"redeployUnit", WhoCanBeSpared, Anywhere, Order<&Bar::redeploy_Button>}},
    {TRANSFER_UNIT, {"transferUnit", WhoCanBeSpared, Anywhere, Transfer}},
    {DISBAND_UNIT, {"disbandUnit", WhoCanBeSpared, Anywhere, Order<&Bar::disband>}},
    {OPEN_POLICIES_MENU, {"openPoliciesMenu", Nobody, Anywhere, Open<PoliciesMenu>}},
    {PICK_POLICY, {"pickPolicy", Nobody, Anywhere, Open<PoliciesMenu, &PoliciesMenu::decide>}},
    {OPEN_RESEARCH_MENU, {"openResearchMenu", Nobody, Anywhere, Open<ResearchMenu>}},
    {START_RESEARCH, {"startResearch", Nobody, Anywhere, Research}},
    {OPEN_DIPLOMACY_MENU, {"openDiplomacy", Nobody, Anywhere, Open<DiplomacyGO>}},
    {INVITE_TO_FACTION, {"inviteAlliance", Nobody, Anywhere, Invitation}},
    {DECLARE_WAR, {"declareWar", Nobody, Anywhere, DeclarationOfWar}},
    {END_TURN, {"endTurn", Nobody, Anywhere, EndOfTurn}},
    {ATTACK_ENEMY_UNIT, {"attackEnemyUnit", WhoCanAttack, NearestEnemy, Nothing}},
    {BOMBARD_ENEMY_UNIT, {"bombardEnemy", ArtilleryInRange, NearestEnemy, Nothing}},
    {DESTROY_ENEMY_UNIT, {"destroyEnemyUnit", WhoCanAttack, NearestEnemy, Nothing}},
    {CHECK_SUPPLIES_STATUS, {"checkSupplies", WhoeverIsSupplied, Anywhere, SupplyRoute}},
    {RESUPPLY_UNIT,
     {"resupplyUnit", WhoNeedsHelp, Anywhere,
      Order<&Bar::resupplyHP_Button, &Bar::resupplyAmmo_Button, &Bar::resupplyFuel_Button>}},
    {DROP_PARATROOPERS, {"dropParatroopers", Paratroopers, EnemysCoast, Parachutes}},
    {PERFORM_LANDING, {"performLanding", WhoIsAtSea, EnemysCoast, Nothing}},
    {BUILD_SOMETHING, {"buildSomething", Engineers, Anywhere, Deploy<IsBuilding>}},
    {SUBMARINE_DIVE, {"diveSub", Submarine, Anywhere, Order<&Bar::diveSurface_Button>}},
    {DEPLOY_CARRIER_PLANE, {"launchFromCarrier", Carrier, Anywhere, Deploy<IsCarrierPlane>}},
    {DEPLOY_LAND_MINES, {"deployLandMines", Engineers, Anywhere, Deploy<IsLandMine>}},
    {DEPLOY_NAVAL_MINES, {"deployNavalMines", Destroyer, Anywhere, Deploy<IsNavalMine>}},
    {OPEN_DAMAGE_BREAKDOWN, {"openDamageBreakdown", WhoCanAttack, NearestEnemy, Nothing}},
};

}  // namespace

// The pages call this for every action they list, so an action without a row throws as soon as the
// pages are made.
QString TextOf(TutorialActions task) {
    return QString("tutorial.task.") + kTasks.at(task).text;
}

UnitGO* FindUnitFor(TutorialActions task, Symbol kind) {
    // NONE has no row, and at() throws for it, so callers sort it out beforehand. The second
    // search at the end runs without a kind and therefore can't repeat itself.
    Task::Who& who = kTasks.at(task).who;
    UnitGO* best = nullptr;
    // Compared from left to right: selected, fitness, awake. A selected unit of fitness 1 beats
    // another of fitness 2, so the hint doesn't jump away from the player's own choice. Fitness 0
    // is dropped even for the selected unit, and on a tie the earlier unit stays.
    std::tuple<bool, int, bool> most;
    for (const auto& unit : Turn::now().currPlayer->ListOfUnits) {
        if (!unit->unitGO || (!kind.isNull() && unit->FilterType != kind)) continue;
        const int fitness = who(*unit->unitGO);
        // Rather a unit at the front than a garrison far behind it.
        const std::tuple rank(IsSelected(*unit->unitGO), fitness, unit->AsleepState == AsleepStates::NONE);
        if (fitness == 0 || (best && rank <= most)) continue;
        best = unit->unitGO;
        most = rank;
    }
    // The unit of that kind is lost, or has done its part.
    return best || kind.isNull() ? best : FindUnitFor(task);
}

const TileGO* FindGoal(TutorialActions task, const UnitGO& unitGO) {
    return kTasks.at(task).where(unitGO);
}

QObjectList FindControls(TutorialActions task, const UnitGO* unitGO) {
    const Task& row = kTasks.at(task);
    QObjectList found = row.controls(unitGO);
    found.removeAll(nullptr);
    // The task has to wait for the next turn: all units that could do it have acted. Where no unit has acted
    // at all, a new turn wouldn't help.
    const auto hasActed = [](const auto& unit) { return unit->HasMoved || unit->HasAttacked; };
    // If the task is to move and every unit has moved, there is no unit, the row names no controls
    // and HasMoved is set, so the button that ends the turn is pointed out. Rows with Nobody are
    // exempt, since they have no unit at any time.
    const bool isOver = &row.who != &Nobody && !unitGO && found.isEmpty() &&
                        std::ranges::any_of(Turn::now().currPlayer->ListOfUnits, hasActed);
    return isOver ? EndOfTurn(nullptr) : found;
}
