// What a new turn brings a nation. The turn cycle calls these.
#include "base/numbers.h"
#include "core/players/player.h"
#include "core/units/kept_words.h"
#include "core/world/notification.h"

namespace {

using Type = Policies::Type;

struct PolicyUpkeep {
    Policies::Type policy;
    int points;
};
// The order matters: PayPolicies pays from the top, so the entries further down are the first to
// go short.
constexpr PolicyUpkeep kUpkeep[] = {
    {Type::Military_scientists_1, 1}, {Type::Military_scientists_2, 2}, {Type::Aggressive_propaganda, 1},
    {Type::Resistance_suppresion, 2}, {Type::Army_training, 2},         {Type::Bigger_command_centers, 1},
    {Type::Mutual_Support_Pact, 3},   {Type::Strategic_Flexibility, 1}, {Type::War_economy, 1},
    {Type::Total_mobilization, 2},
};

// Only people are told. A type that isn't among the known policies has no name to show, so it is
// passed over.
void TellOfLostPolicy(const Player& player, Policies::Type type) {
    const auto& policies = Policies::GetAllPolicies();
    const auto found = std::find_if(policies.begin(), policies.end(),
                                    [=](const auto& policy) { return policy->Type == type; });
    if (player.IsComputer || found == policies.end()) return;
    Notification::Add(
        {.OwnerName = player.Name,
         .Description = WriteWords({"notif-policy lost", {KeptWord::Key, "policy.name." + (*found)->Name}}),
         .IsImportant = true});
}

// Policies that the turn's points don't pay for are dropped.
int PayPolicies(Player& player) {
    // At war with Military_scientists_2, Army_training and Total_mobilization, 5 points fall to 3,
    // 1 and -1: the last policy is dropped and 0 points are left.
    int points = player.IsAtWar() ? 5 : 3;
    if (player.HasPolicy(Type::Commanders_development_program)) points += 3;
    for (const auto& [policy, cost] : kUpkeep) {
        if (!player.HasPolicy(policy)) continue;
        points -= cost;
        // The cost of a dropped policy isn't given back, so points stay negative and each later
        // policy held from the table is dropped too.
        if (points >= 0) continue;
        player.RemovePolicy(policy);
        TellOfLostPolicy(player, policy);
    }
    return std::max(points, 0);
}

}  // namespace

// Unpaid policies are gone before manpower and income are worked out. Event money is added in 64
// bits and then cleared, so that it is paid once.
void Player::ReceiveNewTurn() {
    AddHQPoints(PayPolicies(*this));
    AddNewTurnManpower();
    AddMoney(Saturate<int32_t>(int64_t(CalculateTurnIncome()) + EventMoneyToProcess));
    EventMoneyToProcess = 0;
}
