// Headquarters points, and the policies that they buy: what the policies board, the computer player and peers
// share.
#pragma once

#include "core/players/policy.h"
#include "core/refusal.h"

struct Player;

int GetMostHQPoints(const Player& player);  // that it can save up
void AddHQPoints(Player& player, int32_t amount);
void RemoveHQPoints(Player& player, int32_t amount);

std::vector<std::shared_ptr<Policy>> OfferPolicies(const Player& player);  // at the prices that it pays
std::shared_ptr<Policy> FindHeldPolicy(const Player& player, Policies::Categories category);  // or none
int GetPolicyRefund(const Player& player, const Policy& policy);  // that come back when it is dropped
int GetPointsAfter(const Player& player, const Policy& policy);   // it is adopted, or dropped if it is held
// Without which it does nothing: its name's text, or none.
const char* FindRuleThatIsOff(const Policy& policy);

// Taken at once, in place of the one that is held of its category. Peers hear of it.
Refusal AskAdoptPolicy(const Player& player, const Policy& policy);
bool AdoptPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // false: refused, nothing changed
void DropPolicy(Player& player, const Policy& policy);
// Unasked
void PurchasePolicy(Player& player, const std::shared_ptr<Policy>& policy);
void AddPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // for nothing
void RemovePolicy(Player& player, Policies::Type type);
