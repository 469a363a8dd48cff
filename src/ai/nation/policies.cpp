/*
 * Spends a computer nation's saved command points on at most one policy per call. PickPolicies
 * first lets chance decide whether to wait, then has Statesman gather the policy types that suit
 * the nation's terrain, arms, men and fortunes of war, and draws one at random from those that are
 * both wanted and on offer. The wishes rest on counts, offers and manpower noted in the situation;
 * nothing here refreshes them, so they must be filled in before PickPolicies runs.
 */
#include "ai/phases.h"
#include "ai/situation.h"
#include "base/random.h"
#include "battle/nation/headquarters.h"
#include "core/persistence/game_data.h"
#include "core/players/country_names.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/world/map.h"

namespace {

using enum Policies::Type;

// The fewer points the nation has saved, the more often it waits for more.
bool Hesitates(const Player& player) {
    // The rows add up, since a low score goes through several rolls. With 60 points only the last
    // two rows apply, and the nation goes on in 0.49 * 0.74, or about 36 of 100 cases; with 35 or
    // fewer all four apply and it goes on in 1 or 2 of 100. Above 100 points it never waits.
    constexpr std::pair<int, int> kDoubts[] = {{35, 86}, {50, 71}, {75, 51}, {100, 26}};
    for (const auto& [points, chance] : kDoubts) {
        if (player.HighCommandPoints <= points && Random::rules().range(0, 100) < chance) return true;
    }
    return false;
}

// Gathers the types in the order of the wishes and may hold one twice, as when China without
// historical focus asks for Scorched_earth by two rules. PickPolicies only tests whether a type is
// present, so a duplicate doesn't raise its odds.
class Candidates {
  public:
    void Add(bool isWanted, std::initializer_list<Policies::Type> types) {
        if (isWanted) types_.insert(types_.end(), types.begin(), types.end());
    }
    const std::vector<Policies::Type>& types() const { return types_; }

  private:
    std::vector<Policies::Type> types_;
};

// The fewer men are left, the harder the measure.
struct Levy {
    int32_t men;
    Policies::Type type;
};
void AddLevy(Candidates& wanted, int32_t available, std::initializer_list<Levy> levies) {
    // Only the first row that fits counts, so the rows must run from the smallest limit to the
    // largest. With 40,000 men the mobilization rows skip 30,000 and stop at 50,000, which gives
    // Partial_mobilization alone; with more men than the last limit nothing is added.
    for (const Levy& levy : levies) {
        if (available <= levy.men) return wanted.Add(true, {levy.type});
    }
}

class Statesman {
  public:
    explicit Statesman(const Situation& situation)
        : s_(situation),
          player_(*situation.player),
          map_(*GameData::Instance().map),
          rules_(Rules::now()),
          isHistorical_(rules_.historicalFocus),
          men_(situation.currentAvailableManpower) {}

    // Returns a copy, so the list outlives the temporary Statesman that PickPolicies makes. Call
    // it once per object, as a second call would append the same wishes again.
    std::vector<Policies::Type> FindCandidates() {
        ConsiderHomeland();
        ConsiderGround();
        ConsiderNation();
        ConsiderArms();
        ConsiderWar();
        ConsiderExperience();
        return wanted_.types();
    }

  private:
    bool IsSnowyWinter() const { return map_.IsWinter && map_.AllowSnowInWinter && map_.Date.month() >= 11; }
    bool Is(Symbol country) const { return player_.Country == country; }

