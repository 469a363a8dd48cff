// Values as numbers and as text.
#include "base/numbers.h"
#include "core/persistence/record.h"

namespace {

using Kind = ValueType::Kind;

// Calls `use` with a reference to the number at `value`, in the C++ type of that kind.
template <typename Value, typename Use>
auto WithNumber(Kind kind, Value* value, Use use) {
    // The argument only tells the type: as(int8_t()) gives a reference to the stored value as
    // int8_t, const if `value` is.
    const auto as = [value]<typename N>(N) -> auto& {
        if constexpr (std::is_const_v<Value>) {
            return *static_cast<const N*>(value);
        } else {
            return *static_cast<N*>(value);
        }
    };
    switch (kind) {
        case Kind::Bool:
            return use(as(bool()));
        case Kind::Int8:
            return use(as(int8_t()));
        case Kind::UInt8:
            return use(as(uint8_t()));
        case Kind::Int16:
            return use(as(int16_t()));
        case Kind::UInt16:
            return use(as(uint16_t()));
        case Kind::Int32:
            return use(as(int32_t()));
        case Kind::UInt32:
            return use(as(uint32_t()));
        case Kind::Int64:
            return use(as(int64_t()));
        case Kind::UInt64:
            return use(as(uint64_t()));
        case Kind::Float:
            return use(as(float()));
        // Any kind not listed is treated as a double, so callers must first make sure that the
        // value is a number or a truth value.
        default:
            return use(as(double()));
    }
}

bool IsNumberOrTruth(const ValueType& type) {
    return type.isNumber() || type.kind == Kind::Bool;
}

// Takes at most one sign and then only the digits 0 to 9. An empty text, a lone "-" and digits of
// other scripts are refused.
bool IsWholeNumber(const QString& text) {
    const QStringView digits = QStringView(text).mid(text.startsWith('-') || text.startsWith('+') ? 1 : 0);
    return !digits.isEmpty() &&
           std::all_of(digits.begin(), digits.end(), [](QChar c) { return c >= u'0' && c <= u'9'; });
}

// Leaves out what Qt reads beside digits: "inf", "nan".
bool IsDecimalNumber(const QString& text) {
    return std::all_of(text.begin(), text.end(),
                       [](QChar c) { return QStringView(u"0123456789.+-eE").contains(c); });
}

// The result doesn't depend on the system's language: the decimal mark is a point and the exponent
// a capital E, as in "1E+20".
QString FloatText(double value, int digits) {
    if (std::isnan(value)) return QStringLiteral("NaN");
    if (std::isinf(value)) return value < 0 ? QStringLiteral("-Infinity") : QStringLiteral("Infinity");
    return QString::number(value, 'g', digits).replace('e', 'E');
}

QString EnumText(const ValueType& type, const void* value) {
    // An enumeration is stored as its element type, which reads the number.
    const auto number = int32_t(type.element->number(value));
    if (type.names) {
        for (const auto& [name, named] : type.names->values) {
            // If several names share a number, the first in the list is used. A number without a
            // name is written in digits.
            if (named == number) return QLatin1String(name);
        }
    }
    return QString::number(number);
}

// With names Land = 0 and Sea = 1, both "sea" and "1" set 1, while "7" is refused and leaves the
// value as it was. Without a list of names, any number that fits the element type is taken.
bool SetEnumText(const ValueType& type, void* value, const QString& text) {
    if (!type.names) return type.element->setText(value, text);
    bool isNumber = false;
    const qlonglong number = text.toLongLong(&isNumber);
    for (const auto& [name, named] : type.names->values) {
        if (isNumber ? number == named : text.compare(QLatin1String(name), Qt::CaseInsensitive) == 0) {
            type.element->setNumber(value, named);
            return true;
        }
    }
    return false;
}

bool SetBoolText(void* value, const QString& text) {
    const bool isTrue = text == "1" || text.compare("True", Qt::CaseInsensitive) == 0;
    // Anything but these four spellings is refused before the value is touched.
    if (!isTrue && text != "0" && text.compare("False", Qt::CaseInsensitive) != 0) return false;
    *static_cast<bool*>(value) = isTrue;
    return true;
}

bool SetNumberText(const ValueType& type, void* value, QString text, ValueType::DecimalMark mark) {
    return WithNumber(type.kind, value, [&](auto& number) {
        using N = std::decay_t<decltype(number)>;
        bool isRead = false;
        if constexpr (std::is_floating_point_v<N>) {
            // "1,5" is read as 1.5. "1,234.5" turns into "1.234.5" and is refused, as a comma is
            // never taken to separate thousands.
            if (mark == ValueType::PointOrComma) text.replace(',', '.');
            const double read = text.toDouble(&isRead);  // knows no group separators
            isRead = isRead && IsDecimalNumber(text);
            if (isRead) number = N(read);
        } else if (IsWholeNumber(text)) {
            const qlonglong read = text.toLongLong(&isRead);
            // "300" is refused for a UInt8 instead of wrapping round to 44. std::in_range doesn't
            // accept bool, for which this code is compiled too, so uint8_t stands in there.
            isRead = isRead && std::in_range<std::conditional_t<std::is_same_v<N, bool>, uint8_t, N>>(read);
            if (isRead) number = N(read);
        }
        // Still false for a whole-number type when the text isn't one, such as "1.5". The stored
        // number changes only when reading succeeds.
        return isRead;
    });
}

}  // namespace

