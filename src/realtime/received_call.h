// How a call of a peer is applied here. Each has a file in calls/:
//
//     static const ReceivedCall<Calls::DespawnUnit> kCall([](Calls::DespawnUnit& call) {
//         if (const auto unit = FindUnit(call.unitID, call.owner)) LeaveMap(*unit);
//     });
//
// A call does nothing when its nation or unit isn't there. What it sets off here isn't told to peers.
#pragma once

#include "calls/tell.h"

#include <functional>
#include <optional>

namespace Received {

using Apply = std::function<void(const Peers::Arguments&)>;
using Blank = Peers::Arguments (*)();
// `action`: one of SyncActions, for the kind of call that carries one; else -1.
void Register(const QByteArray& kind, int action, Calls::SentBy sentBy, Apply apply, Blank blank);

// How each known call is written: a value of each type that it carries, still empty.
struct Form {
    QByteArray kind;
    Blank values;
};
std::vector<Form> AllForms();

// Only devices with the same mark understand each other: it is made of the forms of all calls, and of the
// game that they carry.
const QByteArray& Mark();

// None for an unknown call.
std::optional<Calls::SentBy> WhoSends(const QByteArray& kind, const Peers::Arguments& values);

// Gives false when the kind is unknown. Throws what the call fails with.
bool Run(const QByteArray& kind, const Peers::Arguments& values);

inline QByteArray KindOfEvent(int code) {
    return "event " + QByteArray::number(code);
}

}  // namespace Received

template <typename Call>
class ReceivedCall {
  public:
    explicit ReceivedCall(void (*apply)(Call& call)) {
        QByteArray kind;
        int action = -1;
        if constexpr (requires { Call::kEvent; }) {
            kind = Received::KindOfEvent(Call::kEvent);
        } else {
            kind = Call::kName;
        }
        if constexpr (requires { Call::kAction; }) action = int(Call::kAction);
        Calls::SentBy sentBy = Calls::SentBy::TurnOwner;
        if constexpr (requires { Call::kSentBy; }) sentBy = Call::kSentBy;
        const auto read = [apply](const Peers::Arguments& values) {
            Call call = Peers::Read<Call>(values);
            apply(call);
        };
        Received::Register(kind, action, sentBy, read, Blank);
    }

  private:
    static Peers::Arguments Blank() {
        Call call;
        const auto put = [](auto& value) {
            if constexpr (requires { value.emplace(); }) value.emplace();
        };
        std::apply([&](auto&... values) { (put(values), ...); }, call.values());
        return Peers::ValuesOf(call);
    }
};
