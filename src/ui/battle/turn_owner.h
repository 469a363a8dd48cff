// Panels that decide for the nation whose turn it is stay closed for everybody else.
#pragma once

struct Player;
struct Terms;

namespace Panels {

Player& TurnOwner();
bool MustWaitForTurn();               // says so in a room; elsewhere it is plain to see
bool AreGranted(const Terms& terms);  // or it is told why not

}  // namespace Panels
