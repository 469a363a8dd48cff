// Which policies count for a nation.
#include "core/players/player.h"
#include "core/settings/rules.h"

namespace {

template <typename Test>
bool HoldsSome(const Player& player, Test test) {
    // With the policies rule off the answer is no, even for a nation that still lists active
    // policies.
    const auto& held = player.ListActivePolicies;
    return Rules::now().policies &&
           std::any_of(held.begin(), held.end(), [&test](const auto& policy) { return test(*policy); });
}

}  // namespace

bool Player::HasPolicy(Policies::Type type) const {
    return HoldsSome(*this, [type](const Policy& held) { return held.Type == type; });
}
bool Player::HasPolicy(const Policy* policy) const {
    // Compared by type, not by address: another object of the same type counts too. Null gives
    // false.
    return policy && HasPolicy(policy->Type);
}
bool Player::HasPolicy(Policies::Categories category) const {
    return HoldsSome(*this, [category](const Policy& held) { return held.Category == category; });
}
