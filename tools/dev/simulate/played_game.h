// The result of a war that was played without a window, for tools that start such wars.
#pragma once

#include <QString>

#include <cstdint>
#include <vector>

class RecordType;

// What happens to a person between two of his turns without an order of his.
struct Surprise {
    static const RecordType& record();
    QString ToText() const { return isTold ? what + " (told)" : what; }

    QString what;             // what happened, with its date
    bool isTold = false;      // a message of those days names who is concerned
    bool takesTowns = false;  // the person's towns go to a nation that hasn't conquered them
};

struct PlayedGame {
    static const RecordType& record();

    QString winner = "failed";  // "nobody", or the sides that have won
    int32_t round = 0;          // the last one
    int32_t townsTaken = 0;
    std::vector<QString> complaints;
    std::vector<Surprise> surprises;  // where `GameToPlay::person` is given
    std::vector<QString> digests;     // one for each round
    std::vector<int32_t> incomes;     // of the person, one for each turn
    int32_t infantryPrice = 0;        // for the person
};

struct GameToPlay {
    QString name;
    int rounds = 0;
    uint64_t seed = 1;
    QString levels{};  // of the computer players
    QString person{};  // a country that all others take for a person's, or none
};
PlayedGame PlayApart(const GameToPlay& game);  // in a program of its own
