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

// Whose own it is: each has the first nation that he led before all others. None if it is nobody's.
const Leader* FindOwner(const std::vector<std::shared_ptr<Leader>>& leaders, Symbol nation);
