// Records as the JSON that client and service exchange, by their member lists (core/persistence/record.h):
// the keys are the members' names, in their order, without white space. Absent texts are null, enumerations
// numbers, bytes Base64. A QJsonObject stays as it is.
//
//     const QByteArray body = ToJson(ServerDTOs::RefreshRequest{token});
//     ServerDTOs::LoginResponse reply;
//     if (!FromJson(body, reply)) ...
//
// Reading takes keys in any letter case, passes over unknown ones and leaves members alone that the text
// lacks. It is false, with the value perhaps half filled, when the text isn't JSON or of another shape.
// Values may be lists, texts and identifiers too.
#pragma once

#include "core/persistence/record.h"

class QJsonValue;

namespace json {
QByteArray Write(const ValueType& type, const void* value);
bool Read(const ValueType& type, void* value, const QByteArray& text);
bool Read(const ValueType& type, void* value, const QJsonValue& json);
}  // namespace json

template <typename V>
QByteArray ToJson(const V& value) {
    return json::Write(ValueTypeOf<V>(), &value);
}
template <typename V>
bool FromJson(const QByteArray& text, V& value) {
    return json::Read(ValueTypeOf<V>(), &value, text);
}
