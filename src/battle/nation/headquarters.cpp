/*
 * Keeps a player's headquarters points and the policies bought with them. AdoptPolicy asks
 * AskAdoptPolicy, then PurchasePolicy takes the price and lets AddPolicy put the policy in its
 * category, from which RemovePolicy first drops any other. A drop pays a refund while
 * Strategic_Flexibility is held. GetPointsAfter foretells the outcome without changing anything,
 * so it has to follow the same order: price, drop, refund. Changes are told to peers, and a scope
 * around the inner steps leaves one message for the whole.
 */
#include "battle/nation/headquarters.h"

#include "base/numbers.h"
#include "calls/tell.h"
#include "core/players/ledger.h"
#include "core/players/player.h"
#include "core/settings/rules.h"
#include "core/settings/why_off.h"

namespace {

constexpr float kRefund = 0.3f;  // of the price

bool KnowsWinter(Symbol country) {
    static const Symbol countries[] = {"Finland", "Sweden", "Norway"};
    return std::find(std::begin(countries), std::end(countries), country) != std::end(countries);
}

using Type = Policies::Type;

// A policy that is always offered, but is of use only while a certain rule is on.
struct Need {
    // `isMet` tells whether the rule is on, and `rule` is the text key that FindRuleThatIsOff
    // hands out when it isn't.
    Type policy;
    bool (*isMet)(const Rules& rules);
    const char* rule;
};
bool HasProduction(const Rules& rules) {
    return rules.productionTakesTime;
}
constexpr Need kNeeds[] = {
    {Type::Improved_radars, [](auto& rules) { return rules.fogOfWar; }, "tggl-fog of war"},
    {Type::All_weather, [](auto& rules) { return rules.weather; }, "tggl-bad weather"},
    {Type::Aggressive_propaganda, [](auto& rules) { return rules.finiteManpower; }, "tggl-finite manpower"},
    {Type::Winter_trained, [](auto& rules) { return rules.winterDamage > 0; }, "txt-winter damage modifier"},
    {Type::Recruitment_boost_infantry, HasProduction, "tggl-units production time"},
    {Type::Recruitment_boost_armoured, HasProduction, "tggl-units production time"},
    {Type::Recruitment_boost_air, HasProduction, "tggl-units production time"},
    {Type::Recruitment_boost_guns, HasProduction, "tggl-units production time"},
    {Type::Recruitment_boost_naval, HasProduction, "tggl-units production time"},
};

}  // namespace

// The price is changed in the offered policy itself, so a purchase made with that object costs
// nothing and its later refund is nothing, too.
std::vector<std::shared_ptr<Policy>> OfferPolicies(const Player& player) {
    auto policies = Policies::GetAllPolicies();
    for (const auto& policy : policies) {
        const bool isFree = policy->Type == Policies::Type::Winter_soldiers && KnowsWinter(player.Country);
        if (isFree) policy->HighCommandPointsCost = 0;
    }
    return policies;
}

static int MostHQPoints(bool hasBiggerCenters) {
    return hasBiggerCenters ? 200 : 100;
}

int GetMostHQPoints(const Player& player) {
    return MostHQPoints(player.HasPolicy(Type::Bigger_command_centers));
}

// With the policies rule off the points never count as full, however many there are.
bool AreHQPointsFull(const Player& player) {
    return Rules::now().policies && player.HighCommandPoints >= GetMostHQPoints(player);
}

// Brings a sum within the limits: 90 points and 30 more give 100, or 120 with
// Bigger_command_centers. The callers add in 64 bits, so the sum can't overflow before it is
// clamped, and the result fits the 16-bit field.
static int16_t HeadquartersPoints(const Player& player, int64_t points) {
    return static_cast<int16_t>(std::clamp<int64_t>(points, -32767, GetMostHQPoints(player)));
}

void AddHQPoints(Player& player, int32_t amount) {
    player.HighCommandPoints = HeadquartersPoints(player, int64_t(player.HighCommandPoints) + amount);
    // Peers get the amount that was asked for, not the part that fitted under the limit.
    Peers::Tell(Calls::AddHQPoints{player.Name, amount});
}

void RemoveHQPoints(Player& player, int32_t amount) {
    player.HighCommandPoints = HeadquartersPoints(player, int64_t(player.HighCommandPoints) - amount);
    Peers::Tell(Calls::RemoveHQPoints{player.Name, amount});
}

// Fractions are cut off: a policy that cost 25 gives back 7, not 7.5. Strategic_Flexibility pays
// nothing for itself, as it is no longer held once it has been dropped.
int GetPolicyRefund(const Player& player, const Policy& policy) {
    const bool isPaid = policy.Type != Policies::Type::Strategic_Flexibility &&
                        player.HasPolicy(Policies::Type::Strategic_Flexibility);
    return isPaid ? Truncate<int>(float(policy.HighCommandPointsCost) * kRefund) : 0;
}

