#include "ui/tutorial/tutorial_steps.h"

#include "core/units/unit_words.h"
#include "ui/tutorial/tutorial_tasks.h"

namespace {

using enum TutorialActions;

// A page: a topic of the texts, and the actions that the player should try there.
TutorialPage Page(const char* topic, std::initializer_list<TutorialActions> actions = {}) {
    TutorialPage page{QString("tutorial.title.") + topic, QString("tutorial.content.") + topic, {}};
    for (const TutorialActions action : actions) page.tasks.push_back({TextOf(action), action});
    return page;
}

TutorialPage By(Symbol kind, TutorialPage page) {
    page.kind = kind;
    return page;
}

TutorialPage ThenTake(const QStringList& towns, TutorialPage page) {
    page.towns = towns;
    return page;
}

// Pages with actions are lessons, in this order. The others only explain, beside the lesson to which they
// belong.
std::vector<TutorialPage> MakePages() {
    return {
        // The first turn: to look, to march, to shoot
        Page("controls", {CAMERA_MOVE}),
        Page("theMap", {CAMERA_ZOOM}),
        Page("victoryConditions", {OPEN_OBJECTIVE_WINDOW}),
        Page("unitsStats", {SELECT_UNIT, OPEN_UNIT_HISTORY}),
        Page("movement", {MOVE_UNIT}),
        Page("combat", {OPEN_DAMAGE_BREAKDOWN, ATTACK_ENEMY_UNIT}),
        ThenTake({"Eschbrück"}, Page("bombardments", {BOMBARD_ENEMY_UNIT, DESTROY_ENEMY_UNIT})),
        Page("actionPoints", {MOVE_UNIT}),
        Page("purchasing", {PURCHASE_UNIT}),
        Page("productionTime"),
        // The game asks for research as the turn ends.
        Page("research", {OPEN_RESEARCH_MENU, START_RESEARCH}),
        Page("turnEnd", {END_TURN}),
        // The second turn, which brings the money for diplomacy
        Page("diplomacy", {OPEN_DIPLOMACY_MENU, INVITE_TO_FACTION, DECLARE_WAR}),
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
        // The kinds of units: on land, in the air, at sea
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
        Page("mines", {DEPLOY_NAVAL_MINES, DEPLOY_LAND_MINES}),
        Page("landings", {EMBARK_IN_BOAT, PERFORM_LANDING}),
        // The nation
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

// Each page is a step of its own, so that a saved game goes on at the page where it was left.
std::vector<TutorialStepData> MakeSteps() {
    std::vector<TutorialStepData> steps{{{Page("introduction")}}};
    for (const TutorialPage& page : ManualPages()) {
        if (!page.tasks.empty()) steps.push_back({{page}});
    }
    steps.push_back({{ThenTake({"Altenmoor", "Krondorf"}, Page("endOfTutorial"))}});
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
