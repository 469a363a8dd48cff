/*
 * Tells the targets in the scene what the pointer does to them. MovePointer finds what lies under
 * it, compares that with the step before, and calls exits first, then entries, press, hover and
 * release. BeginPress comes ahead of it and stores the place, the targets and whether the
 * interface was hit; a click that is noticed later still goes to those stored targets.
 */
#include "host/pointer.h"

#include "host/frame_steps.h"
#include "host/input.h"

namespace {

using Targets = std::vector<Handle<PointerTarget>>;
Targets underPointer;
Targets pressed;  // where the press began
bool isPressOnInterface = false;

constexpr double kStill = 4;  // pixels that the pointer may move during a click
struct Aim {
    QPointF place;
    Targets targets;
} aim;  // of the last press

bool Contains(const Targets& targets, const PointerTarget* target) {
    return std::any_of(targets.begin(), targets.end(), [&](auto& one) { return one.get() == target; });
}

void CallAll(const Targets& targets, void (PointerTarget::*event)()) {
    // The loop has its own copy, so a callback may change the list; each handle is tested at its
    // turn, since an earlier callback may have ended its target.
    for (const auto& target : Targets(targets)) {
        if (target) (target.get()->*event)();
    }
}

Targets FindTargets(QPointF place) {
    std::vector<PointerTarget*> found;
    Pointer::onFindTargets(place, found);
    return {found.begin(), found.end()};
}

// Whether a click goes to what lay under the pointer at its press: the map may glide on before a slow frame
// hears of the click, or between press and release.
bool IsAimed() {
    const auto hasChanged = [](KeyCode button) {
        return Input::WasPressed(button) || Input::WasReleased(button);
    };
    // Sideways and upright moves are added up: 3 and 1 pixels are still a click, 3 and 2 are not.
    return (hasChanged(KeyCode::Mouse0) || hasChanged(KeyCode::Mouse1)) &&
           std::ranges::any_of(aim.targets, [](const auto& target) { return bool(target); }) &&
           (Input::MousePosition() - aim.place).manhattanLength() <= kStill;
}

}  // namespace

void Pointer::BeginPress(QPointF place) {
    isPressOnInterface = IsInterfaceAt(place);
    aim = {place, FindTargets(place)};
}

void Pointer::DropPress() {
    isPressOnInterface = true;
}

bool Pointer::IsOverInterface() {
    return isPressOnInterface || IsInterfaceAt(Input::MousePosition());
}

void FrameSteps::MovePointer() {
    const auto isBusy = [](KeyCode button) { return Input::IsHeld(button) || Input::WasReleased(button); };
    // The frame of the release still counts as busy, so a click that ends now stays with the
    // interface.
    isPressOnInterface &= isBusy(KeyCode::Mouse0) || isBusy(KeyCode::Mouse1) || !Input::Touches().empty();
    const Targets before =
        std::exchange(underPointer, IsAimed() ? aim.targets : FindTargets(Input::MousePosition()));
    Targets left, entered;
    for (const auto& target : before) {
        if (target && !Contains(underPointer, target)) left.push_back(target);
    }
    for (const auto& target : underPointer) {
        if (target && !Contains(before, target)) entered.push_back(target);
    }
    CallAll(left, &PointerTarget::OnPointerExit);
    CallAll(entered, &PointerTarget::OnPointerEnter);
    if (Input::WasPressed(KeyCode::Mouse0)) {
        pressed = underPointer;
        CallAll(pressed, &PointerTarget::OnPointerDown);
    }
    CallAll(underPointer, &PointerTarget::OnPointerOver);
    // Emptied as it is handed on, so that one press gives one OnPointerUp.
    if (Input::WasReleased(KeyCode::Mouse0)) CallAll(std::exchange(pressed, {}), &PointerTarget::OnPointerUp);
}
