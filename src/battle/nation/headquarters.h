// Headquarters points, and the policies that they buy: what the policies board, the computer player and peers
// share.
#pragma once

#include "core/players/policy.h"
#include "core/refusal.h"

struct Player;

int GetMostHQPoints(const Player& player);   // the most points that it can hold
bool AreHQPointsFull(const Player& player);  // it should adopt a policy: more would be lost
void AddHQPoints(Player& player, int32_t amount);
void RemoveHQPoints(Player& player, int32_t amount);

std::vector<std::shared_ptr<Policy>> OfferPolicies(const Player& player);  // at the prices that it pays
std::shared_ptr<Policy> FindHeldPolicy(const Player& player, Policies::Categories category);  // or none
int GetPolicyRefund(const Player& player, const Policy& policy);  // points that come back when it is dropped
int GetPointsAfter(const Player& player, const Policy& policy);   // after adopting it, or dropping a held one
// The text's key of a rule that the policy needs and that is off, or none.
const char* FindRuleThatIsOff(const Policy& policy);

// Taken at once, in place of the one that is held of its category. Peers hear of it.
Refusal AskAdoptPolicy(const Player& player, const Policy& policy);
bool AdoptPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // false: refused, nothing changed
void DropPolicy(Player& player, const Policy& policy);
// Without asking whether it is allowed
void PurchasePolicy(Player& player, const std::shared_ptr<Policy>& policy);
void AddPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // without paying
void RemovePolicy(Player& player, Policies::Type type);
