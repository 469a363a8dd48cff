/*
 * Turns the search text into a list of tests and runs them over the units. Filter() has Compile()
 * split the text at AND and OR; ParseCondition() cuts each piece into member, operator and value,
 * and the member is looked up once, before any unit is tested. Compare() picks the comparison by
 * the type of the value and gives an empty result where the operator doesn't suit it.
 * ConditionTest takes that as false and logs it once.
 */
#include "editor/content/units_filter_helper.h"

#include "base/log.h"
#include "core/units/unit.h"
#include "i18n/localization_manager.h"
#include "i18n/phrases.h"

#include <QRegularExpression>

#include <cmath>
#include <cstring>

namespace {

using Helper = UnitsFilterHelper;

// A condition whose member has been looked up.
struct ConditionTest {
    Helper::LogicOp joiner;  // joins the condition to those before it
    Helper::Condition condition;
    const Member* member = nullptr;
    bool isAboutMods = false;  // the member is worked out and not stored
    // Whether an error in the condition was reported, which is done once for all units: the list follows
    // every key.
    bool wasReported = false;

    // Not const, because it notes in wasReported that the warning was given.
    bool Holds(const Unit& unit) {
        const bool isModded = isAboutMods && unit.IsModded();
        // A name that belongs to no member makes the condition false for each unit, without a
        // warning.
        if (!isAboutMods && !member) return false;
        const ValueType& type = isAboutMods ? ValueTypeOf<bool>() : *member->type;
        auto holds = Helper::Compare(isAboutMods ? &isModded : member->in(&unit), type, condition);
        // An empty result doesn't equal false, so the translated name is tried just where the
        // stored name was compared and didn't match.
        if (holds == false && member && !qstrcmp(member->name, "Name") && condition.Operator == "CONTAINS") {
            // The list shows names in the author's language, so the search finds these too.
            holds = IsFoundBy(condition.RawValue, Unit::TryTranslateUnitName(unit.Name));
        }
        // The exchange sets the flag and returns its old value: the first unit without a result
        // logs, the later ones stay silent.
        if (!holds && !std::exchange(wasReported, true)) {
            Log::Warning("FilterHelper: unsupported compare for " + type.cppName() + ' ' +
                         condition.Operator);
        }
        return holds.value_or(false);
    }
};

const Member* FindProperty(const QString& name) {
    for (const Member& member : Unit::record().storedMembers()) {
        if (name.compare(QLatin1StringView(member.name), Qt::CaseInsensitive) == 0) return &member;
    }
    return nullptr;
}

std::vector<ConditionTest> Compile(const QString& filter) {
    // A joiner needs blanks on both sides: Landing stays whole, while Tank and Truck becomes two
    // conditions. The text arrives trimmed, so an AND at its very end is no joiner and stays part
    // of the last condition.
    static const QRegularExpression kJoiner(
        "\\s+(AND|OR)\\s+",
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::UseUnicodePropertiesOption);
    std::vector<ConditionTest> tests;
    // The first condition counts as joined by And, which fits the true that Filter() starts from:
    // true && holds is just holds.
    Helper::LogicOp joiner = Helper::LogicOp::And;
    const auto add = [&](const QString& text) {
        ConditionTest test{joiner, Helper::ParseCondition(text)};
        test.member = FindProperty(test.condition.PropertyName);
        test.isAboutMods = test.condition.PropertyName.compare("IsModded", Qt::CaseInsensitive) == 0;
        tests.push_back(std::move(test));
    };
    qsizetype from = 0;
    for (auto found = kJoiner.globalMatch(filter); found.hasNext();) {
        const QRegularExpressionMatch match = found.next();
        add(filter.mid(from, match.capturedStart() - from));
        // Set after the piece before the joiner was added, since a joiner belongs to the condition
        // that follows it.
        joiner = match.captured(1).compare("OR", Qt::CaseInsensitive) == 0 ? Helper::LogicOp::Or
                                                                           : Helper::LogicOp::And;
        from = match.capturedEnd();
    }
    add(filter.mid(from));
    return tests;
}

// A number as the player's language writes it, or with a point.
std::optional<double> ReadNumber(const QString& text) {
    bool isRead = false;
    // The player's language goes first, so it decides the meaning of a text that both ways could
    // read.
    double number = LocalizationManager::GetCultureInfo().toDouble(text, &isRead);
    if (!isRead) number = QLocale::c().toDouble(text, &isRead);
    return isRead ? std::optional(number) : std::nullopt;
}

// A value that isn't a number makes the condition false, not unsupported, so nothing is logged.
// CONTAINS on a number ends as false in the same way.
bool CompareNumbers(double value, const Helper::Condition& condition) {
    const std::optional<double> number = ReadNumber(condition.RawValue);
    if (!number) return false;
    if (condition.Operator == ">=") return value >= *number;
    if (condition.Operator == "<=") return value <= *number;
    if (condition.Operator == ">") return value > *number;
    if (condition.Operator == "<") return value < *number;
    // The margin absorbs rounding: a double worked out as 0.1 + 0.2 still equals 0.3.
    return condition.Operator == "=" && std::abs(value - *number) < 1e-9;
}

}  // namespace

