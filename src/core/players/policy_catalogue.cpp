// The policies that nations can adopt, and when.
#include "base/log.h"
#include "core/persistence/game_data.h"
#include "core/persistence/record.h"
#include "core/players/policy.h"
#include "core/settings/rules.h"
#include "core/world/map.h"
#include "i18n/translate.h"

namespace {

using Type = Policies::Type;
using Group = Policies::Categories;

// One row of the table below. A row may stop early, and the fields it leaves out keep their
// defaults: "Magnetic mines" ends with 1914 and so depends on no rule, while "Better scientists"
// has to write 0 for the year to reach its rule.
struct Offer {
    // Copied to Policy::Name, from which the text keys and the picture path are built. Respelling
    // a name here therefore needs the same change in the translations and the picture's file name.
    // It may differ from the enumerator: Winter_trained goes by "Winter equipment".
    const char* name;  // in English; texts and pictures go by it
    Type type;
    Group category;
    // As wide as Policy::HighCommandPointsCost, so the copy loses nothing. A price above 255 would
    // not compile in the braces of the table.
    uint8_t cost;                 // in headquarters points
    // Compared with the year only, so a policy is offered from January of that year on. 0 sets no
    // bound.
    int fromYear = 0;             // first year of the map's date
    // Names a switch within Rules rather than holding its value, so the constant table can be read
    // against whatever rules are in force at the time of the call.
    bool Rules::*rule = nullptr;  // the policy makes no sense without this rule
};

// Policies of equal cost are offered in this order.
const Offer kOffers[] = {
    {"Efficient workers", Type::Efficient_workers, Group::Infrastructures, 30},
    {"Minimized destruction", Type::Minimized_destruction, Group::Infrastructures, 40},
    {"Magnetic mines", Type::Magnetic_mines, Group::Infrastructures, 20, 1914},
    {"Improved RADARs", Type::Improved_radars, Group::Infrastructures, 30, 1930},
    {"Improved hospitals", Type::Improved_hospitals, Group::Infrastructures, 100},
    {"Bigger command centers", Type::Bigger_command_centers, Group::Infrastructures, 45},
    {"Infantry production focus", Type::Infantry_focus, Group::Units_production, 40},
    {"Armoured production focus", Type::Armoured_focus, Group::Units_production, 60},
    {"Air production focus", Type::Air_focus, Group::Units_production, 65, 1900},
    {"Guns production focus", Type::Guns_focus, Group::Units_production, 50},
    {"Naval production focus", Type::Naval_focus, Group::Units_production, 75},
    {"Infantry recruitment boost", Type::Recruitment_boost_infantry, Group::Units_production, 70},
    {"Armoured recruitment boost", Type::Recruitment_boost_armoured, Group::Units_production, 80},
    {"Air recruitment boost", Type::Recruitment_boost_air, Group::Units_production, 80, 1900},
    {"Guns recruitment boost", Type::Recruitment_boost_guns, Group::Units_production, 70},
    {"Naval recruitment boost", Type::Recruitment_boost_naval, Group::Units_production, 90},
    {"Efficient modernization", Type::Efficient_modernization, Group::Units_production, 50},
    {"Import focus", Type::ImportFocus, Group::Units_production, 50},
    {"Blitzkrieg", Type::Blitzkrieg, Group::Doctrines, 100, 1914},
    {"Shore bombardment", Type::Shore_bombardment, Group::Doctrines, 50},
    {"Artillery barrage", Type::Artillery_barrage, Group::Doctrines, 100},
    {"Organized defense", Type::Organized_defenses, Group::Doctrines, 100},
    {"All weather", Type::All_weather, Group::Doctrines, 90, 1900},
    {"Organized supply lines", Type::Organized_supplyLines, Group::Doctrines, 80},
    {"Air supremacy", Type::Air_supremacy, Group::Doctrines, 70, 1900},
    {"Good diplomats", Type::Good_diplomats, Group::Doctrines, 65},
    {"Careful planning", Type::Careful_planning, Group::Doctrines, 90},
    {"Cheap supplies", Type::Cheap_supplies, Group::Doctrines, 80},
    {"Better scientists", Type::Better_scientists, Group::Doctrines, 75, 0, &Rules::research},
    {"Lessons of war", Type::Lessons_of_war, Group::Doctrines, 60},
    {"War experience", Type::War_experience, Group::Doctrines, 50},
    {"Superior bombing protection", Type::Superior_bombing_protection, Group::Doctrines, 60, 1900,
     &Rules::upkeep},
    {"Fleet in being", Type::Fleet_in_being, Group::Doctrines, 65},
    {"Strategic Flexibility", Type::Strategic_Flexibility, Group::Doctrines, 50},
    {"Landing experts", Type::Landing_expert, Group::Military_tactics, 45},
    {"Highlands experts", Type::Highlands_experts, Group::Military_tactics, 35},
    {"Urban tactics", Type::Urban_tactics, Group::Military_tactics, 50},
    {"Desert rats", Type::Desert_rats, Group::Military_tactics, 50},
    {"Forest tactics", Type::Forest_tactics, Group::Military_tactics, 75},
    {"Winter soldiers", Type::Winter_soldiers, Group::Military_tactics, 75},
    {"Scorched earth", Type::Scorched_earth, Group::Military_tactics, 75},
    {"No step back", Type::No_step_back, Group::Military_tactics, 50},
    {"Wolfpack", Type::Wolfpack, Group::Military_tactics, 50, 1900},
    {"Human wave", Type::Human_wave, Group::Military_tactics, 60},
    {"Early mobilization", Type::Early_mobilization, Group::Economy, 45},
    {"Partial mobilization", Type::Partial_mobilization, Group::Economy, 60},
    {"War economy", Type::War_economy, Group::Economy, 80},
    {"Total mobilization", Type::Total_mobilization, Group::Economy, 100},
    {"War conscription", Type::Conscription1, Group::Conscription, 50, 0, &Rules::manpower},
    {"Forced conscription", Type::Conscription2, Group::Conscription, 75, 0, &Rules::manpower},
    {"Scraping the barrel", Type::Conscription3, Group::Conscription, 100, 0, &Rules::manpower},
    {"Balanced approach", Type::Balanced_Approach, Group::Occupation, 50, 0, &Rules::partisans},
    {"Aggressive approach", Type::Aggressive_Approach, Group::Occupation, 75, 0, &Rules::partisans},
    {"Secret police", Type::Secret_Police, Group::Occupation, 90, 0, &Rules::partisans},
    {"Forced labor", Type::Forced_labor, Group::Occupation, 100, 0, &Rules::partisans},
    {"Armoured skirts", Type::Armoured_skirts, Group::Field_modifications, 50, 1943},
    {"Improved AP shells", Type::Improved_AP_shells, Group::Field_modifications, 50, 1900},
    {"Magnetic grenades", Type::Magnetic_grenades, Group::Field_modifications, 50, 1942},
    {"Camouflage", Type::Camouflage, Group::Field_modifications, 70},
    {"Winter equipment", Type::Winter_trained, Group::Field_modifications, 100},
    {"Better shovels", Type::Dug_deep, Group::Field_modifications, 75},
    {"Improved HQ", Type::Improved_HQ, Group::Field_modifications, 65},
    {"Army training", Type::Army_training, Group::National_focuses, 85},
    {"Industrial overtime", Type::Industrial_overtime, Group::National_focuses, 85},
    {"Aggressive propaganda", Type::Aggressive_propaganda, Group::National_focuses, 65, 0, &Rules::manpower},
    {"Construction engineering", Type::Construction_engineering, Group::National_focuses, 50, 0,
     &Rules::productionTakesTime},
    {"Resistance suppression", Type::Resistance_suppresion, Group::National_focuses, 75, 0,
     &Rules::partisans},
    {"Military scientists x1", Type::Military_scientists_1, Group::National_focuses, 60, 0, &Rules::research},
    {"Military scientists x2", Type::Military_scientists_2, Group::National_focuses, 80, 0, &Rules::research},
    {"Commanders development program", Type::Commanders_development_program, Group::National_focuses, 100, 0,
     &Rules::upkeep},
    {"Mutual Support Pact", Type::Mutual_Support_Pact, Group::National_focuses, 75},
};

}  // namespace

