// The members who have led a nation of a war in rooms, on any evening.
#pragma once

#include "base/symbol.h"

#include <QString>
#include <QUuid>

#include <memory>
#include <optional>
#include <vector>

class RecordType;

struct Leader {
    static const RecordType& record();

    // None once the host has removed the member, or once he leads another nation since this one was beaten:
    // it is open to other members then.
    std::optional<QUuid> account;
    QString name;  // the member's user name
    Symbol nation;
};

// The member whose own nation it is: he led it first, and had no own one before. Others only stand in for
// him.
const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation);      // or null
Symbol FindOwnNation(const std::vector<std::shared_ptr<Leader>>& leaders, const QUuid& account);  // or empty
