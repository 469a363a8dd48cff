#include "realtime/received_call.h"

#include "battle/sight/vision.h"

#include <QScopedValueRollback>

#include <map>

namespace {

using Key = std::pair<QByteArray, int>;

std::map<Key, Received::Apply>& Known() {
    static std::map<Key, Received::Apply> known;
    return known;
}

bool HasActions(const QByteArray& kind) {
    const auto found = Known().lower_bound({kind, -1});
    return found != Known().end() && found->first.first == kind && found->first.second >= 0;
}

}  // namespace

void Received::Register(const QByteArray& kind, int action, Apply apply) {
    Known()[{kind, action}] = std::move(apply);
}

bool Received::Run(const QByteArray& kind, const Peers::Arguments& values) {
    const Peers::Silence silence;
    // Turns change on every device by itself.
    const QScopedValueRollback wakes(wakesSleepers, kind == Calls::EndTurn::kName);
    if (HasActions(kind)) {
        if (values.size() < 2) throw StoredDataError("A call lacks a value.");
        const auto action = Known().find({kind, int(values[1].to<Calls::SyncActions>())});
        if (action != Known().end()) action->second(values);  // others mean nothing yet
        return true;
    }
    const auto found = Known().find({kind, -1});
    if (found == Known().end()) return false;
    found->second(values);
    return true;
}