// Walks the table, leaves out what the year or the rules exclude, and makes a fresh Policy of each
// remaining row. Nothing is kept between calls, so a later call can give another selection once
// the date or the rules have changed, and a caller may alter its copies, prices included, without
// touching the table.
std::vector<std::shared_ptr<Policy>> Policies::GetAllPolicies() {
    const Map* map = GameData::Instance().map.get();
    // Without a map the year is 0. Rows with no first year still pass, since 0 is not less than 0,
    // while a row from 1914 is left out.
    const int year = map ? map->Date.year() : 0;
    std::vector<std::shared_ptr<Policy>> policies;
    for (const Offer& offer : kOffers) {
        // On a map of 1942 "Magnetic grenades" (1942) passes and "Armoured skirts" (1943) does
        // not. The test for a null rule has to stand before the lookup, because reading through a
        // null member pointer is undefined.
        if (year < offer.fromYear || (offer.rule && !(Rules::now().*offer.rule))) continue;
        auto policy = std::make_shared<Policy>();
        policy->Type = offer.type;
        policy->Category = offer.category;
        policy->HighCommandPointsCost = offer.cost;
        // The name stays in English here, unlike the description: GetPolicyName,
        // GetPolicyDescription and GetPolicyIcon all build on it, and a translated name would lead
        // them to keys and paths that don't exist.
        policy->Name = offer.name;
        // Needs the name set on the line above, since the text's key is made from it. The text is
        // looked up once, now, so a policy that is kept holds on to the wording of that moment.
        policy->Description = GetPolicyDescription(*policy);
        policies.push_back(policy);
    }
    // A stable sort keeps the table's order among equal prices, which a plain sort would not
    // promise. From 1930 on the list starts with "Magnetic mines" at 20, then "Efficient workers"
    // and "Improved RADARs", both at 30, in the order of their rows.
    std::stable_sort(policies.begin(), policies.end(), [](const auto& a, const auto& b) {
        return a->HighCommandPointsCost < b->HighCommandPointsCost;
    });
    return policies;
}

