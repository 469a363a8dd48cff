// Changes to a unit as a list of steps: what an option or a transport makes of it.
//
//     UnitModification().Set("IsHorsed", true).Set("MaxMP", 3).Add("Cost", 50).Apply(unit);
//
// A step that names no member of Unit, or a value that the member can't take, throws std::invalid_argument.
#pragma once

#include <QString>

#include <functional>
#include <optional>
#include <vector>

struct Member;
struct Unit;

class UnitModification {
  public:
    using Predicate = std::function<bool(const Unit&)>;  // an empty one holds always
    enum OperationType { SetOp, AddOp, MultiplyAddOp };

    struct Operation {
        OperationType type;
        const Member* member;
        Predicate predicate;
        double number = 0;             // the value, the amount or the factor
        QString text;                  // the value of a member that is no number
        const Member* base = nullptr;  // what the factor multiplies

        QString TargetName() const;
        void Apply(Unit& unit) const;
        // Undoes a sum; a member that was set goes to its type's default, not to what it held before.
        void Revert(Unit& unit) const;
    };

    UnitModification& Set(const char* member, double value, Predicate predicate = {});
    UnitModification& Set(const char* member, const QString& value, Predicate predicate = {});
    UnitModification& Add(const char* member, double amount, Predicate predicate = {});
    UnitModification& MultiplyAdd(const char* target, const char* base, double factor,
                                  Predicate predicate = {});

    // Steps of any type, when none is given.
    UnitModification& Remove(const QString& member, std::optional<OperationType> type = {});
    const Operation* TryGetOperation(const QString& member,
                                     std::optional<OperationType> type = {}) const;  // the first, or none

    // Both run the steps in their order; each condition is asked when its step's turn comes.
    void Apply(Unit& unit) const;
    void Revert(Unit& unit) const;

  private:
    std::vector<Operation> operations_;
};
