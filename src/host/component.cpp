#include "host/component.h"

#include "base/log.h"
#include "host/frame_steps.h"
#include "ports/screens.h"

namespace {

// All components that were created, in the order of their calls. An entry is null from the component's
// destruction to the end of the frame.
std::vector<Component*>& Created() {
    static auto& components = *new std::vector<Component*>;
    return components;
}
std::vector<std::unique_ptr<Component>>& Destroyed() {
    static auto& components = *new std::vector<std::unique_ptr<Component>>;
    return components;
}

// A component's error ends only the call in which it happened.
template <typename Call>
void Guarded(const Component& component, Call call) {
    Log::Guard(component.metaObject()->className(), call);
}

// Calls something of every component; those that join meanwhile are called too.
template <typename Call>
void ForEach(Call call) {
    for (size_t i = 0; i < Created().size(); i++) {
        if (Component* component = Created()[i]) Guarded(*component, [&] { call(*component); });
    }
}

}  // namespace

Component::~Component() {
    std::replace(Created().begin(), Created().end(), this, static_cast<Component*>(nullptr));
}

std::vector<Handle<Component>> Component::childComponents() const {
    std::vector<Handle<Component>> found;
    for (QObject* child : children()) {
        if (auto* component = qobject_cast<Component*>(child)) found.emplace_back(component);
    }
    return found;
}

Component& Component::Place(Component* child, bool isShown) {
    child->setParent(this);
    if (child->objectName().isEmpty()) child->setObjectName(child->metaObject()->className());
    child->wantsToBeShown_ = isShown;
    child->Refresh(isShown_);
    return *child;
}

void Component::SetShown(bool shown) {
    if (isGoing_ || shown == wantsToBeShown_) return;
    wantsToBeShown_ = shown;
    const Component* above = parentComponent();
    Refresh(!above || above->isShown_);
}

// Creates, shows or hides the component and all below it, as its parent is shown or hidden. Any of the calls
// may itself show, hide or destroy components here.
void Component::Refresh(bool isParentShown) {
    const Handle<Component> self(this);
    if (!isCreated_) {
        if (!isParentShown) return;
        isCreated_ = true;
        Created().push_back(this);
        Guarded(*this, [this] { OnCreate(); });
        if (!self) return;
    }
    const bool shown = isParentShown && wantsToBeShown_;
    if (shown == isShown_) return;
    isShown_ = shown;
    Guarded(*this, [this, shown] { shown ? OnShow() : OnHide(); });
    if (!self) return;
    Q_EMIT shownChanged();
    Screens::Show(this, isShown_);
    for (const auto& child : childComponents()) {
        if (child) child->Refresh(isShown_);
    }
}

void Component::Destroy() {
    if (isGoing_) return;
    Hide();
    if (isGoing_) return;  // OnHide has destroyed it
    DestroyBranch();
    setParent(nullptr);
    Destroyed().emplace_back(this);
}

void Component::DestroyBranch() {
    if (std::exchange(isGoing_, true)) return;
    if (isCreated_) Guarded(*this, [this] { OnDestroy(); });
    ports_.End();
    for (const auto& child : childComponents()) {
        if (child) child->DestroyBranch();
    }
    End();
}

void FrameSteps::RunFirstFrames() {
    std::erase(Created(), nullptr);
    std::stable_sort(Created().begin(), Created().end(),
                     [](auto* one, auto* other) { return one->frameStep < other->frameStep; });
    ForEach([](Component& component) {
        if (!component.isShown_ || std::exchange(component.hadFirstFrame_, true)) return;
        component.OnFirstFrame();
    });
}
void FrameSteps::RunFrames() {
    ForEach([](Component& component) {
        if (component.isShown_ && component.hadFirstFrame_) component.OnFrame();
    });
}
void FrameSteps::RunLateFrames() {
    ForEach([](Component& component) {
        if (component.isShown_ && component.hadFirstFrame_) component.OnLateFrame();
    });
}
void FrameSteps::TellFocus(bool hasFocus) {
    ForEach([hasFocus](Component& component) {
        if (!component.isGoing_) component.OnFocus(hasFocus);
    });
}
void FrameSteps::TellQuit() {
    ForEach([](Component& component) {
        if (!component.isGoing_) component.OnQuit();
    });
}
void FrameSteps::DeleteDestroyed() {
    while (!Destroyed().empty()) {
        const auto going = std::exchange(Destroyed(), {});
        for (const auto& component : going) {
            Screens::Close(component.get());
            for (Component* below : component->findChildren<Component*>()) Screens::Close(below);
        }
    }
}
