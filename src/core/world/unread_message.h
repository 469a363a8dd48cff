// A message that players have still to read and to close. The game carries it until all have.
#pragma once

#include "base/symbol.h"

#include <QString>

#include <vector>

class RecordType;

struct UnreadMessage {
    static const RecordType& record();

    QString text;                 // as kept words, or as an author has written it; empty for a briefing
    std::vector<Symbol> readers;  // the names of their nations
    // The two nations that the message is about; empty for what a scenario tells.
    QString country, other;
    QString day;  // the day on which the message came, as a kept word
};

enum class MessageKind { Briefing, Story, News };  // scenarios tell stories; news is about nations
MessageKind KindOf(const UnreadMessage& message);
