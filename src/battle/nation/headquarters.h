// Headquarters points, and the policies that they buy: what the policies board, the computer player and peers
// share.
#pragma once

#include "core/players/policy.h"
#include "core/refusal.h"

struct Player;

int GetMostHQPoints(const Player& player);   // the most points that the nation can hold
bool AreHQPointsFull(const Player& player);  // the nation should adopt a policy: more would be lost
void AddHQPoints(Player& player, int32_t amount);
void RemoveHQPoints(Player& player, int32_t amount);

std::vector<std::shared_ptr<Policy>> OfferPolicies(const Player& player);  // at the nation's prices
std::shared_ptr<Policy> FindHeldPolicy(const Player& player, Policies::Categories category);  // or none
int GetPolicyRefund(const Player& player, const Policy& policy);  // points for dropping the policy
int GetPointsAfter(const Player& player, const Policy& policy);   // once it is adopted, or a held one dropped
// The text's key of a rule that the policy needs and that is off, or none.
const char* FindRuleThatIsOff(const Policy& policy);

// A policy takes the place of the held one of its category at once. Peers hear of it.
Refusal AskAdoptPolicy(const Player& player, const Policy& policy);
bool AdoptPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // false: refused, nothing changed
void DropPolicy(Player& player, const Policy& policy);
// Pays for the policy and adopts it, without asking whether that is allowed.
void PurchasePolicy(Player& player, const std::shared_ptr<Policy>& policy);
void AddPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // without paying
void RemovePolicy(Player& player, Policies::Type type);
