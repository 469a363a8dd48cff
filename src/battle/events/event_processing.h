// Scenario events run here, whatever triggers them.
#pragma once

#include <cstddef>

struct Event;
struct Player;

void ProcessEvents();  // those of a round or a date, once a round; spent ones leave the map's list
// Its chance, its uses, its actions. The players are those of a capture, or none.
void ProcessSingleEvent(Event& event, Player* capturing, Player* losing);
bool IsMeantFor(const Event& event, const Player* player);  // some are for people or for computers only
bool IsLeftOut(const Event& event, size_t at);  // the action there; news to all goes with the deed before it
