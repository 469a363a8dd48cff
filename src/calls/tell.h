// Sends the calls of calls/calls.h to the other players of a real-time room, and reads those that come from
// them.
#pragma once

#include "calls/calls.h"
#include "calls/scope.h"
#include "calls/touched.h"
#include "core/persistence/boxed.h"
#include "ports/peers.h"

namespace Peers {

// The values of a call, in their order. An optional one that is empty is left out, so only the last ones may
// be optional.
template <typename Call>
Arguments ValuesOf(Call call) {
    Arguments list;
    const auto put = [&list]<typename V>(const V& value) {
        if constexpr (requires { value.has_value(); }) {
            if (value) list.emplace_back(*value);
        } else {
            list.emplace_back(value);
        }
    };
    std::apply([&](const auto&... values) { (put(values), ...); }, call.values());
    return list;
}

// The call that carried these values. One that lacks a value, or holds another type in its place, throws
// StoredDataError.
template <typename Call>
Call Read(const Arguments& list) {
    Call call;
    auto next = list.begin();
    const auto take = [&]<typename V>(V& value) {
        if constexpr (requires { value.has_value(); }) {
            if (next != list.end() && next->template is<typename V::value_type>())
                value = (next++)->template to<typename V::value_type>();
        } else {
            if (next == list.end()) throw StoredDataError("A call lacks a value.");
            value = (next++)->template to<V>();
        }
    };
    std::apply([&](auto&... values) { (take(values), ...); }, call.values());
    return call;
}

// Notes the units and the nation that a call is about (touched.h). It takes a copy, since `values` isn't
// const.
template <typename Call>
void NoteTouched(Call call) {
    std::apply([](const auto&... values) { (Touched::NoteValue(values), ...); }, call.values());
    if constexpr (requires { Symbol(call.player); }) Touched::Note(Symbol(call.player));
}

// What the master's events do comes to peers whole or not at all, so that the next master can run them anew.
// All calls after Begin wait until Send, when the events are over (Deed).
struct EventsNews {
    static void Begin();
    static void Send();  // if Begin came before
    static bool AreAny();
};

void Send(const QString& name, const Arguments& values);  // a call, or a part of that news

// Does nothing outside a room, nor where the scope keeps the call back.
template <typename Call>
void Tell(const Call& call) {
    if (IsRealtimeMultiplayer()) NoteTouched(call);
    if (!Scope::isTold()) return;
    if constexpr (requires { Call::kEvent; }) {
        RaiseEvent(Call::kEvent, ValuesOf(call));
    } else {
        Send(Call::kName, ValuesOf(call));
    }
}

void TellOfUnit(Unit& unit);     // all that the unit is now
void TellOfNewLook(Unit& unit);  // likewise, and its counter gets another picture

}  // namespace Peers