// For a held policy this is the count after dropping it, for another the count after buying it.
// With Strategic_Flexibility and 40 points, a policy for 30 that replaces one of 20 leaves 40 - 30
// + 6 = 16.
int GetPointsAfter(const Player& player, const Policy& policy) {
    const bool isHeld = player.HasPolicy(policy.Type);
    const int points = player.HighCommandPoints;
    const int left = isHeld ? points : HeadquartersPoints(player, points - policy.HighCommandPointsCost);
    const auto& held = player.ListActivePolicies;  // also policies that aren't offered any more
    const auto dropped = std::ranges::find_if(held, [&](const auto& one) {
        return isHeld ? one->Type == policy.Type : one->Category == policy.Category;
    });
    const int refund = dropped == held.end() ? 0 : GetPolicyRefund(player, **dropped);
    if (refund == 0) return left;  // points above a limit that has fallen stay until some come or go
    // The refund comes when the old policy is already out of the list, so the limit is the one
    // without it. Dropping Bigger_command_centers at 150 points with a refund of 15 gives 100, not
    // 165.
    const bool keepsBigger =
        player.HasPolicy(Type::Bigger_command_centers) && (*dropped)->Type != Type::Bigger_command_centers;
    return std::min(left + refund, MostHQPoints(keepsBigger));
}

// Gives the key of the rule that makes the policy useless just now, or null when nothing stands in
// its way. It is no refusal: AskAdoptPolicy doesn't look at it.
const char* FindRuleThatIsOff(const Policy& policy) {
    for (const Need& need : kNeeds) {
        if (need.policy == policy.Type && !need.isMet(Rules::now())) return need.rule;
    }
    return nullptr;
}

// Gives the policy as it is offered: a save and a peer tell of a held one without its name.
std::shared_ptr<Policy> FindHeldPolicy(const Player& player, Policies::Categories category) {
    const auto offered = OfferPolicies(player);
    const auto found = std::find_if(offered.begin(), offered.end(), [&](const auto& policy) {
        return policy->Category == category && player.HasPolicy(policy->Type);
    });
    return found == offered.end() ? nullptr : *found;
}

Refusal AskAdoptPolicy(const Player& player, const Policy& policy) {
    const Refusal off = WhyOff(&Rules::policies, "info-disabled policies");
    if (off.isGiven()) return off;
    if (player.HasPolicy(policy.Type)) return {"refusal.policy held"};
    // Just enough points will do. A refund for the policy that would be replaced doesn't count,
    // since the price is taken first: 20 points don't buy a policy for 25, whatever comes back.
    if (player.HighCommandPoints < policy.HighCommandPointsCost) return {"error-not enough hq points"};
    return {};
}

// Doesn't ask whether the player can pay; AdoptPolicy does that beforehand. Without that question
// the points may fall below zero.
void PurchasePolicy(Player& player, const std::shared_ptr<Policy>& policy) {
    if (!policy || player.HasPolicy(policy.get())) return;
    {
        // The block ends the scope before the purchase itself is told below.
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of the purchase as a whole
        RemoveHQPoints(player, policy->HighCommandPointsCost);
        AddPolicy(player, policy);
    }
    Peers::Tell(Calls::PurchasePolicy{player.Name, policy});
}

bool AdoptPolicy(Player& player, const std::shared_ptr<Policy>& policy) {
    if (!policy || AskAdoptPolicy(player, *policy).isGiven()) return false;
    PurchasePolicy(player, policy);
    if (!player.IsComputer) KeepBooks();  // computer players plan a whole turn with one income
    return true;
}

void DropPolicy(Player& player, const Policy& policy) {
    RemovePolicy(player, policy.Type);
    KeepBooks();
}

// Research points that a policy grants while it is held. AddPolicy adds them and RemovePolicy
// takes the same number back, so both must use this one function.
static int ResearchPointsOf(Policies::Type type) {
    if (type == Type::Military_scientists_1) return 1;
    return type == Type::Military_scientists_2 ? 2 : 0;
}

void AddPolicy(Player& player, const std::shared_ptr<Policy>& policy) {
    if (!policy || player.HasPolicy(policy.get())) return;
    // A copy, because RemovePolicy erases from the player's own list during the loop.
    const auto held = player.ListActivePolicies;
    for (const std::shared_ptr<Policy>& other : held) {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        if (other->Category == policy->Category) RemovePolicy(player, other->Type);
    }
    player.ListActivePolicies.push_back(policy);
    AddTo(player.NumberOfAvailableResearchPoints, ResearchPointsOf(policy->Type));
    Peers::Tell(Calls::AddPolicy{player.Name, policy});
}

void RemovePolicy(Player& player, Type type) {
    auto& held = player.ListActivePolicies;
    const auto found = std::ranges::find(held, type, &Policy::Type);
    if (found == held.end()) return;
    // Keeps the policy alive after the erase, as the refund and the message to peers still need
    // it.
    const std::shared_ptr<Policy> policy = *found;
    held.erase(found);
    AddTo(player.NumberOfAvailableResearchPoints, -ResearchPointsOf(type));
    // Asked after the erase, so dropping Strategic_Flexibility itself doesn't come here.
    if (player.HasPolicy(Type::Strategic_Flexibility)) {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        AddHQPoints(player, GetPolicyRefund(player, *policy));
    }
    Peers::Tell(Calls::RemovePolicy{player.Name, policy});
}
