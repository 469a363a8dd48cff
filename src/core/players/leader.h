// Who has led a nation of a war in rooms, on any evening.
#pragma once

#include "base/symbol.h"

#include <QString>
#include <QUuid>

#include <optional>

class RecordType;

struct Leader {
    static const RecordType& record();

    std::optional<QUuid> account;  // none once he was removed: his nation stays open to the others
    QString name;                  // of the account
    Symbol nation;
};
