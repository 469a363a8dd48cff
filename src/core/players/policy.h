// National policies, bought with headquarters points.
#pragma once

#include <QString>

#include <cstdint>
#include <memory>
#include <vector>

class RecordType;
struct EnumNames;
struct Policy;

// The catalogue of national policies: those that the map's year and the rules in force allow, cheapest first.
class Policies {
  public:
    enum class Type : int32_t {
        Efficient_workers = 0,
        Minimized_destruction = 1,
        Magnetic_mines = 2,
        Improved_radars = 3,
        Infantry_focus = 4,
        Armoured_focus = 5,
        Air_focus = 6,
        Guns_focus = 7,
        Naval_focus = 8,
        Recruitment_boost_infantry = 9,
        Recruitment_boost_armoured = 10,
        Recruitment_boost_guns = 11,
        Recruitment_boost_air = 12,
        Recruitment_boost_naval = 13,
        Efficient_modernization = 14,
        Blitzkrieg = 15,
        Shore_bombardment = 16,
        Winter_trained = 17,
        All_weather = 18,
        Organized_supplyLines = 19,
        No_step_back = 20,
        Wolfpack = 21,
        Air_supremacy = 22,
        Artillery_barrage = 23,
        Organized_defenses = 24,
        Good_diplomats = 25,
        Improved_HQ = 26,
        Careful_planning = 27,
        Improved_hospitals = 28,
        Cheap_supplies = 29,
        Better_scientists = 30,
        Lessons_of_war = 31,
        War_experience = 32,
        Superior_bombing_protection = 33,
        Dug_deep = 34,
        Urban_tactics = 35,
        Desert_rats = 36,
        Forest_tactics = 37,
        Winter_soldiers = 38,
        Camouflage = 39,
        Human_wave = 40,
        Magnetic_grenades = 41,
        Armoured_skirts = 42,
        Landing_expert = 43,
        Conscription1 = 44,
        Conscription2 = 45,
        Conscription3 = 46,
        Balanced_Approach = 47,
        Aggressive_Approach = 48,
        Secret_Police = 49,
        Forced_labor = 50,
        Scorched_earth = 51,
        Early_mobilization = 52,
        Partial_mobilization = 53,
        War_economy = 54,
        Total_mobilization = 55,
        ImportFocus = 56,
        Improved_AP_shells = 57,
        Fleet_in_being = 58,
        Army_training = 59,
        Industrial_overtime = 60,
        Aggressive_propaganda = 61,
        Construction_engineering = 62,
        Resistance_suppresion = 63,
        Military_scientists_1 = 64,
        Military_scientists_2 = 65,
        Bigger_command_centers = 66,
        Commanders_development_program = 67,
        Highlands_experts = 68,
        Mutual_Support_Pact = 69,
        Strategic_Flexibility = 70
    };
    enum class Categories : int32_t {
        Doctrines = 0,
        Units_production = 1,
        Infrastructures = 2,
        Military_tactics = 3,
        Conscription = 4,
        Occupation = 5,
        Economy = 6,
        Field_modifications = 7,
        National_focuses = 8
    };

    // The policies that the year and the rules offer, the cheapest first: copies, since each nation keeps its
    // own.
    static std::vector<std::shared_ptr<Policy>> GetAllPolicies();
    static std::shared_ptr<Policy> GetPolicy(Type type);  // null, with an error logged, when it isn't offered
    static QString GetPolicyIcon(const Policy& policy);   // the picture's path
    static QString GetPolicyName(const Policy& policy);   // this and the next in the player's language
    static QString GetPolicyDescription(const Policy& policy);
};
const EnumNames& NamesOf(Policies::Type);
const EnumNames& NamesOf(Policies::Categories);

// One policy, in the catalogue or adopted by a player.
struct Policy {
    static const RecordType& record();

    Policies::Type Type{};
    Policies::Categories Category{};
    uint8_t HighCommandPointsCost = 0;
    QString Name;
    QString Description;
};
