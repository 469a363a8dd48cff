// The search of the unit editor: a plain word finds units by name, conditions by any of their members.
//
//     Country = Nazi Germany AND Cost >= 200 OR IsCommander = true
//
// Conditions count from left to right, without precedence.
#pragma once

#include "core/persistence/record.h"

struct Unit;

struct UnitsFilterHelper {
    enum class LogicOp { And = 0, Or = 1 };

    struct Condition {
        QString PropertyName;  // in any letter case
        QString Operator;      // ">=", "<=", ">", "<", "=" or "CONTAINS"
        QString RawValue;
    };

    using Units = std::vector<std::shared_ptr<Unit>>;
    static Units Filter(const Units& units, const QString& filter);  // in the order of `units`
    static Condition ParseCondition(const QString& text);

    // None where values of the type can't be compared in that way: then the condition holds for no unit.
    static std::optional<bool> Compare(const void* value, const ValueType& type, const Condition& condition);
};
