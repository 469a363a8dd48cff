#include "battle/combat/pending_fire.h"

#include "board/unit_go.h"

namespace PendingFire {

namespace {

struct Pending {
    Handle<UnitGO> gun, target;
    Shot shot;

    void Fire() const {
        if (gun && target) shot(*gun, *target);
    }
};
std::vector<Pending> pending;

}  // namespace

void Add(UnitGO& gun, UnitGO& target, Shot shot) {
    pending.push_back({&gun, &target, shot});
}

void Fire(const UnitGO* gun, const UnitGO* target) {
    const auto found = std::find_if(pending.begin(), pending.end(), [&](const Pending& one) {
        return one.gun == gun && one.target == target;
    });
    if (found == pending.end()) return;
    const Pending due = *found;
    pending.erase(found);
    due.Fire();
}

void FireAll() {
    for (const Pending& due : std::exchange(pending, {})) due.Fire();
}

}  // namespace PendingFire
