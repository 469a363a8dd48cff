// What ./dev two tells the players that it starts, in their environment.
#pragma once

inline constexpr char kStates[] = "VARDENHOLD_STATES";  // the folder for each player's game after each round
inline constexpr char kMonkeys[] = "VARDENHOLD_MONKEYS";    // players press whatever they find
inline constexpr char kPictures[] = "VARDENHOLD_PICTURES";  // the folder, for whoever plays in a window
inline constexpr char kLoads[] = "VARDENHOLD_LOADS";  // the save that the host loads after the second round
