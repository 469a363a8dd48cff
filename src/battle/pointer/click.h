// What a click or a tap on the map means. It means one thing: an attack, a choice or a move.
#pragma once

#include "host/key_code.h"

class TileGO;
class UnitGO;
struct Tile;
struct Unit;

struct Click {
    TileGO& hex;
    UnitGO* unit;  // whose counter is seen there
    // The player may have given each of these a key of its own. A finger means them all.
    bool attacks = true;
    bool selects = true;
    bool moves = true;
};

void Obey(const Click& click);
// The hex where the unit really goes when it is sent to `hex`. Most port towns lie ashore: a ship goes to
// their harbour instead.
TileGO& FindPlaceFor(const Unit& unit, TileGO& hex);
// Shows why the unit won't get there in any number of turns, or not from a stop on its way. False when it
// will.
bool TellOfClosedWay(const UnitGO& unitGO, const TileGO& hex, const Tile* stop = nullptr);
bool IsForOrders(KeyCode key);  // with a unit selected such a key means nothing else
