/*
 * Hands out numbered slots to objects when a first handle needs one, and takes them back when the
 * object ends.
 */
#include "host/living.h"

#include "host/frame_steps.h"
#include "host/tween.h"

namespace {

std::vector<uint32_t>& FreeSlots() {
    static auto& slots = *new std::vector<uint32_t>;
    return slots;
}

}  // namespace

uint32_t Living::Slot() const {
    if (slot_) return slot_;
    if (FreeSlots().empty()) {
        slot_ = uint32_t(generations_.size());
        generations_.push_back(0);
    } else {
        slot_ = FreeSlots().back();
        FreeSlots().pop_back();
    }
    return slot_;
}

void Living::End() {
    if (HasEnded()) return;
    const uint32_t slot = std::exchange(slot_, kEnded);
    if (slot) {
        // Before the slot is reused: a handle that remembers generation 2 finds 3 and reads as
        // none, whoever has the slot next.
        generations_[slot]++;
        FreeSlots().push_back(slot);
    }
    FrameSteps::EndCallsOf(*this);
    FrameSteps::EndRoutinesOf(*this);
}

Living::~Living() {
    End();
    // End leaves tweens running, so they must stop here.
    CancelTweens(*this);
}
