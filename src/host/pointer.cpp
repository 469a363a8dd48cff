#include "host/pointer.h"

#include "host/frame_steps.h"
#include "host/input.h"

namespace {

using Targets = std::vector<Handle<PointerTarget>>;
Targets under;    // the pointer
Targets pressed;  // where the press began
bool isPressOnInterface = false;

bool Contains(const Targets& targets, const PointerTarget* target) {
    return std::any_of(targets.begin(), targets.end(), [&](auto& one) { return one.get() == target; });
}

void CallAll(const Targets& targets, void (PointerTarget::*event)()) {
    for (const auto& target : Targets(targets)) {
        if (target) (target.get()->*event)();
    }
}

}  // namespace

void Pointer::BeginPress(QPointF place) {
    isPressOnInterface = IsInterfaceAt(place);
}

void Pointer::DropPress() {
    isPressOnInterface = true;
}

bool Pointer::IsOverInterface() {
    return isPressOnInterface || IsInterfaceAt(Input::MousePosition());
}

void FrameSteps::MovePointer() {
    const auto isBusy = [](KeyCode button) { return Input::IsHeld(button) || Input::WasReleased(button); };
    isPressOnInterface &= isBusy(KeyCode::Mouse0) || isBusy(KeyCode::Mouse1) || !Input::Touches().empty();
    std::vector<PointerTarget*> found;
    Pointer::onFindTargets(Input::MousePosition(), found);
    const Targets before = std::exchange(under, Targets(found.begin(), found.end()));
    Targets left, entered;
    for (const auto& target : before) {
        if (target && !Contains(under, target)) left.push_back(target);
    }
    for (const auto& target : under) {
        if (target && !Contains(before, target)) entered.push_back(target);
    }
    CallAll(left, &PointerTarget::OnPointerExit);
    CallAll(entered, &PointerTarget::OnPointerEnter);
    if (Input::WasPressed(KeyCode::Mouse0)) {
        pressed = under;
        CallAll(pressed, &PointerTarget::OnPointerDown);
    }
    CallAll(under, &PointerTarget::OnPointerOver);
    if (Input::WasReleased(KeyCode::Mouse0)) CallAll(std::exchange(pressed, {}), &PointerTarget::OnPointerUp);
}
