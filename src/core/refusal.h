// Why something can't be done now. Each order has a question beside it that answers with a Refusal: buttons,
// keys, the computer player and the order itself all ask the same.
#pragma once

#include <QString>

struct Refusal {
    const char* reason = nullptr;  // the key of the text that says why not
    int limit = 0;  // the number that the text shows as {0}, or as a number of units at its end, if any

    bool isGiven() const { return reason != nullptr; }
    QString text() const;  // what the player reads
};
