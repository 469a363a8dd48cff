#pragma once

struct Player;
struct Unit;

// A nation hears who buys a unit that it makes. None when that is the buyer's own, or its country doesn't
// play.
Player* TellProducer(const Unit& unit, const Player& buyer);
