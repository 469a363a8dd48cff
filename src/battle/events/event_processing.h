// Scenario events run here, whatever triggers them.
#pragma once

struct Event;
struct Player;

void ProcessEvents();  // those of a round or a date, once a round; spent ones leave the map's list
// Its chance, its uses, its actions. The players are those of a capture, or none.
void ProcessSingleEvent(Event& event, Player* capturing, Player* losing);
void RunAwaited();       // by whoever leads the room: MastersEvents
void RunAwaitedAlone();  // by whoever keeps the game without the others