Helper::Units UnitsFilterHelper::Filter(const Units& units, const QString& filter) {
    const QString text = filter.trimmed();
    if (text.isEmpty()) return units;
    std::vector<ConditionTest> tests = Compile(text);
    Units found;
    for (const std::shared_ptr<Unit>& unit : units) {
        bool isWanted = true;
        // Taken by reference, so that wasReported lasts from one unit to the next.
        for (ConditionTest& test : tests) {
            const bool holds = test.Holds(*unit);
            // A AND B OR C gives (A and B) or C, while A OR B AND C gives (A or B) and C.
            isWanted = test.joiner == LogicOp::Or ? isWanted || holds : isWanted && holds;
        }
        if (isWanted) found.push_back(unit);
    }
    return found;
}

Helper::Condition UnitsFilterHelper::ParseCondition(const QString& text) {
    const auto part = [&](qsizetype at, qsizetype length, const QString& name) {
        // In "Cost >= 200" the sign stands at 5 and is 2 long: left(5) gives the name and mid(7)
        // the value, both then trimmed.
        return Condition{text.left(at).trimmed(), name, text.mid(at + length).trimmed()};
    };
    // The longer signs are tried first, wherever they stand in the text.
    for (const char* sign : {">=", "<=", ">", "<", "="}) {
        if (const qsizetype at = text.indexOf(sign); at >= 0) return part(at, qsizetype(strlen(sign)), sign);
    }
    // The blanks are part of the word, so it has to stand between a member and a value. Text with
    // neither a sign nor this word is searched for in the names as a whole.
    const QString word = " contains ";
    const qsizetype at = text.indexOf(word, 0, Qt::CaseInsensitive);
    return at >= 0 ? part(at, word.size(), "CONTAINS") : Condition{"Name", "CONTAINS", text.trimmed()};
}

std::optional<bool> UnitsFilterHelper::Compare(const void* value, const ValueType& type,
                                               const Condition& condition) {
    // A null value matches nothing, whatever the operator, and isn't reported as unsupported.
    if (type.isNull(value)) return false;
    if (type.isNumber()) return CompareNumbers(type.number(value), condition);
    const bool isEqual = condition.Operator == "=";
    const QString wanted = condition.RawValue.toLower();
    // Other words, such as yes, fall through to the empty result.
    if (type.kind == ValueType::Kind::Bool && isEqual && (wanted == "true" || wanted == "false")) {
        return (type.number(value) != 0) == (wanted == "true");
    }
    if (type.kind == ValueType::Kind::Text || type.kind == ValueType::Kind::Word) {
        const QString text = type.text(value);
        if (isEqual) return text.compare(condition.RawValue, Qt::CaseInsensitive) == 0;
        if (condition.Operator == "CONTAINS") return text.contains(condition.RawValue, Qt::CaseInsensitive);
    }
    return std::nullopt;
}
