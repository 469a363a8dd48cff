#include "ai/phases.h"

void InvitePlayersToFaction(Situation& /*situation*/) {}

void SendMoneyToAllies(Situation& /*situation*/) {}
