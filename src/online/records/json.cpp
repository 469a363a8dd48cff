/*
 * Turns values into JSON text and back by walking their type descriptions instead of code for each
 * record. Writing starts in WriteValue and reading in ReadValue; both branch on the kind of the
 * type and call themselves again through the record and list helpers, so nesting follows the
 * types. Writers append to one shared byte array. Readers fill the value in place and hand the
 * first failure straight up, which leaves whatever was filled before it.
 */
#include "online/records/json.h"

#include "online/records/utc.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QJsonValue>

namespace {

using Kind = ValueType::Kind;

// Works on the UTF-8 bytes, not on characters: the bytes of a letter beyond ASCII are all 0x80 or
// more, so none is taken for a quote, a backslash or a control character, and they go out
// unchanged.
void WriteText(const QString& text, QByteArray& out) {
    out += '"';
    for (const char c : text.toUtf8()) {
        if (c == '"' || c == '\\') {
            out += '\\';
            out += c;
        } else if (uchar(c) < 0x20) {
            out += "\\u00" + QByteArray::number(c, 16).rightJustified(2, '0');
        } else {
            out += c;
        }
    }
    out += '"';
}

// A record may hold JSON of its own, which goes as it is.
bool IsObject(const ValueType& type) {
    return *type.cppType == typeid(QJsonObject);
}

// Declared ahead because records and lists write their parts through it, while it calls them in
// turn.
void WriteValue(const ValueType& type, const void* value, QByteArray& out);

// `before` is the opening brace until a member has been written and a comma from then on, so it
// serves as separator and as the sign of an empty record.
void WriteRecord(const RecordType& record, const void* value, QByteArray& out) {
    char before = '{';
    for (const Member& member : record.storedMembers()) {
        out += before;
        out += '"' + QByteArray(member.name) + "\":";
        WriteValue(*member.type, member.in(value), out);
        before = ',';
    }
    // Without members the opening brace was never written, so both braces are due here.
    out += before == '{' ? "{}" : "}";
}

// The items are reached by address alone: from the first one, each step adds the stride in bytes.
// An empty list gives "[]".
void WriteList(const ValueType& type, const void* value, QByteArray& out) {
    const char* item = static_cast<const char*>(type.items->first(value));
    const size_t count = type.items->count(value);
    out += '[';
    for (size_t i = 0; i < count; i++, item += type.items->stride) {
        if (i > 0) out += ',';
        WriteValue(*type.element, item, out);
    }
    out += ']';
}

void WriteValue(const ValueType& type, const void* value, QByteArray& out) {
    // Asked before the kind, so that no case below has to deal with a value that counts as null.
    if (type.isNull(value)) {
        out += "null";
        return;
    }
    switch (type.kind) {
        case Kind::Bool:
            out += *static_cast<const bool*>(value) ? "true" : "false";
            return;
        case Kind::Bytes:
            // Base64 uses only letters, digits, "+", "/" and "=", so this text needs no escaping
            // and can skip WriteText.
            out += '"' + static_cast<const QByteArray*>(value)->toBase64() + '"';
            return;
        case Kind::Date:
            out += '"' + UtcText(*static_cast<const Date*>(value)).toLatin1() + '"';
            return;
        case Kind::Enumeration:
            out += QByteArray::number(int32_t(type.number(value)));
            return;
        case Kind::Structure:
            WriteRecord(type.record(), value, out);
            return;
        case Kind::Nullable:
            WriteValue(*type.element, type.holder->get(value), out);
            return;
        case Kind::List:
        case Kind::Array:
            WriteList(type, value, out);
            return;
        default:
            if (IsObject(type)) {
                // Must be asked before the number and text branches, which would treat the object
                // as a single value.
                out += QJsonDocument(*static_cast<const QJsonObject*>(value)).toJson(QJsonDocument::Compact);
            } else if (type.isNumber()) {
                out += type.text(value).toLatin1();
            } else {
                WriteText(type.text(value), out);
            }
    }
}

bool ReadValue(const ValueType& type, void* value, const QJsonValue& json);

// Goes by the keys of the text, not by the members: a key that no member has is passed over
// without an error, and a member without a key keeps its value. Keys that differ only in case,
// such as "Id" and "id", are read one after the other into the same member.
bool ReadRecord(const RecordType& record, void* value, const QJsonValue& json) {
    if (!json.isObject()) return false;
    const QJsonObject object = json.toObject();
    for (auto entry = object.begin(); entry != object.end(); ++entry) {
        for (const Member& member : record.storedMembers()) {
            if (entry.key().compare(QLatin1String(member.name), Qt::CaseInsensitive) != 0) continue;
            if (!ReadValue(*member.type, member.in(value), entry.value())) return false;
        }
    }
    return true;
}

// A null reads as a list without items, since toArray gives an empty array for it. Any other value
// that is no array is refused before the list is touched.
bool ReadList(const ValueType& type, void* value, const QJsonValue& json) {
    if (!json.isArray() && !json.isNull()) return false;
    const QJsonArray array = json.toArray();
    constexpr qsizetype kMost = 10'000;  // each item takes more room here than in the text
    // Has to come before the resize, which takes the room for all items at once. 10000 items still
    // pass, 10001 don't. The bound holds for each list by itself, also for lists within lists.
    if (array.size() > kMost) return false;
    char* item = static_cast<char*>(type.items->resize(value, size_t(array.size()), 1));
    for (const QJsonValue& one : array) {
        if (!ReadValue(*type.element, item, one)) return false;
        item += type.items->stride;
    }
    return true;
}

// Serves the kinds that travel as JSON texts. Null is no text here: ReadValue deals with it for
// Text and Bytes before it calls this.
bool ReadText(const ValueType& type, void* value, const QJsonValue& json) {
    if (!json.isString()) return false;
    const QString text = json.toString();
    // An empty text is stored as empty and not as null, because WriteValue tells the two apart:
    // null would go out again as null instead of "".
    if (type.kind == Kind::Text) {
        *static_cast<QString*>(value) = text.isNull() ? QString("") : text;
        return true;
    }
    if (type.kind == Kind::Guid) {
        auto& id = *static_cast<QUuid*>(value);
        id = QUuid::fromString(text);
        // A text that is no identifier gives the null one, whose text differs from what came in,
        // so comparing them finds the error. It also refuses other spellings, such as one in
        // braces, but lets the letter case differ.
        return id.toString(QUuid::WithoutBraces).compare(text, Qt::CaseInsensitive) == 0;
    }
    if (type.kind == Kind::Bytes) {
        // Decoding stops at the first wrong character instead of skipping it, so damaged bytes are
        // reported. The value is set even then; only the result tells that it is of no use.
        const auto decoded =
            QByteArray::fromBase64Encoding(text.toLatin1(), QByteArray::AbortOnBase64DecodingErrors);
        *static_cast<QByteArray*>(value) = decoded.decoded.isNull() ? QByteArray("") : decoded.decoded;
        return bool(decoded);
    }
    if (type.kind == Kind::Date) {
        const std::optional<Date> date = ReadUtc(text);
        // A date that can't be read leaves the old one in place.
        if (date) *static_cast<Date*>(value) = *date;
        return date.has_value();
    }
    // What remains is the name of an enumeration's value. A text for any other kind is refused.
    return type.kind == Kind::Enumeration && type.setText(value, text);
}

bool ReadNumber(const ValueType& type, void* value, const QJsonValue& json) {
    if (!json.isDouble()) return false;
    const double number = json.toDouble();
    // Fifteen digits write any 32 bit number in full: 1234567 stays "1234567", where the usual six
    // would give "1.23457e+06".
    if (type.kind == Kind::Enumeration) return type.setText(value, QString::number(number, 'g', 15));
    type.setNumber(value, number);
    // The stored number is read back and compared: 2.5 can't come back from a whole number, so it
    // is refused. Floats are left out, since one such as 0.1 may be rounded when stored.
    return type.kind == Kind::Float ||
           type.number(value) == number;  // the number fits, and is whole where it must be
}

bool ReadValue(const ValueType& type, void* value, const QJsonValue& json) {
    switch (type.kind) {
        case Kind::Bool:
            if (json.isBool()) *static_cast<bool*>(value) = json.toBool();
            return json.isBool();
        case Kind::Structure:
            return ReadRecord(type.record(), value, json);
        case Kind::List:
        case Kind::Array:
            return ReadList(type, value, json);
        case Kind::Nullable:
            // `fill` provides the place for the inner value, which is then read like any other; if
            // that fails, the holder isn't cleared again.
            if (!json.isNull()) return ReadValue(*type.element, type.holder->fill(value), json);
            type.holder->clear(value);
            return true;
        case Kind::Text:
        case Kind::Bytes:
            if (!json.isNull()) return ReadText(type, value, json);
            // Null puts back what a newly created value of the type holds, whatever was there
            // before.
            type.assign(value, type.create().get());
            return true;
        default:
            if (IsObject(type)) {
                *static_cast<QJsonObject*>(value) = json.toObject();
                // Anything but an object has emptied the value by now, and is reported as a
                // failure.
                return json.isObject();
            }
            // An enumeration may come as number or as text, so the JSON decides for it. A text for
            // a number type goes to ReadNumber too, which refuses it.
            return type.isNumber() || json.isDouble() ? ReadNumber(type, value, json)
                                                      : ReadText(type, value, json);
    }
}

}  // namespace

QByteArray json::Write(const ValueType& type, const void* value) {
    QByteArray out;
    WriteValue(type, value, out);
    return out;
}

bool json::Read(const ValueType& type, void* value, const QJsonValue& json) {
    return ReadValue(type, value, json);
}
bool json::Read(const ValueType& type, void* value, const QByteArray& text) {
    // In a list, since Qt reads no text or number by itself.
    const QJsonArray list = QJsonDocument::fromJson('[' + text + ']').array();
    // The brackets let one value of any shape be parsed. Empty text gives a list of none and "1,2"
    // a list of two, and both are refused, as is broken JSON, which leaves no list at all.
    return list.size() == 1 && ReadValue(type, value, list.at(0));
}
