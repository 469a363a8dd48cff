// What the players at a table (table.h) are told in their environment, and what they say.
#pragma once

#include <QString>

#include <cstdio>

inline constexpr char kStates[] = "VARDENHOLD_STATES";      // the folder for each player's games and calls
inline constexpr char kMonkeys[] = "VARDENHOLD_MONKEYS";    // players press whatever they find
inline constexpr char kPictures[] = "VARDENHOLD_PICTURES";  // the folder, for whoever plays in a window
inline constexpr char kLoads[] = "VARDENHOLD_LOADS";  // the save that the host loads after the second round
inline constexpr char kDice[] = "VARDENHOLD_DICE";    // a number: other ones, other orders

inline void TellTable(const char* word, const QString& more = {}) {
    std::printf("%s %s\n", word, qPrintable(more));
    std::fflush(stdout);
}
// A line each:
inline constexpr char kOpens[] = "opens";  // a battle, perhaps another than before
// "turn 3 Mika7/1:1240 00ab... Mika 3 Finland.sav": the round in which a nation has ended its turn, the call
// that told so in which of the room's battles, what the war came to, and its game. He says it once the room
// knows all that he did until then.
inline constexpr char kTurn[] = "turn";
inline constexpr char kTells[] = "tells";  // what his events did: so many bytes, which leave right after this
// After each order he gives a unit a name. The others know of the order when they know of that.
inline constexpr char kOrders[] = "orders";  // the unit's number, and the name: his own, and the time
inline constexpr char kIsHeard[] = "heard";  // likewise: it has come back to him
inline constexpr char kIsAtWar[] = "war";    // "Finland|Sweden": all know that he has declared it
inline constexpr char kIsVoid[] = "void";    // he reads that what he has done doesn't count
inline constexpr char kIsOut[] = "out";      // of the battle, and he didn't want to leave

// He hears:
inline constexpr char kRest[] = "rest";    // give no more orders, only end your turns
inline constexpr char kLeave[] = "leave";  // for good
inline constexpr char kMenu[] = "menu";    // "menu 40": leave the battle, and come back after so many seconds
inline constexpr char kAway[] = "away";    // he sits at another device now, and this one is left alone

// His role
inline constexpr char kHost[] = "host";
inline constexpr char kGuest[] = "guest";
inline constexpr char kReturns[] = "returns";  // he has played already, perhaps at another device
