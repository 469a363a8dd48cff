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
    int32_t comes = 0;  // so many seconds after the first
    QString way;        // on which he comes to the others (way_in.h)
    QString scenario;   // that he hosts, if he does
    QString instead;    // another, to which he changes in the lobby once somebody is there
    enum Nations { Own, Anothers, NoneYet, None };  // another's: he stands in for whoever is late
    int32_t nation = Own;
    QString usual;  // that he has led first, as he remembers
    enum Answers { Yes, No, Late };
    int32_t answer = Yes;          // to the first question that he hasn't asked for
    QString mishap;                // by its name, or none
    int32_t after = 0;             // seconds in the place where it befalls him
    int32_t lasts = 0;             // seconds
    QString home;                  // how he goes there
    int32_t turns = 1;             // that he wants to play
    int32_t dice = 0;              // whatever else he decides
    std::vector<QString> friends;  // whom he awaits in the lobby
    int32_t patience = 70;         // for so many seconds, if he hosts it
    bool locks = false;            // what he hosts, with the friends' password
};

struct Mishap {
    const char* name;
    int chance;  // in a hundred evenings
    bool isInLobby;
    const char* word;  // that his program hears (companion.h); without one it is killed
    int least, most;   // seconds that it lasts
    bool isForAll = false;
    bool isHosts = false;
};
std::span<const Mishap> Mishaps();

struct WayHome {
    const char* name;
    int chance;
    const char* word;  // likewise
};
std::span<const WayHome> WaysHome();

template <typename Row>
const Row* FindNamed(std::span<const Row> rows, const QString& name) {
    const auto found = std::ranges::find_if(rows, [&](const Row& row) { return name == row.name; });
    return found == rows.end() ? nullptr : &*found;
}

// Whoever comes on that evening. Those who have `played` go on with their war; with none of them they begin
// another.
std::vector<EveningPlan> DrawPlans(Dice dice, const std::vector<QString>& names, int evening,
                                   const std::set<QString>& played);
