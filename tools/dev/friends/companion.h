// One of the friends of ./dev evenings, in a program of its own: what the table (table.h) tells this program,
// and what the program says.
#pragma once

#include "core/persistence/record.h"

// Where a friend is, and what the screen tells him there
struct Whereabouts {
    static const RecordType& record();
    enum Places { Loading, Menu, Lobby, Battle };
    int32_t place = Loading;
    QString room, host;  // the room's name, and who leads it
    int32_t war = 0, turn = 0;
    QString nation;             // that the friend leads
    std::vector<QString> open;  // in the lobby: nations that the friend could take
    int32_t ended = 0;          // turns that the friend has ended this evening
    bool isOver = false;        // the war
    bool isAsleep = false;
    bool isAway = false;  // the friend is asleep, or takes a break
    bool isIdle = false;  // the friend can only wait
    QString waits;        // texts that say what the friend waits for
};

// What a friend finds in a battle that has opened
struct FoundBattle {
    static const RecordType& record();
    Date opened;  // later saves are the battle's own
    int32_t war = 0, turn = 0;
    QString scenario, rules;
    std::vector<QString> nations;  // that have a town
    std::vector<QString> units;    // "12 Anna 1767280000000": number, and name by the last order
};

// The program hears, a line each:
inline constexpr char kPace[] = "pace";          // "pace 10": how fast time runs
inline constexpr char kGoHome[] = "home";        // leave by the menu, and end the program there
inline constexpr char kCloseWindow[] = "close";  // close the window, wherever the friend is
inline constexpr char kBreak[] = "break";  // "break 60": leave by the menu, and come back after 60 seconds
inline constexpr char kSleep[] = "sleep";  // "sleep 600": nobody is at the device for 600 seconds
inline constexpr char kGoBack[] = "back";  // load an older save for all, as the host
inline constexpr char kJoin[] = "join";    // "join Anna": she has called to say that she hosts

// The program says, besides the words of seat.h:
inline constexpr char kIs[] = "is";        // Whereabouts, once a second at least
inline constexpr char kFinds[] = "finds";  // FoundBattle
inline constexpr char kDoes[] = "does";    // what the friend does, in words
inline constexpr char kReads[] = "reads";  // a text of a message, a question or the news
inline constexpr char kErrs[] = "errs";    // an error in the program's log
