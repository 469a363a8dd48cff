// What one of the friends of ./dev evenings has in mind for an evening, and what befalls him. Drawn by
// chance, or read from a file: ./dev evenings prints them.
#pragma once

#include "core/persistence/record.h"
#include "dice.h"

#include <set>
#include <span>

struct EveningPlan {
    static const RecordType& record();
    int32_t evening = 1;
    QString name;
    int32_t device = 1;
    int32_t comes = 0;  // seconds after the evening has begun
    QString way;        // name of the way to the others (way_in.h)
    QString scenario;   // of the friends' war
    QString instead;    // scenario to which a host changes in the lobby once a friend is there
    enum Nations { Own, Anothers, NoneYet, None };  // Anothers: stands in for a friend who is late
    int32_t nation = Own;
    QString usual;  // nation that the friend has led first
    enum Answers { Yes, No, Late };
    int32_t answer = Yes;          // to the first question that the game asks by itself
    QString mishap;                // name of what befalls the friend, or none
    int32_t after = 0;             // seconds in the lobby or the battle until the mishap
    int32_t lasts = 0;             // seconds
    QString home;                  // name of the way home
    int32_t turns = 1;             // that the friend wants to play
    int32_t dice = 0;              // seed of all else that the friend decides
    std::vector<QString> friends;  // whom a host awaits in the lobby
    int32_t patience = 70;         // seconds that a host awaits these friends
    bool locks = false;            // a host locks his room with the friends' password
};

struct Mishap {
    const char* name;
    int chance;  // in a hundred evenings
    bool isInLobby;
    const char* word;       // what the friend's program hears (companion.h); null: the program is killed
    int least, most;        // seconds that the mishap lasts
    bool isForAll = false;  // befalls all in the room together
    bool isHosts = false;   // befalls only the host
};
std::span<const Mishap> Mishaps();

struct WayHome {
    const char* name;
    int chance;
    const char* word;  // what the friend's program hears; null: the program is killed
};
std::span<const WayHome> WaysHome();

template <typename Row>
const Row* FindNamed(std::span<const Row> rows, const QString& name) {
    const auto found = std::ranges::find_if(rows, [&](const Row& row) { return name == row.name; });
    return found == rows.end() ? nullptr : &*found;
}

// The plans of all who come on that evening. Friends who have `played` go on with their war; when nobody has,
// they begin another.
std::vector<EveningPlan> DrawPlans(Dice dice, const std::vector<QString>& names, int evening,
                                   const std::set<QString>& played);
