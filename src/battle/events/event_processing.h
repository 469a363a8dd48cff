// Scenario events run here, whatever triggers them.
#pragma once

struct Event;
struct Player;

void ProcessEvents();  // all that are due by round or date, once a round; spent ones leave the map's list
// Rolls for the event's chance, counts its use and carries out its actions. The players are those of a
// capture, or none.
void ProcessSingleEvent(Event& event, Player* capturing, Player* losing);
void RunAwaited();       // the room's master runs the noted events, see MastersEvents
void RunAwaitedAlone();  // a member who plays on without the others runs them
