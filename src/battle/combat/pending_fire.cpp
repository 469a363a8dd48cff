#include "battle/combat/pending_fire.h"

#include "battle/session.h"
#include "board/unit_go.h"

namespace PendingFire {

static void Fire(const Pending& due) {
    if (due.gun && due.target) due.shot(*due.gun, *due.target);
}

void Add(UnitGO& gun, UnitGO& target, Shot shot) {
    Session::now().pendingFire.push_back({&gun, &target, shot});
}

void Fire(const UnitGO* gun, const UnitGO* target) {
    auto& pending = Session::now().pendingFire;
    const auto found = std::find_if(pending.begin(), pending.end(), [&](const Pending& one) {
        return one.gun == gun && one.target == target;
    });
    if (found == pending.end()) return;
    const Pending due = *found;
    pending.erase(found);
    Fire(due);
}

void FireAll() {
    auto& pending = Session::now().pendingFire;
    while (!pending.empty()) {  // who falls back may draw fire again
        for (const Pending& due : std::exchange(pending, {})) Fire(due);
    }
}

}  // namespace PendingFire
