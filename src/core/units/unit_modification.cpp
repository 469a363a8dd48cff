/*
 * Records changes to a unit as steps and runs or undoes them later. The building methods resolve
 * member names through Bind at once and append to operations_, so a wrong name fails while the
 * list is built, not when it is applied. Apply and Revert then walk the list from first to last,
 * ask each step's condition and hand the unit to the step. The steps reach the unit through its
 * record of members, which lets one list serve many units.
 */
#include "core/units/unit_modification.h"

#include "core/persistence/record.h"
#include "core/units/unit.h"

#include <stdexcept>

namespace {

const Member* Bind(const QString& name) {
    if (const Member* member = Unit::record().find(name)) return member;
    throw std::invalid_argument(("Property or field '" + name + "' not found on Unit").toStdString());
}

// A unit with nothing but its defaults, from which Revert copies the members that were set.
const Unit kBlank;

}  // namespace

QString UnitModification::Operation::TargetName() const {
    return QString::fromLatin1(member->name);
}

void UnitModification::Operation::Apply(Unit& unit) const {
    switch (type) {
        case SetOp:
            // Null text marks a step made with a number. Both forms of Set share SetOp, so this is
            // the only thing that tells them apart.
            if (text.isNull()) {
                member->setNumber(&unit, number);
            } else {
                member->setText(&unit, text);
            }
            break;
        case AddOp:
            member->setNumber(&unit, member->number(&unit) + number);
            break;
        case MultiplyAddOp:
            // The base is read from the unit when the step runs: a base of 100 with factor 0.5
            // adds 50. Revert reads it again, so the sums cancel only while the base holds the
            // same value.
            member->setNumber(&unit, member->number(&unit) + base->number(&unit) * number);
            break;
    }
}

void UnitModification::Operation::Revert(Unit& unit) const {
    if (type == SetOp) {
        member->type->assign(member->in(&unit), member->in(&kBlank));
        return;
    }
    // Negating the number turns a sum into its opposite, so Apply does the work for both kinds of
    // addition; the copy leaves the recorded step as it was.
    Operation inverse = *this;
    inverse.number = -number;
    inverse.Apply(unit);
}

UnitModification& UnitModification::Set(const char* member, double value, Predicate predicate) {
    operations_.push_back({SetOp, Bind(member), std::move(predicate), value, {}, nullptr});
    return *this;
}

UnitModification& UnitModification::Set(const char* member, const QString& value, Predicate predicate) {
    const Member* bound = Bind(member);
    // The value is tried on a throwaway unit, so that text the member rejects throws here and
    // never gets into the list.
    Unit trial;
    if (!bound->setText(&trial, value)) {
        throw std::invalid_argument(("'" + value + "' is no value for " + member).toStdString());
    }
    operations_.push_back({SetOp, bound, std::move(predicate), 0, value, nullptr});
    return *this;
}

UnitModification& UnitModification::Add(const char* member, double amount, Predicate predicate) {
    operations_.push_back({AddOp, Bind(member), std::move(predicate), amount, {}, nullptr});
    return *this;
}

UnitModification& UnitModification::MultiplyAdd(const char* target, const char* base, double factor,
                                                Predicate predicate) {
    const Member* bound = Bind(target);
    operations_.push_back({MultiplyAddOp, bound, std::move(predicate), factor, {}, Bind(base)});
    return *this;
}

static bool IsFor(const UnitModification::Operation& step, const QString& member,
                  std::optional<UnitModification::OperationType> type) {
    // Without a type the step is compared with its own type, which always matches.
    return step.TargetName() == member && step.type == type.value_or(step.type);
}

UnitModification& UnitModification::Remove(const QString& member, std::optional<OperationType> type) {
    std::erase_if(operations_, [&](const Operation& step) { return IsFor(step, member, type); });
    return *this;
}

const UnitModification::Operation* UnitModification::TryGetOperation(
    const QString& member, std::optional<OperationType> type) const {
    for (const Operation& step : operations_) {
        if (IsFor(step, member, type)) return &step;
    }
    return nullptr;
}

void UnitModification::Apply(Unit& unit) const {
    for (const Operation& step : operations_) {
        if (!step.predicate || step.predicate(unit)) step.Apply(unit);
    }
}

void UnitModification::Revert(Unit& unit) const {
    for (const Operation& step : operations_) {
        // The condition is asked anew of the unit as it is now; no answer is kept from Apply.
        if (!step.predicate || step.predicate(unit)) step.Revert(unit);
    }
}
