// What the players at a table (table.h) are told in their environment, and what they say.
#pragma once

#include <QString>

inline constexpr char kStates[] = "VARDENHOLD_STATES";  // the folder for each player's game after each round
inline constexpr char kMonkeys[] = "VARDENHOLD_MONKEYS";    // players press whatever they find
inline constexpr char kPictures[] = "VARDENHOLD_PICTURES";  // the folder, for whoever plays in a window
inline constexpr char kLoads[] = "VARDENHOLD_LOADS";  // the save that the host loads after the second round
inline constexpr char kDice[] = "VARDENHOLD_DICE";    // a number: other ones, other orders

inline QString StateFile(const QString& player, int round) {
    return QString("/%1 %2.sav").arg(player).arg(round);
}

// Beside "[Sync] round 3: 00ab...", a line each:
inline constexpr char kCalls[] = "calls";  // how many the battle has had
inline constexpr char kOpens[] = "opens";  // a battle, perhaps another than before
// After each order he gives a unit a name. The others know of the order when they know of that.
inline constexpr char kOrders[] = "orders";  // the unit's number, and the name: his own, and the time
inline constexpr char kIsHeard[] = "heard";  // likewise: it has come back to him
inline constexpr char kIsVoid[] = "void";    // he reads that what he has done doesn't count
inline constexpr char kIsOut[] = "out";      // of the battle, and he didn't want to leave

// He hears:
inline constexpr char kRest[] = "rest";    // give no more orders, only end your turns
inline constexpr char kLeave[] = "leave";  // for good
inline constexpr char kAway[] = "away";    // he sits at another device now, and this one is left alone
