// The policies of a nation: at most one of each category.
#include "base/numbers.h"
#include "calls/tell.h"
#include "core/players/player.h"
#include "core/settings/player_settings.h"

namespace {

template <typename Test>
bool HoldsSome(const Player& player, Test test) {
    const auto& held = player.ListActivePolicies;
    return PlayerSettings::Instance().Policies &&
           std::any_of(held.begin(), held.end(), [&test](const auto& policy) { return test(*policy); });
}

int ResearchPointsOf(Policies::Type type) {
    if (type == Policies::Type::Military_scientists_1) return 1;
    return type == Policies::Type::Military_scientists_2 ? 2 : 0;
}

}  // namespace

bool Player::HasPolicy(Policies::Type type) const {
    return HoldsSome(*this, [type](const Policy& held) { return held.Type == type; });
}
bool Player::HasPolicy(const Policy* policy) const {
    return policy && HasPolicy(policy->Type);
}
bool Player::HasPolicy(Policies::Categories category) const {
    return HoldsSome(*this, [category](const Policy& held) { return held.Category == category; });
}

void Player::PurchasePolicy(const std::shared_ptr<Policy>& policy) {
    if (!policy || HasPolicy(policy.get())) return;
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);  // peers hear of it as a whole
        RemoveHQpoints(policy->HighCommandPointsCost);
        AddPolicy(policy);
    }
    Peers::Tell(Calls::PurchasePolicy{Name, policy});
}

void Player::AddPolicy(const std::shared_ptr<Policy>& policy) {
    if (!policy || HasPolicy(policy.get())) return;
    const auto held = ListActivePolicies;
    for (const std::shared_ptr<Policy>& other : held) {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        if (other->Category == policy->Category) RemovePolicy(other->Type);
    }
    ListActivePolicies.push_back(policy);
    ApplyPolicyEffects(*policy);
    Peers::Tell(Calls::AddPolicy{Name, policy});
}

void Player::RemovePolicy(Policies::Type type) {
    const auto found = std::find_if(ListActivePolicies.begin(), ListActivePolicies.end(),
                                    [type](const auto& policy) { return policy->Type == type; });
    if (found == ListActivePolicies.end()) return;
    const std::shared_ptr<Policy> policy = *found;
    ListActivePolicies.erase(found);
    {
        const Peers::Scope scope(Peers::Doing::EachByItself);
        RemovePolicyEffects(*policy);
    }
    Peers::Tell(Calls::RemovePolicy{Name, policy});
}

void Player::RemovePolicy(const Policy* policy) {
    if (policy) RemovePolicy(policy->Type);
}

void Player::ApplyPolicyEffects(const Policy& policy) {
    AddTo(NumberOfAvailableResearchPoints, ResearchPointsOf(policy.Type));
}

void Player::RemovePolicyEffects(const Policy& policy) {
    AddTo(NumberOfAvailableResearchPoints, -ResearchPointsOf(policy.Type));
    if (HasPolicy(Policies::Type::Strategic_Flexibility)) {
        AddHQPoints(Truncate<int32_t>(float(policy.HighCommandPointsCost) * 0.3f));
    }
}
