// The nations of the map under edit. Functions that change the list also correct what names a nation: hexes,
// events, treaties.
#pragma once

#include "base/symbol.h"

#include <QStringList>

#include <vector>

struct Player;

namespace Nations {

Player& Add();     // "Player3" after "Player1" and "Player2"
bool CanRemove();  // at least two nations must stay
// The nation's units leave the map, its towns become plain land, events and other nations forget it.
void Remove(Player& nation);
void Move(Player& nation, int place);  // to this place in the order of play

void SetPlaysFirst(Player& nation);  // the others don't then
void SetCountry(Player& nation, Symbol country);
void SetFaction(Player& nation, Symbol faction);  // its alliances, wars and truces are forgotten

bool HasCountry(const Player& nation);
// What the author reads: the nation's country, its name while it has none, both where two share a country.
QString TitleOf(const Player& nation);
QStringList PlainTitles();  // of all nations, for a list
// The nation's place in a list that begins with "nobody", and back. An unknown name has that place, 0.
int PlaceInList(Symbol name);
Symbol NameInList(int place);
QString FlagOf(const Player& nation);  // the picture's path; empty without a country

// The factions that the nation can belong to: those of the game, and one of its own, named like its country.
std::vector<Symbol> FactionsFor(const Player& nation);

}  // namespace Nations
