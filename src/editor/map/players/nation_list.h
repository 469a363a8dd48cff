// The nations of the map under edit. What changes their list also mends all that names them.
#pragma once

#include "base/symbol.h"

#include <QStringList>

#include <vector>

struct Player;

namespace Nations {

Player& Add();     // "Player3" after "Player1" and "Player2"
bool CanRemove();  // two are left at least
// Its units leave the map, its towns become common land, nobody speaks of it any more.
void Remove(Player& nation);
void Move(Player& nation, int place);  // in the order of play

void SetPlaysFirst(Player& nation);  // and nobody else
void SetCountry(Player& nation, Symbol country);
void SetFaction(Player& nation, Symbol faction);  // with its friends and enemies

// How the author knows it: by its country, as soon as it has one, and by its name where two share that.
bool HasCountry(const Player& nation);
QString TitleOf(const Player& nation);
QStringList PlainTitles();  // of all, for a list
// In a list that offers nobody first, and then these: 0 when there is no such nation, and back.
int PlaceInList(Symbol name);
Symbol NameInList(int place);
QString FlagOf(const Player& nation);  // a picture's path

// The factions that it can belong to: those of the game, and one of its own that is called as its country.
std::vector<Symbol> FactionsFor(const Player& nation);

}  // namespace Nations
