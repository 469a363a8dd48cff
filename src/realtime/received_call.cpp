/*
 * Keeps the table of calls that peers may send, and looks them up, describes and runs them.
 * ReceivedCall objects fill the table through Register; WhoSends and Run then search it by the
 * call's kind and, where several calls share a kind, by the second value. Mark is made once from
 * all entries, so a call that registers after its first use would be missing from it.
 */
#include "realtime/received_call.h"

#include "calls/forms.h"
#include "calls/scope.h"
#include "core/persistence/game_data.h"
#include "realtime/game_slices.h"

#include <map>

namespace {

struct KnownCall {
    Calls::SentBy sentBy;
    Received::Apply apply;
    Received::Blank blank;
};

// A static inside a function is made at its first use, so static ReceivedCall objects of other
// files can register at start-up, whichever file is initialised first.
auto& KnownCalls() {
    static std::map<std::pair<QByteArray, int>, KnownCall> known;
    return known;
}

// Some calls share a kind: their second value, one of SyncActions, tells them apart. None for unknown ones.
const KnownCall* FindCall(const QByteArray& kind, const Peers::Arguments& values) {
    const auto& known = KnownCalls();
    // Finds {kind, -1} itself or, for a kind that carries actions from 0 up, the entry of its
    // lowest action. The exact action is looked up below.
    auto found = known.lower_bound({kind, -1});
    if (found == known.end() || found->first.first != kind) return nullptr;
    if (found->first.second < 0) return &found->second;
    if (values.size() < 2) throw StoredDataError("A call lacks a value.");
    found = known.find({kind, int(values[1].to<Calls::SyncActions>())});
    return found == known.end() ? nullptr : &found->second;
}

}  // namespace

void Received::Register(const QByteArray& kind, int action, Calls::SentBy sentBy, Apply apply, Blank blank) {
    KnownCalls()[{kind, action}] = {sentBy, std::move(apply), blank};
}

std::vector<Received::Form> Received::AllForms() {
    std::vector<Form> forms;
    for (const auto& [key, call] : KnownCalls()) forms.push_back({key.first, call.blank});
    return forms;
}

const QByteArray& Received::Mark() {
    static const QByteArray mark = [] {
        Forms forms;
        const auto add = [&forms](const QByteArray& kind, int action, const Peers::Arguments& values) {
            forms.Add(kind + ' ' + QByteArray::number(action));
            for (const Boxed& value : values) forms.Add(*value.type());
        };
        // The map is sorted by kind and action, so the order in which calls have registered
        // doesn't change the mark.
        for (const auto& [key, call] : KnownCalls()) add(key.first, key.second, call.blank());
        add(GameSlice::kKind, -1, Peers::ValuesOf(GameSlice()));
        forms.Add(ValueTypeOf<std::shared_ptr<GameData>>());
        return forms.mark();
    }();
    return mark;
}

std::optional<Calls::SentBy> Received::WhoSends(const QByteArray& kind, const Peers::Arguments& values) {
    const KnownCall* call = FindCall(kind, values);
    return call ? std::optional(call->sentBy) : std::nullopt;
}

bool Received::Run(const QByteArray& kind, const Peers::Arguments& values) {
    using enum Peers::Doing;
    // The scope has a name so that it lasts until the end of Run: it must still stand while apply
    // works.
    const Peers::Scope scope(kind == Calls::EndTurn::kName ? EachByItself : Heard);
    const KnownCall* call = FindCall(kind, values);
    if (call) call->apply(values);
    return call;
}
