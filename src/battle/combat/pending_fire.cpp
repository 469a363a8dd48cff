/*
 * Holds the shots that wait in the current battle and fires them singly or all together. A shot
 * leaves the list before it is fired, so it may add new shots without disturbing a list that is
 * being walked.
 */
#include "battle/combat/pending_fire.h"

#include "board/unit_go.h"
#include "core/of_battle.h"

namespace PendingFire {

namespace {

struct Pending {
    Handle<UnitGO> gun, target;
    Shot shot;
};
OfBattle<std::vector<Pending>> waiting;

// If either unit's handle is empty by now, the shot is dropped without a word.
void Fire(const Pending& due) {
    if (due.gun && due.target) due.shot(*due.gun, *due.target);
}

}  // namespace

void Add(UnitGO& gun, UnitGO& target, Shot shot) {
    waiting->push_back({&gun, &target, shot});
}

void Fire(const UnitGO* gun, const UnitGO* target) {
    const auto found = std::ranges::find_if(
        *waiting, [&](const Pending& one) { return one.gun == gun && one.target == target; });
    if (found == waiting->end()) return;
    // Copied because erasing the entry makes the iterator invalid.
    const Pending due = *found;
    waiting->erase(found);
    Fire(due);
}

void FireAll() {
    while (!waiting->empty()) {  // a unit that falls back may draw fire again
        for (const Pending& due : std::exchange(*waiting, {})) Fire(due);
    }
}

}  // namespace PendingFire
