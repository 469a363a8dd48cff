/*
 * Decides what a nation can research, takes and returns research points, and works out how fast
 * the work goes. AskResearch holds the rules, which StartResearch applies before TakeUpResearch
 * takes a point; the point comes back when the research is cancelled or the class becomes known by
 * its date. Progress lies in CurrentUnitsResearch and is complete at 1. GetResearchTurns adds up
 * GetResearchRate date by date to foretell the end.
 */
#include "battle/nation/technology.h"

#include "base/numbers.h"
#include "calls/agreement.h"
#include "calls/tell.h"
#include "core/persistence/game_data.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/units/unit.h"
#include "core/units/unit_catalogue.h"
#include "core/units/unit_words.h"
#include "core/world/map.h"
#include "host/curve.h"
#include "ports/tutorial.h"

#include <unordered_set>

ResearchAge ResearchAge::Of(int year) {
    // The spans don't overlap, so their order is free. A year in none of them, such as 1942 or
    // 1900, gets 1936 to 1946.
    constexpr ResearchAge ages[] = {
        {1790, 1820, 1}, {1861, 1865, 1}, {1913, 1919, 1}, {1947, 1991, 3}, {2000, 2030, 3}};
    const auto found = std::find_if(std::begin(ages), std::end(ages),
                                    [=](const ResearchAge& age) { return age.Covers(year); });
    return found == std::end(ages) ? ResearchAge{1936, 1946, 1} : *found;
}

bool IsInTimeline(const Player& player, const Unit& unitClass) {
    const ResearchAge age = ResearchAge::Of(GameData::Instance().map->Date.year());
    // From 1936 to 1946 there are columns 0 to 9: 1945 falls in 9, while 1946 would need 10 and is
    // out. With a step of 3 from 1947, the years 1948 to 1950 share column 1.
    return unitClass.Country == player.Country && !unitClass.IsCommander &&
           !(unitClass.IsPrototype && Rules::now().prototypesDisabled) &&
           age.ColumnOf(unitClass.ProductionYear) < age.columns();
}

bool HasResearched(const Player& player, Symbol unitName) {
    const auto& known = player.ListOfUnitsResearched;
    return std::find(known.begin(), known.end(), unitName) != known.end();
}

std::vector<const Unit*> FindMissingPrerequisites(const Player& player, const Unit& unitClass) {
    std::vector<const Unit*> missing;
    for (const auto& other : UnitClasses::now().listOfAllUnits) {
        // Classes of the same year don't wait for each other, and commanders and prototypes never
        // hold up others.
        const bool isOnTheWay =
            !other->IsCommander && !other->IsPrototype && other->Country == player.Country &&
            other->FilterType == unitClass.FilterType && other->ProductionYear < unitClass.ProductionYear;
        if (isOnTheWay && !HasResearched(player, other->Name)) missing.push_back(other.get());
    }
    return missing;
}

// The first rule broken gives the reason; the walk through the whole catalogue comes last. The
// timeline isn't asked here.
Refusal AskResearch(const Player& player, const Unit& unitClass) {
    if (HasResearched(player, unitClass.Name)) return {"refusal.researched"};
    if (player.IsResearching(unitClass.Name)) return {"refusal.being researched"};
    if (player.NumberOfAvailableResearchPoints < 1) return {"refusal.no research point"};
    if (!FindMissingPrerequisites(player, unitClass).empty()) return {"error-need research all previous"};
    return {};
}

bool CanStartResearch(const Player& player) {
    const auto& units = UnitClasses::now().listOfAllUnits;
    return Rules::now().research && std::any_of(units.begin(), units.end(), [&](auto& unit) {
               return IsInTimeline(player, *unit) && !AskResearch(player, *unit).isGiven();
           });
}

static void TellOfResearch(Player& player) {
    Peers::Tell(Calls::ChangeResearch{player.Name, WithoutArmy(player)});
}

// Expects a free point and a class not yet under way, since it takes a point without looking.
void TakeUpResearch(Player& player, const Unit& unitClass) {
    AddTo(player.NumberOfAvailableResearchPoints, -1);
    if (!player.CurrentUnitsResearch) player.CurrentUnitsResearch.emplace();
    player.CurrentUnitsResearch->insert(unitClass.Name, 0);
    TellOfResearch(player);
    if (!player.IsComputer) Tutorial::PerformAction(TutorialActions::START_RESEARCH);
}

bool StartResearch(Player& player, const Unit& unitClass) {
    if (AskResearch(player, unitClass).isGiven()) return false;
    TakeUpResearch(player, unitClass);
    return true;
}

void CancelResearch(Player& player, const Unit& unitClass) {
    // Without this, cancelling twice would give back two points for one.
    if (!player.IsResearching(unitClass.Name)) return;
    AddTo(player.NumberOfAvailableResearchPoints, 1);
    player.CurrentUnitsResearch->remove(unitClass.Name);
    TellOfResearch(player);
}

static bool IsInProductionBy(const Unit& unit, Date today) {
    Date start(unit.ProductionYear, unit.ProductionMonth, 1);
    // A start equal to the default Date counts as January 1 of this year, so the class is known at
    // once.
    if (start == Date()) start = Date(today.year(), 1, 1);
    return start <= today;
}

