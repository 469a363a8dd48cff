#include "ui/tutorial/tutorial_steps.h"

#include "core/units/unit_words.h"

namespace {

using enum TutorialActions;

// As the texts name the tasks
const std::pair<TutorialActions, const char*> kTasks[] = {
    {CAMERA_MOVE, "moveCamera"},
    {CAMERA_ZOOM, "cameraZoom"},
    {OPEN_OBJECTIVE_WINDOW, "openObjectives"},
    {OPEN_FORECAST_WINDOW, "openForecast"},
    {OPEN_UNIT_HISTORY, "openUnitHistory"},
    {SELECT_UNIT, "selectUnit"},
    {MOVE_UNIT, "moveUnit"},
    {EMBARK_IN_TRAIN, "loadTrain"},
    {EMBARK_IN_BOAT, "loadShip"},
    {EMBARK_IN_PLANE, "loadPlane"},
    {OPEN_MANPOWER_WINDOW, "openManpowerWindow"},
    {OPEN_UPKEEP_WINDOW, "openUpkeepWindow"},
    {PURCHASE_UNIT, "purchaseUnit"},
    {UPGRADE_UNIT, "upgradeUnit"},
    {OPEN_RESERVE_MENU, "openReserveMenu"},
    {DEPLOY_UNIT, "deployUnit"},
    {OPEN_ORDER_OF_BATTLE_MENU, "openOOB"},
    {REDEPLOY_UNIT, "redeployUnit"},
    {TRANSFER_UNIT, "transferUnit"},
    {DISBAND_UNIT, "disbandUnit"},
    {OPEN_POLICIES_MENU, "openPoliciesMenu"},
    {PICK_POLICY, "pickPolicy"},
    {OPEN_RESEARCH_MENU, "openResearchMenu"},
    {START_RESEARCH, "startResearch"},
    {OPEN_DIPLOMACY_MENU, "openDiplomacy"},
    {INVITE_TO_FACTION, "inviteAlliance"},
    {DECLARE_WAR, "declareWar"},
    {END_TURN, "endTurn"},
    {ATTACK_ENEMY_UNIT, "attackEnemyUnit"},
    {BOMBARD_ENEMY_UNIT, "bombardEnemy"},
    {DESTROY_ENEMY_UNIT, "destroyEnemyUnit"},
    {CHECK_SUPPLIES_STATUS, "checkSupplies"},
    {RESUPPLY_UNIT, "resupplyUnit"},
    {DROP_PARATROOPERS, "dropParatroopers"},
    {PERFORM_LANDING, "performLanding"},
    {BUILD_SOMETHING, "buildSomething"},
    {SUBMARINE_DIVE, "diveSub"},
    {DEPLOY_CARRIER_PLANE, "launchFromCarrier"},
    {DEPLOY_LAND_MINES, "deployLandMines"},
    {DEPLOY_NAVAL_MINES, "deployNavalMines"},
    {OPEN_DAMAGE_BREAKDOWN, "openDamageBreakdown"},
};

QString TaskText(TutorialActions action) {
    const auto* task = std::find_if(std::begin(kTasks), std::end(kTasks),
                                    [&](const auto& row) { return row.first == action; });
    return QString("tutorial.task.") + task->second;
}

// A topic of the texts, and what is to be done there.
TutorialPage Page(const char* topic, std::initializer_list<TutorialActions> actions = {}) {
    TutorialPage page{QString("tutorial.title.") + topic, QString("tutorial.content.") + topic, {}};
    for (const TutorialActions action : actions) page.tasks.push_back({TaskText(action), action});
    return page;
}

TutorialPage By(Symbol kind, TutorialPage page) {
    page.kind = kind;
    return page;
}

TutorialPage ThenTakeTown(TutorialPage page) {
    page.endsWithTown = true;
    return page;
}

// Those with something to do are lessons, in this order. The others explain more, beside what they belong to.
std::vector<TutorialPage> MakePages() {
    return {
        // The first turn: to look, to march, to shoot
        Page("controls", {CAMERA_MOVE}),
        Page("theMap", {CAMERA_ZOOM}),
        Page("victoryConditions", {OPEN_OBJECTIVE_WINDOW}),
        Page("unitsStats", {SELECT_UNIT, OPEN_UNIT_HISTORY}),
        Page("movement", {MOVE_UNIT}),
        Page("combat", {OPEN_DAMAGE_BREAKDOWN, ATTACK_ENEMY_UNIT}),
        ThenTakeTown(Page("bombardments", {BOMBARD_ENEMY_UNIT, DESTROY_ENEMY_UNIT})),
        Page("actionPoints", {MOVE_UNIT}),
        Page("purchasing", {PURCHASE_UNIT}),
        Page("productionTime"),
        Page("research", {OPEN_RESEARCH_MENU, START_RESEARCH}),  // of which one is asked at the turn's end
        Page("turnEnd", {END_TURN}),
        // An army that mends and grows
        Page("healthPoints", {RESUPPLY_UNIT}),
        Page("supplies", {CHECK_SUPPLIES_STATUS}),
        Page("ammo"),
        Page("movementRange"),
        Page("movementPoints"),
        Page("armour"),
        Page("attackRange"),
        Page("softDamage"),
        Page("hardDamage"),
        Page("airDamage"),
        Page("reserve", {OPEN_RESERVE_MENU, DEPLOY_UNIT}),
        // The second fight, while the sun shines
        Page("entrenchment", {BOMBARD_ENEMY_UNIT}),
        By(UnitFilters::CAS, Page("tacBombers", {ATTACK_ENEMY_UNIT})),
        Page("supportiveFire", {ATTACK_ENEMY_UNIT}),
        Page("terrain"),
        Page("weather", {OPEN_FORECAST_WINDOW}),
        Page("fogOfWar"),
        Page("morale"),
        Page("veterancy"),
        Page("commanders"),
        // Who does what: on land, in the air, at sea
        Page("unitsTypes"),
        Page("infantry"),
        Page("artillery"),
        By(UnitFilters::Tank, Page("tanks", {MOVE_UNIT})),
        Page("antitank"),
        Page("antiair"),
        Page("engineers", {BUILD_SOMETHING}),
        Page("buildings"),
        Page("transportation", {EMBARK_IN_TRAIN}),
        Page("fighters"),
        Page("stratBombers"),
        Page("paratroopers", {EMBARK_IN_PLANE, DROP_PARATROOPERS}),
        Page("ships"),
        Page("submarines", {SUBMARINE_DIVE}),
        Page("carriers", {DEPLOY_CARRIER_PLANE}),
        Page("mines", {DEPLOY_LAND_MINES, DEPLOY_NAVAL_MINES}),
        Page("landings", {EMBARK_IN_BOAT, PERFORM_LANDING}),
        // The nation
        Page("diplomacy", {OPEN_DIPLOMACY_MENU, INVITE_TO_FACTION, DECLARE_WAR}),
        Page("upkeep", {OPEN_UPKEEP_WINDOW}),
        Page("manpower", {OPEN_MANPOWER_WINDOW}),
        Page("policies", {OPEN_POLICIES_MENU, PICK_POLICY}),
        Page("partisans"),
        // An army that lasts
        Page("OOB", {OPEN_ORDER_OF_BATTLE_MENU}),
        Page("redeploying", {REDEPLOY_UNIT}),
        Page("transfers", {TRANSFER_UNIT}),
        Page("unitsModifications", {UPGRADE_UNIT}),
        Page("disbanding", {DISBAND_UNIT}),
        Page("gameSettings"),
        Page("AIbehaviour"),
        Page("multiplayer"),
        Page("editors"),
    };
}

// Each page is a step of its own, so that a saved game goes on where it was left.
std::vector<TutorialStepData> MakeSteps() {
    std::vector<TutorialStepData> steps{{{Page("introduction")}}};
    for (const TutorialPage& page : ManualPages()) {
        if (!page.tasks.empty()) steps.push_back({{page}});
    }
    steps.push_back({{ThenTakeTown(Page("endOfTutorial"))}});
    return steps;
}

}  // namespace

const std::vector<TutorialPage>& ManualPages() {
    static const std::vector<TutorialPage> pages = MakePages();
    return pages;
}

const std::vector<TutorialStepData>& TutorialSteps() {
    static const std::vector<TutorialStepData> steps = MakeSteps();
    return steps;
}
