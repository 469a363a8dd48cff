// Who has led a nation of a war in rooms, on any evening.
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

    // None once he was removed, or leads another since this one was beaten: it stays open to the others.
    std::optional<QUuid> account;
    QString name;  // of the account
    Symbol nation;
};

// A nation is the own one of whoever led it first, unless he had one already; others only stand in for him.
const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation);      // or none
Symbol FindOwnNation(const std::vector<std::shared_ptr<Leader>>& leaders, const QUuid& account);  // or empty