// Builds the whole catalogue and searches it, so the result is a copy of its own at the table's
// price, and asking twice for one type gives two separate objects. Callers that need many policies
// do better to call GetAllPolicies once.
std::shared_ptr<Policy> Policies::GetPolicy(Type type) {
    const auto policies = GetAllPolicies();
    const auto found = std::find_if(policies.begin(), policies.end(),
                                    [type](const auto& policy) { return policy->Type == type; });
    // The shared pointer is copied out, so the policy lives on when the local list goes.
    if (found != policies.end()) return *found;
    // A valid type ends up here too when the year or a rule excludes it, for example Conscription1
    // while Rules::manpower is off. Callers have to be ready for null.
    Log::Error("Returning null for requested policy: " + ValueTypeOf<Type>().text(&type));
    return nullptr;
}

// For display only. Code that compares or looks up policies should use Type or the English Name,
// which don't change with the language.
QString Policies::GetPolicyName(const Policy& policy) {
    return Translate("policy.name." + policy.Name);
}

// GetAllPolicies calls this on a policy that is still being filled, so it may rely on Name but not
// on Description.
QString Policies::GetPolicyDescription(const Policy& policy) {
    return Translate("policy.description." + policy.Name);
}

// The English name goes into the path as it is, with its spaces and capitals: "UI/Policies/No step
// back".
QString Policies::GetPolicyIcon(const Policy& policy) {
    return "UI/Policies/" + policy.Name;
}
