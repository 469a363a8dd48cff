#include "ui/tutorial/tutorial_steps.h"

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

TutorialPage ThenTakeTown(TutorialPage page) {
    page.endsWithTown = true;
    return page;
}

// What is done comes early, what is only read stands beside it.
std::vector<std::vector<TutorialPage>> Chapters() {
    return {
        // The first turn: to look, to march, to shoot
        {Page("introduction"), Page("controls", {CAMERA_MOVE, CAMERA_ZOOM}), Page("theMap"),
         Page("victoryConditions", {OPEN_OBJECTIVE_WINDOW})},
        {Page("unitsStats", {SELECT_UNIT, OPEN_UNIT_HISTORY}), Page("movement", {MOVE_UNIT}),
         Page("combat", {OPEN_DAMAGE_BREAKDOWN, ATTACK_ENEMY_UNIT}), Page("actionPoints"),
         ThenTakeTown(Page("bombardments", {BOMBARD_ENEMY_UNIT, DESTROY_ENEMY_UNIT}))},
        // The nation, before others court its friends
        {Page("diplomacy", {OPEN_DIPLOMACY_MENU, INVITE_TO_FACTION, DECLARE_WAR}),
         Page("research", {OPEN_RESEARCH_MENU, START_RESEARCH}), Page("purchasing", {PURCHASE_UNIT}),
         Page("turnEnd", {END_TURN})},
        // What a war costs
        {Page("reserve", {OPEN_RESERVE_MENU, DEPLOY_UNIT}), Page("productionTime"),
         Page("upkeep", {OPEN_UPKEEP_WINDOW}), Page("manpower", {OPEN_MANPOWER_WINDOW}),
         Page("supplies", {CHECK_SUPPLIES_STATUS, RESUPPLY_UNIT}),
         Page("policies", {OPEN_POLICIES_MENU, PICK_POLICY})},
        // How to win a fight
        {Page("entrenchment"), Page("supportiveFire"), Page("terrain"),
         Page("weather", {OPEN_FORECAST_WINDOW}), Page("fogOfWar"), Page("morale"), Page("veterancy")},
        // Who does what: on land, in the air, at sea
        {Page("unitsTypes"), Page("infantry"), Page("engineers", {BUILD_SOMETHING}), Page("buildings"),
         Page("artillery"), Page("tanks"), Page("antitank"), Page("transportation", {EMBARK_IN_TRAIN})},
        {Page("fighters"), Page("antiair"), Page("tacBombers"), Page("stratBombers"),
         Page("paratroopers", {EMBARK_IN_PLANE, DROP_PARATROOPERS})},
        {Page("ships"), Page("landings", {EMBARK_IN_BOAT, PERFORM_LANDING}),
         Page("submarines", {SUBMARINE_DIVE}), Page("carriers", {DEPLOY_CARRIER_PLANE}),
         Page("mines", {DEPLOY_LAND_MINES, DEPLOY_NAVAL_MINES})},
        // An army that lasts
        {Page("OOB", {OPEN_ORDER_OF_BATTLE_MENU}), Page("redeploying", {REDEPLOY_UNIT}),
         Page("transfers", {TRANSFER_UNIT}), Page("unitsModifications", {UPGRADE_UNIT}),
         Page("disbanding", {DISBAND_UNIT}), Page("commanders"), Page("partisans")},
        // The figures on a unit's card
        {Page("healthPoints"), Page("movementPoints"), Page("movementRange"), Page("ammo"), Page("armour"),
         Page("attackRange"), Page("softDamage"), Page("hardDamage"), Page("airDamage")},
        {Page("gameSettings"), Page("AIbehaviour"), Page("multiplayer"), Page("editors"),
         ThenTakeTown(Page("endOfTutorial"))},
    };
}

// Each page is a step of its own, so that a saved game goes on where it was left.
std::vector<TutorialStepData> MakeSteps() {
    std::vector<TutorialStepData> steps;
    for (const auto& chapter : Chapters()) {
        for (const TutorialPage& page : chapter) steps.push_back({{page}});
    }
    return steps;
}

}  // namespace

const std::vector<TutorialStepData>& TutorialSteps() {
    static const std::vector<TutorialStepData> steps = MakeSteps();
    return steps;
}
