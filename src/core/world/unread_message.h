// What somebody has still to read and to close. The game carries it until all have.
#pragma once

#include "base/symbol.h"

#include <QString>

#include <vector>

class RecordType;

struct UnreadMessage {
    static const RecordType& record();

    QString text;                 // in kept words, or as an author has written it; none of a briefing
    std::vector<Symbol> readers;  // the names of their nations
    QString country, other;       // between which something has come to pass; none for what a scenario tells
    QString day;                  // on which it came, as a kept word
};
