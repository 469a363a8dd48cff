// Panels that decide for the nation whose turn it is stay closed for everybody else.
#pragma once

struct Player;
struct Terms;

namespace Panels {

Player& TurnOwner();
bool MustWaitForTurn();               // in a room it tells the player why; elsewhere he can see it
bool AreGranted(const Terms& terms);  // tells the player why not when they are refused

}  // namespace Panels
