// How people take their seats at this screen and hand it over. Who sits there tells core/players/seats.h.
#pragma once

#include "core/opening.h"

class QString;
struct GameData;

namespace Seating {

void Open(Opening opening);  // a battle's nations take their seats
void BeginHere();            // a battle has opened, or people have left it: the next person confirms first
void PassTurn();             // to the next nation
void HandOver();             // at the end of a change of turns: to the next person
bool Confirm(const QString& password);  // a player without a password sets it; false for a wrong one
void SwitchPeople();                    // a nation went to the computer, or came back from it
void PlayOn();                          // people go on after the end of the scenario
void Dissolve(GameData& game);          // the game isn't shared by people at one device any more

}  // namespace Seating