// Kinds that are no numbers give 0. Whole numbers of 64 bits may lose their last digits, since a
// double is exact only up to 2^53.
double ValueType::number(const void* value) const {
    if (kind == Kind::Enumeration) return element->number(value);
    if (!IsNumberOrTruth(*this)) return 0;
    return WithNumber(kind, value, [](auto number) { return double(number); });
}

void ValueType::setNumber(void* value, double number) const {
    if (kind == Kind::Enumeration) return element->setNumber(value, number);
    if (!IsNumberOrTruth(*this)) return;
    WithNumber(kind, value, [number](auto& stored) {
        using N = std::decay_t<decltype(stored)>;
        if constexpr (std::is_same_v<N, bool>) {
            // Any number but 0 is true, so 0.5 is true and isn't rounded first.
            stored = number != 0;
        } else if constexpr (std::is_floating_point_v<N>) {
            stored = N(number);
        } else {
            stored = RoundHalfEven<N>(number);
        }
    });
}

QString ValueType::text(const void* value) const {
    switch (kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? QStringLiteral("True") : QStringLiteral("False");
        case Kind::Float:
            // Seven digits hide what the change to double brings to light: 0.1f is about
            // 0.100000001 as a double and is written "0.1".
            return FloatText(double(*static_cast<const float*>(value)), 7);
        case Kind::Double:
            return FloatText(*static_cast<const double*>(value), 15);
        case Kind::Text:
            return *static_cast<const QString*>(value);
        case Kind::Word:
            return static_cast<const Symbol*>(value)->text();
        case Kind::Char:
            return QChar(*static_cast<const char16_t*>(value));
        case Kind::Decimal:
            return static_cast<const Decimal*>(value)->toText();
        case Kind::TimeSpan:
            return QString::number(static_cast<const TimeSpan*>(value)->ticks);
        case Kind::Date:
            return static_cast<const Date*>(value)->toIsoText();
        case Kind::Guid:
            return static_cast<const QUuid*>(value)->toString(QUuid::WithoutBraces);
        case Kind::Enumeration:
            return EnumText(*this, value);
        case Kind::Nullable: {
            // A null from the holder means that the value is absent, which gives a null text.
            // setText refuses such a text and changes nothing.
            const void* held = holder->get(value);
            return held ? element->text(held) : QString();
        }
        default:
            // Kinds without a text form, such as lists and records, give a null text.
            if (!isNumber()) return {};
            return WithNumber(kind, value, [](auto number) { return QString::number(number); });
    }
}

bool ValueType::setText(void* value, const QString& raw, DecimalMark mark) const {
    // Null and empty differ here: an empty text that isn't null can still be stored as a text or
    // word, while numbers refuse it.
    if (raw.isNull()) return false;
    const QString text = raw.trimmed();
    switch (kind) {
        case Kind::Bool:
            return SetBoolText(value, text);
        case Kind::Text:
            *static_cast<QString*>(value) = text;
            return true;
        case Kind::Word:
            *static_cast<Symbol*>(value) = Symbol(text);
            return true;
        case Kind::Enumeration:
            return SetEnumText(*this, value, text);
        case Kind::Nullable: {
            // The text is first read into a value made for the purpose. The holder is filled only
            // after that succeeds, so a bad text leaves an absent value absent and a present one
            // unchanged.
            const auto held = element->create();
            if (!element->setText(held.get(), text, mark)) return false;
            element->assign(holder->fill(value), held.get());
            return true;
        }
        default:
            return isNumber() && SetNumberText(*this, value, text, mark);
    }
}
