// One of the friends of ./dev evenings, a program of its own: what the table tells him, and what he says.
#pragma once

#include "core/persistence/record.h"

// As the table sees him.
struct Whereabouts {
    static const RecordType& record();
    enum Places { Loading, Menu, Lobby, Battle };
    int32_t place = Loading;
    QString room, host;  // the room's name, and who leads it
    int32_t war = 0, turn = 0;
    QString nation;             // that he leads
    std::vector<QString> open;  // in the lobby: nations that he could take
    int32_t ended = 0;          // turns, this evening
    bool isOver = false;        // the war
    bool isAsleep = false;
    bool isAway = false;  // from his device, or for a break
    bool isIdle = false;  // he can only wait
    QString waits;        // what he reads about it
};

// In a battle that has opened
struct FoundBattle {
    static const RecordType& record();
    int32_t war = 0, turn = 0;
    QString scenario, rules;
    std::vector<QString> nations;  // that have a town
    std::vector<QString> units;    // "12 Anna 1767280000000": the number, and the last order's name or none
};

// He hears, a line each:
inline constexpr char kPace[] = "pace";          // "pace 10": how fast time runs
inline constexpr char kGoHome[] = "home";        // by the menu, where he ends the program
inline constexpr char kCloseWindow[] = "close";  // wherever he is
inline constexpr char kBreak[] = "break";        // "break 60": leaves by the menu, and comes back
inline constexpr char kSleep[] = "sleep";        // "sleep 600": nobody is at the device
inline constexpr char kGoBack[] = "back";        // the host loads an older save for all
inline constexpr char kJoin[] = "join";          // "join Anna": he has heard on the phone that she hosts

// He says, beside what stands in seat.h:
inline constexpr char kIs[] = "is";        // Whereabouts, once a second at least
inline constexpr char kFinds[] = "finds";  // FoundBattle
inline constexpr char kDoes[] = "does";    // in words
inline constexpr char kReads[] = "reads";  // in a box
inline constexpr char kErrs[] = "errs";    // his program's log
