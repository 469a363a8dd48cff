// What the battle works out when a game opens.
#pragma once

// Ports whose sea leads to somebody else's towns. They change hands: each computer player asks anew.
void InitializeAIHarboursValidity();
void MakeUnitsFaceRightDirection();  // towards the nearest land of others