void LearnWhatIsInProduction(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits,
                             bool isOnlyCommanders) {
    const Map* map = GameData::Instance().map.get();
    const Date today = map ? map->Date : Date();
    std::vector<Symbol>& learnt = player.ListOfUnitsResearched;
    // Spares a search through the list for each class, and keeps a name that occurs twice in
    // gameUnits from being learnt twice.
    std::unordered_set<Symbol> known(learnt.begin(), learnt.end());
    for (const std::shared_ptr<Unit>& unit : gameUnits) {
        if (unit->Country != player.Country) continue;
        if (unit->ProductionMonth == 0) unit->ProductionMonth = 1;
        if (isOnlyCommanders && !unit->IsCommander) continue;
        if (!IsInProductionBy(*unit, today) || !known.insert(unit->Name).second) continue;
        learnt.push_back(unit->Name);
        if (!player.IsResearching(unit->Name)) continue;
        player.CurrentUnitsResearch->remove(unit->Name);  // its research point is free for something else
        AddTo(player.NumberOfAvailableResearchPoints, 1);
    }
}

void TakeOverResearch(Player& player) {
    // Learning comes first: it already removes and frees what the new country produces, so the
    // second pass counts only the rest. Of three under way, one in production and one without a
    // class here give two points back.
    LearnWhatIsInProduction(player, UnitClasses::now().listOfAllUnits);
    if (!player.CurrentUnitsResearch) return;
    const size_t dropped = player.CurrentUnitsResearch->removeIf(
        [&](const auto& entry) { return !Utils::FindUnitClass(entry.first, player.Country); });
    AddTo(player.NumberOfAvailableResearchPoints, int(dropped));
}

void SetDefaultResearchPoints(Player& player, const std::vector<std::shared_ptr<Unit>>& gameUnits) {
    LearnWhatIsInProduction(player, gameUnits);
    const auto ownUnits = std::ranges::count(gameUnits, player.Country, &Unit::Country);
    // Whole 35s count: 100 classes give 2 points, 30 give 0, which becomes 1 below. Points freed
    // by the call above are overwritten.
    if (ownUnits != 0) player.NumberOfAvailableResearchPoints = Saturate<int16_t>(ownUnits / 35);
    if (player.NumberOfAvailableResearchPoints == 0) player.NumberOfAvailableResearchPoints = 1;
}

namespace {

// How fast research goes by how far the unit is ahead of its time: 1 stands for six years. Hard work wins
// some months; what lies more than a year ahead is hardly understood yet.
const Curve& ResearchRateCurve() {
    // The first number is the share of 72 months: 0.08 is about 6 months ahead, 0.17 about 12, and
    // 0.25 is 18.
    static const Curve curve{{{0, 1}, {0.08f, 0.5f}, {0.17f, 0.05f}, {0.25f, 0.005f}}};
    return curve;
}

struct Drag {
    Policies::Type policy;
    float share;
};
// The search stops at the first of these that the nation holds, so the shares don't add up.
constexpr Drag kDrags[] = {{Policies::Type::Early_mobilization, 0.05f},
                           {Policies::Type::Partial_mobilization, 0.1f},
                           {Policies::Type::War_economy, 0.15f},
                           {Policies::Type::Total_mobilization, 0.25f}};

}  // namespace

float GetResearchRate(const Player& player, const Unit& unitClass) {
    return GetResearchRate(player, unitClass, GameData::Instance().map->Date);
}

// Weeks per turn times a factor for age: with 7 days a turn and a class 10 months old, 1 * (0.2 +
// 0.1) = 0.3. War_economy takes that to 0.255, Better_scientists then to 0.3315.
float GetResearchRate(const Player& player, const Unit& unitClass, Date date) {
    const Map& map = *GameData::Instance().map;
    const int days = map.NumberOfDaysThatGoesByPerTurn;
    const float base = days >= 1 ? float(days) / 7 : 0.1f;
    const int ahead =
        (unitClass.ProductionYear - date.year()) * 12 + unitClass.ProductionMonth - date.month();
    const float factor = ahead >= 1  ? 0.2f * ResearchRateCurve().At(std::min(float(ahead) / 72, 1.0f))
                         : ahead < 0 ? 0.2f + float(-ahead) / 100
                                     : 0.2f;
    // The divisions and policies come after the clamp, so the result may leave these limits. The
    // floor keeps it above 0, which the loop in GetResearchTurns needs to end.
    float rate = std::clamp(base * factor, 0.001f, 1.0f);
    if (unitClass.FilterType == UnitFilters::Boat) rate /= 1.5f;
    if (unitClass.IsPrototype) rate /= 1.5f;
    const auto drag = std::find_if(std::begin(kDrags), std::end(kDrags),
                                   [&](const Drag& one) { return player.HasPolicy(one.policy); });
    if (drag != std::end(kDrags)) rate -= rate * drag->share;
    if (player.HasPolicy(Policies::Type::Better_scientists)) rate += rate * 0.3f;
    return rate;
}

int GetResearchTurns(const Player& player, const Unit& unitClass) {
    const Map& map = *GameData::Instance().map;
    float done = player.CurrentUnitsResearch ? player.CurrentUnitsResearch->value(unitClass.Name) : 0;
    int turns = 0;
    // At least one turn is counted, even for work already done. From 0.25 at a steady 0.3 the sums
    // are 0.55, 0.85 and 1.15: three turns.
    for (Date date = map.Date; done < 1 || turns == 0;
         date = date.addDays(map.NumberOfDaysThatGoesByPerTurn)) {
        done += GetResearchRate(player, unitClass, date);
        ++turns;
    }
    return turns;
}
