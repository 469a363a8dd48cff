/*
 * Works out how much ammunition and fuel a hit takes from its target. Both share one formula and
 * differ in their table: the attacker's strength picks a range, and a random share from it is
 * taken of the target's full store.
 */
#include "battle/combat/attrition.h"

#include "base/numbers.h"
#include "base/random.h"
#include "core/units/unit.h"
#include "core/units/unit_owner.h"
#include "core/units/unit_words.h"

namespace {

struct Losses {
    int16_t above;  // holds for attack values above this one
    float from;
    float to;
};
constexpr Losses kAmmoLosses[] = {{30, 0.2f, 0.25f}, {20, 0.15f, 0.2f}, {10, 0.1f, 0.15f}, {0, 0.05f, 0.1f}};
constexpr Losses kFuelLosses[] = {
    {30, 0.08f, 0.12f}, {20, 0.06f, 0.1f}, {10, 0.05f, 0.08f}, {0, 0.03f, 0.06f}};

// A hit never takes the last fifth of the target's ammunition or fuel.
int16_t Attrition(const Unit& attacker, const Unit& target, const Losses (&losses)[4], int16_t current,
                  int16_t most) {
    const int attack = std::max(attacker.SoftDamage, attacker.HardDamage);
    // The rows must stay in falling order. An attack of 25 takes the second; the search stops
    // short of the last, which serves for all that is left, even 0.
    const Losses& range =
        *std::find_if(losses, losses + 3, [attack](const Losses& row) { return attack > row.above; });
    const float cover = 0.03f * float(target.EntrenchmentLevel);
    // Two levels of entrenchment turn 0.15 to 0.2 into 0.09 to 0.14. The lower bounds keep the
    // range from turning negative or empty.
    const float share =
        Random::rules().range(std::max(range.from - cover, 0.0f), std::max(range.to - cover, 0.01f));
    int lost = RoundHalfEven<int>(share * float(most));
    if (attacker.FilterType == UnitFilters::Artillery &&
        OwnerHas(attacker, Policies::Type::Artillery_barrage)) {
        lost += RoundHalfEven<int>(float(lost) * 0.2f);
    }
    // With 3 left of 10, a loss of 2 is cut to 1, so 2 remain. A store already below its fifth
    // loses nothing.
    const int rest = std::max(1, most / 5);
    return Saturate<int16_t>(current - lost < rest ? std::max(0, current - rest) : lost);
}

}  // namespace

int16_t GetAmmoAttrition(const Unit& attacker, const Unit& target) {
    return Attrition(attacker, target, kAmmoLosses, target.CurrAmmo, target.MaxAmmo);
}

int16_t GetFuelAttrition(const Unit& attacker, const Unit& target) {
    return Attrition(attacker, target, kFuelLosses, target.CurrAutonomy, target.MaxAutonomy);
}
