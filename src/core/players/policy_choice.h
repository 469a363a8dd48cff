// Adopting and dropping national policies: what the policies board, the computer player and peers share.
#pragma once

#include "core/players/policy.h"
#include "core/refusal.h"

struct Player;

// The catalogue anew, at the prices that this nation pays.
const std::vector<std::shared_ptr<Policy>>& OfferPolicies(const Player& player);

int GetMostHQPoints(const Player& player);                        // that it can save up
int GetPolicyRefund(const Player& player, const Policy& policy);  // that come back when it is dropped
int GetPointsAfter(const Player& player, const Policy& policy);   // it is adopted, or dropped if it is held
const char* FindRuleThatIsOff(
    const Policy& policy);  // without which it does nothing: its name's text, or none
const Policy* FindHeldPolicy(const Player& player, Policies::Categories category);  // or none

// Taken at once, in place of the one that is held of its category. Both tell the other players of a room.
Refusal AskAdoptPolicy(const Player& player, const Policy& policy);
bool AdoptPolicy(Player& player, const std::shared_ptr<Policy>& policy);  // false: refused, nothing changed
void DropPolicy(Player& player, const Policy& policy);
