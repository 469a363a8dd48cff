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

    std::optional<QUuid> account;  // none once he was removed: his nation stays open to the others
    QString name;                  // of the account
    Symbol nation;
};

// A nation is the own one of whoever led it first, unless he had one already; others only stand in for him.
const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation);      // or none
Symbol FindOwnNation(const std::vector<std::shared_ptr<Leader>>& leaders, const QUuid& account);  // or empty
