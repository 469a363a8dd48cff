// A part of a scene that acts: a controller, a panel, a service. It stands under a parent, is shown or
// hidden, and is called at the events below.
//
//     auto& panel = parent.Add<StorePanel>();  // OnCreate and OnShow have run
//
// What stands under a hidden parent is created only when that is first shown. The first frame's step and the
// frames follow while the component is shown. Its routines and delayed calls go on while it is hidden.
#pragma once

#include "host/pointer.h"
#include "host/routine.h"
#include "ports/port.h"

#include <QObject>

// The steps in which components run, in their first frame and in each later one. In a step the earlier
// created come first.
enum class FrameStep : uint8_t {
    News,     // from peers, of the language
    Pointer,  // and what the player does with it
    Others,
    Turns,
    Opponent,
    Last  // what follows from all of that
};

class Component : public QObject, public PointerTarget {
    Q_OBJECT
    Q_PROPERTY(bool shown READ shown NOTIFY shownChanged)

  public:
    Component() = default;
    ~Component() override;

    template <typename T, typename... Arguments>
    T& Add(Arguments&&... arguments) {
        return static_cast<T&>(Place(new T(std::forward<Arguments>(arguments)...), true));
    }
    // Adds a component that is hidden, but created at once, so that others find it.
    template <typename T, typename... Arguments>
    T& AddHidden(Arguments&&... arguments) {
        return static_cast<T&>(Place(new T(std::forward<Arguments>(arguments)...), false));
    }

    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }
    void SetShown(bool shown);
    bool shown() const { return isShown_; }  // it and all its parents

    // Hides the component, then destroys it with all below it, at once; handles read as none. The memory goes
    // at the end of the frame, so a component may destroy itself.
    void Destroy();

    Component* parentComponent() const { return qobject_cast<Component*>(parent()); }
    std::vector<Handle<Component>> childComponents() const;  // in the order in which they were added
    template <typename T>
    T* Find() {  // the first of its kind below this one, hidden ones too
        return findChild<T*>();
    }

    FrameStep frameStep = FrameStep::Others;

  Q_SIGNALS:
    void shownChanged();

  protected:
    // The component answers the port until it is destroyed.
    template <typename Signature>
    void Install(Port<Signature>& port, typename Port<Signature>::Function function) {
        ports_.Install(port, std::move(function));
    }

    virtual void OnCreate() {}
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnFirstFrame() {}  // once, before the first frame in which it is shown
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after everybody's OnFrame, routines and tweens
    virtual void OnDestroy() {}
    virtual void OnQuit() {}               // the program ends; OnHide and OnDestroy follow
    virtual void OnFocus(bool /*has*/) {}  // the program's window gains or loses the player's attention

  private:
    friend struct FrameSteps;

    Component& Place(Component* child, bool isShown);
    void Refresh(bool isParentShown);
    void DestroyBranch();

    PortInstallations ports_;
    bool isCreated_ = false;
    bool wantsToBeShown_ = false;
    bool isShown_ = false;
    bool hadFirstFrame_ = false;
    bool isGoing_ = false;
};