    void ConsiderHomeland() {
        const int days = map_.NumberOfDaysThatGoesByPerTurn;
        wanted_.Add(rules_.research, {Military_scientists_1, Military_scientists_2});
        wanted_.Add(rules_.research && !isHistorical_, {Better_scientists});
        wanted_.Add(s_.hasHeavyProductionMeans, {Industrial_overtime});
        // The days gone by are the days per turn times the turns: at 7 days a turn, 27 turns make
        // 189 and pass the limit, while 26 make 182 and don't.
        wanted_.Add(rules_.manpower && men_ <= 15'000 && days > 0 && days * map_.turnCount > 185,
                    {Aggressive_propaganda});
        wanted_.Add(s_.own.commanders > 0 && rules_.upkeep, {Commanders_development_program});
        wanted_.Add(rules_.partisans, {Resistance_suppresion});
        if (rules_.manpower) {
            AddLevy(wanted_, men_,
                    {{30'000, Total_mobilization},
                     {50'000, Partial_mobilization},
                     {100'000, Early_mobilization}});
        } else {
            wanted_.Add(rules_.research, {Total_mobilization});
        }
    }

    void ConsiderGround() {
        const bool isBalkan = Is("Greece") || Is(Countries::Yugoslavia) || Is("Turkey");
        wanted_.Add(true, {Urban_tactics});
        wanted_.Add(s_.hillAndMountainsPercentage >= 5 || isBalkan, {Highlands_experts});
        wanted_.Add(s_.forestPercentage >= 5, {Forest_tactics});
        wanted_.Add(s_.canPerformLandings && s_.own.landingCrafts > 0, {Landing_expert});
        wanted_.Add(IsSnowyWinter(), {Winter_soldiers});
        wanted_.Add(s_.desertTilesPercentage >= 10 && (Is(Countries::GreatBritain) || Is(Countries::Italy)),
                    {Desert_rats});
    }

    void ConsiderNation() {
        const bool isLosing = !s_.areWeWinning;
        wanted_.Add(Is(Countries::Germany) && s_.own.submarines >= 3, {Wolfpack});
        wanted_.Add(Is(Countries::Japan) && isLosing, {No_step_back});
        wanted_.Add(Is("China"), {Scorched_earth});
        wanted_.Add(Is(Countries::SovietUnion), {Human_wave});
        wanted_.Add(Is(Countries::SovietUnion) && isLosing, {No_step_back, Scorched_earth});
        wanted_.Add(!isHistorical_, {Human_wave, No_step_back, Scorched_earth});
        wanted_.Add(!isHistorical_ && s_.own.submarines > 2, {Wolfpack});
        wanted_.Add(player_.IsMinor(), {ImportFocus});
    }

    void ConsiderArms() {
        // Planes and ships also need a base, and tanks and guns heavy production, before a focus
        // on them is wanted; infantry needs only an offer.
        const bool hasPlanes = s_.offers.fighters || s_.offers.CAS || s_.offers.strategicBombers;
        wanted_.Add(s_.offers.infantry, {Infantry_focus, Recruitment_boost_infantry});
        wanted_.Add(s_.offers.tanks && s_.hasHeavyProductionMeans,
                    {Armoured_focus, Recruitment_boost_armoured});
        wanted_.Add(s_.hasAirport && hasPlanes, {Air_focus, Recruitment_boost_air});
        wanted_.Add(s_.hasHarbour && s_.offers.ships, {Naval_focus, Recruitment_boost_naval});
        wanted_.Add(s_.offers.artillery && s_.hasHeavyProductionMeans, {Guns_focus, Recruitment_boost_guns});
        // Separate from the mobilization rows and with higher limits, so both may apply: 40,000
        // men ask for Conscription3 as well as Partial_mobilization, 120,000 for Conscription1
        // alone.
        if (rules_.manpower)
            AddLevy(wanted_, men_,
                    {{50'000, Conscription3}, {100'000, Conscription2}, {150'000, Conscription1}});
    }

    void ConsiderWar() {
        const bool isLosing = !s_.areWeWinning;
        const int year = map_.Date.year();
        const bool isHarsh = player_.Ideology == "Fascism" || player_.Ideology == "National Socialism" ||
                             player_.Ideology == "Communism";
        wanted_.Add(isLosing, {Improved_hospitals});
        wanted_.Add(s_.own.radars > 2 && s_.enemies.planes > 1, {Improved_radars});
        wanted_.Add(s_.enemies.heavyBombers > 0, {Minimized_destruction, Efficient_workers});
        wanted_.Add(rules_.partisans, {Balanced_Approach});
        wanted_.Add(rules_.partisans && isHarsh, {Aggressive_Approach, Secret_Police, Forced_labor});
        wanted_.Add(isLosing, {Dug_deep, Camouflage});
        wanted_.Add(isLosing && s_.own.tanks > 2 && year > 1942, {Armoured_skirts});
        wanted_.Add(isLosing && s_.enemies.tanks > 4 && year > 1941, {Magnetic_grenades});
        wanted_.Add(isLosing && s_.enemies.tanks > 4 && s_.own.antitanks > 2, {Improved_AP_shells});
        wanted_.Add(IsSnowyWinter(), {Winter_trained});
        wanted_.Add(!isHistorical_, {Improved_HQ});
    }

    void ConsiderExperience() {
        const bool isNaval = player_.IsNavalMinor() || player_.IsNavalMajor();
        const bool isLosing = !s_.areWeWinning;
        wanted_.Add(true, {Cheap_supplies});
        wanted_.Add(!rules_.infiniteAmmoAndFuel, {Organized_supplyLines});
        wanted_.Add(s_.own.artillery > 2, {Artillery_barrage});
        wanted_.Add(s_.areWeWinning && s_.own.tanks > 4 && s_.own.bombers > 1, {Blitzkrieg});
        wanted_.Add(s_.own.fighters > 2, {Air_supremacy});
        wanted_.Add(s_.own.planes > 4, {All_weather});
        wanted_.Add(s_.own.ships > 4 && player_.IsNavalMajor(), {Shore_bombardment});
        wanted_.Add(s_.own.ships > 4 && (!isHistorical_ || isNaval), {Fleet_in_being});
        wanted_.Add(isLosing, {Organized_defenses});
        wanted_.Add(isLosing && s_.own.AA > 4 && map_.Date.year() >= 1900 && rules_.upkeep,
                    {Superior_bombing_protection});
        wanted_.Add(!isHistorical_, {Lessons_of_war, War_experience, Strategic_Flexibility});
    }

    // Members are initialised in this order, whatever the constructor's list says, so rules_ must
    // stay above isHistorical_, which reads it.
    const Situation& s_;
    const Player& player_;
    const Map& map_;
    const Rules& rules_;
    const bool isHistorical_;
    const int32_t men_;
    Candidates wanted_;
};

}  // namespace

void PickPolicies(Situation& situation) {
    Player& player = *situation.player;
    if (!Rules::now().policies || player.HighCommandPoints < 1 || Hesitates(player)) return;
    const std::vector<Policies::Type> types = Statesman(situation).FindCandidates();
    std::vector<std::shared_ptr<Policy>> offers;
    for (const std::shared_ptr<Policy>& policy : OfferPolicies(player)) {
        if (std::find(types.begin(), types.end(), policy->Type) != types.end()) offers.push_back(policy);
    }
    // The draw below needs at least one offer to index.
    if (offers.empty()) return;
    const auto& choice = offers[size_t(Random::rules().range(0, int(offers.size())))];
    // The price is checked after the draw: a choice that is too dear means no policy this time,
    // not a cheaper one in its place.
    if (player.HighCommandPoints >= choice->HighCommandPointsCost) AdoptPolicy(player, choice);
}
