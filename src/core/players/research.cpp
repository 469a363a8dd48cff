// What a nation knows and what it is working on. The turn cycle moves the work on.
#include "base/numbers.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/players/research_choice.h"
#include "core/settings/player_settings.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "host/curve.h"
#include "ports/tutorial.h"

#include <unordered_set>

namespace {

// Both callers do this last, when the points and the list of work have already changed together.
void TellOfResearch(Player& player) {
    Peers::Tell(Calls::ChangeResearch{player.Name, Calls::Lend(player)});
}

// Production counts from the first day of its month: a unit of June 1941 is not yet in production
// on 31 May and is on 1 June.
bool IsInProductionBy(const Unit& unit, Date today) {
    Date start(unit.ProductionYear, unit.ProductionMonth, 1);
    // A start equal to the default date is read as 1 January of the current year, so such a unit
    // counts as in production already.
    if (start == Date()) start = Date(today.year(), 1, 1);
    return start <= today;
}

}  // namespace

// Takes the point without asking whether there is one or whether the unit may be researched. The
// free StartResearch asks AskResearch first.
void Player::StartResearch(const Unit* unit) {
    if (!unit) return;
    AddTo(NumberOfAvailableResearchPoints, -1);
    if (!CurrentUnitsResearch) CurrentUnitsResearch.emplace();
    CurrentUnitsResearch->insert(unit->Name, 0);
    TellOfResearch(*this);
    if (!IsComputer) Tutorial::PerformAction(TutorialActions::START_RESEARCH);
}

// Gives a point back whether or not the unit was being researched, so the caller must know that it
// was, as the free CancelResearch does.
void Player::CancelResearch(const Unit* unit) {
    if (!unit) return;
    AddTo(NumberOfAvailableResearchPoints, 1);
    if (CurrentUnitsResearch) CurrentUnitsResearch->remove(unit->Name);
    TellOfResearch(*this);
}

void LearnWhatIsInProduction(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits,
                             bool isOnlyCommanders) {
    const Map* map = GameData::Instance().map.get();
    const Date today = map ? map->Date : Date();
    std::vector<Symbol>& learnt = player.ListOfUnitsResearched;
    std::unordered_set<Symbol> known(learnt.begin(), learnt.end());
    for (const std::shared_ptr<Unit>& unit : gameUnits) {
        if (unit->Country != player.Country) continue;
        // A missing month counts as January. It is written to the shared unit class, so later date
        // reckonings see it too.
        if (unit->ProductionMonth == 0) unit->ProductionMonth = 1;
        if (isOnlyCommanders && !unit->IsCommander) continue;
        // The date is tested first because insert marks the name as known. The other way round, a
        // class still to come would hide a later one of the same name that is already in
        // production.
        if (!IsInProductionBy(*unit, today) || !known.insert(unit->Name).second) continue;
        learnt.push_back(unit->Name);
        // IsResearching is true only if the list of work exists, which the next line relies on.
        if (!player.IsResearching(unit->Name)) continue;
        player.CurrentUnitsResearch->remove(unit->Name);  // whoever works on it is free for something else
        AddTo(player.NumberOfAvailableResearchPoints, 1);
    }
}

// One point for each 35 classes of the nation, and at least one: 34 give 1, 70 give 2. This
// replaces points that were freed by the learning above. A nation without classes keeps its
// number, or gets 1 if that is 0.
void Player::SetDefaultResearchPointsAmount(const std::vector<std::shared_ptr<Unit>>& gameUnits) {
    LearnWhatIsInProduction(*this, gameUnits);
    const auto ownUnits = std::count_if(gameUnits.begin(), gameUnits.end(),
                                        [this](const auto& unit) { return unit->Country == Country; });
    if (ownUnits != 0) NumberOfAvailableResearchPoints = Saturate<int16_t>(ownUnits / 35);
    if (NumberOfAvailableResearchPoints == 0) NumberOfAvailableResearchPoints = 1;
}

bool Player::IsResearching(Symbol unitName) const {
    return CurrentUnitsResearch && CurrentUnitsResearch->contains(unitName);
}

namespace {

// Over six years ahead. Hard work wins some months; what lies more than a year ahead is hardly understood
// yet.
const Curve& ResearchRateCurve() {
    // The first number of a pair is a share of 72 months, the second the share of the usual pace:
    // 0.25 stands for 18 months ahead.
    static const Curve curve{{{0, 1}, {0.08f, 0.5f}, {0.17f, 0.05f}, {0.25f, 0.005f}}};
    return curve;
}

struct Drag {
    Policies::Type policy;
    float share;
};
// The search stops at the first policy held, so drags don't add up, and the order of rows decides
// which one counts.
constexpr Drag kDrags[] = {{Policies::Type::Early_mobilization, 0.05f},
                           {Policies::Type::Partial_mobilization, 0.1f},
                           {Policies::Type::War_economy, 0.15f},
                           {Policies::Type::Total_mobilization, 0.25f}};

}  // namespace

float GetResearchRate(const Player* player, const Unit* unit) {
    return GetResearchRate(player, unit, GameData::Instance().map->Date);
}

// Gives the share of the whole work that one turn does. With turns of seven days, a unit due this
// month gets 0.2, which is five turns.
float GetResearchRate(const Player* player, const Unit* unit, Date date) {
    if (!player || !unit) return 0;
    const Map& map = *GameData::Instance().map;
    const int days = map.NumberOfDaysThatGoesByPerTurn;
    const float base = days >= 1 ? float(days) / 7 : 0.1f;
    // Whole months until production: from November 1941 to March 1942 it is 12 + 3 - 11 = 4.
    const int ahead = (unit->ProductionYear - date.year()) * 12 + unit->ProductionMonth - date.month();
    // Late starters catch up: each month past the production date adds 0.01, so ten months give
    // 0.3.
    const float factor = ahead >= 1  ? 0.2f * ResearchRateCurve().At(std::min(float(ahead) / 72, 1.0f))
                         : ahead < 0 ? 0.2f + float(-ahead) / 100
                                     : 0.2f;
    // The floor keeps the rate above zero, without which GetResearchTurns might not end. The
    // limits apply before the changes below, so Better scientists can lift the result to 1.3.
    float rate = std::clamp(base * factor, 0.001f, 1.0f);
    if (unit->FilterType == UnitFilters::Boat) rate /= 1.5f;
    if (unit->IsPrototype) rate /= 1.5f;
    const auto drag = std::find_if(std::begin(kDrags), std::end(kDrags),
                                   [&](const Drag& one) { return player->HasPolicy(one.policy); });
    // Total mobilization turns 0.2 into 0.15, and Better scientists then raises what is left, to
    // 0.195.
    if (drag != std::end(kDrags)) rate -= rate * drag->share;
    if (player->HasPolicy(Policies::Type::Better_scientists)) rate += rate * 0.3f;
    return rate;
}
