// What the programs of the players at a table (table.h) read in their environment, hear and say.
#pragma once

#include <QString>

#include <cstdio>

inline constexpr char kStates[] = "VARDENHOLD_STATES";      // the folder for each player's games and calls
inline constexpr char kMonkeys[] = "VARDENHOLD_MONKEYS";    // players press whatever they find
inline constexpr char kPictures[] = "VARDENHOLD_PICTURES";  // the folder for pictures; all play in windows
inline constexpr char kLoads[] = "VARDENHOLD_LOADS";  // the save that the host loads after the second round
inline constexpr char kDice[] = "VARDENHOLD_DICE";    // a number: another one brings other orders

inline void TellTable(const char* word, const QString& more = {}) {
    std::printf("%s %s\n", word, qPrintable(more));
    std::fflush(stdout);
}
// The program says, a line each:
inline constexpr char kOpens[] = "opens";  // a battle has opened, perhaps another than before
// "turn 3 Mika7/1:1240 00ab... Mika 3 Finland.sav": the round in which a nation has ended its turn; the room,
// its battle and the number of the call that told so; a digest of the war; the file with the game. Said once
// the room knows all that this device did until then.
inline constexpr char kTurn[] = "turn";
inline constexpr char kTells[] = "tells";  // so many bytes leave right after this: what the events did
// Before each order the player gives a unit a name. Devices that know the name know all earlier orders.
inline constexpr char kOrders[] = "orders";  // the unit's number, and the name: the player's and the time
inline constexpr char kIsHeard[] = "heard";  // likewise: the room has sent the name back
inline constexpr char kIsAtWar[] = "war";  // "Finland|Sweden": the room knows that the player has declared it
inline constexpr char kIsVoid[] = "void";  // the player reads that what he has done doesn't count
// The player reads that friends play an older save. His orders from before that time may be missing.
inline constexpr char kIsUndone[] = "undone";
inline constexpr char kIsOut[] = "out";  // the player is out of the battle, and didn't want to leave

// The program hears:
inline constexpr char kRest[] = "rest";    // give no more orders, only end your turns
inline constexpr char kLeave[] = "leave";  // leave the room for good
inline constexpr char kMenu[] = "menu";    // "menu 40": leave the battle, and come back after so many seconds
inline constexpr char kAway[] = "away";  // the player sits at another device now, and this one is left alone

// The player's role
inline constexpr char kHost[] = "host";
inline constexpr char kGuest[] = "guest";
inline constexpr char kReturns[] = "returns";  // has played already, perhaps at another device
