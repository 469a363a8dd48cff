// What all controls have in common. Interface code sets and reads controls, a screen draws them, tests use
// them without one.
#pragma once

#include "host/controls/listeners.h"

#include <QObject>
#include <QString>

class Control : public QObject {
    Q_OBJECT
    Q_PROPERTY(bool visible READ visible WRITE SetVisible NOTIFY changed)
    Q_PROPERTY(bool interactable READ interactable WRITE SetInteractable NOTIFY changed)
    Q_PROPERTY(QString tooltip READ tooltip WRITE SetTooltip NOTIFY changed)
    Q_PROPERTY(bool hovered READ hovered WRITE SetHovered)  // no screen asks for it
    Q_PROPERTY(bool focused READ focused WRITE SetFocused NOTIFY focusedChanged)

  public:
    explicit Control(QObject* parent = nullptr) : QObject(parent) {}
    ~Control() override;

    bool visible() const { return visible_; }
    bool interactable() const { return interactable_; }
    const QString& tooltip() const { return tooltip_; }  // what the control does; rich text, see markup.h
    const QString& refusal() const { return refusal_; }  // why it can't be used now
    bool hovered() const { return hovered_; }            // a pointer rests on it
    bool focused() const { return focused_ == this; }    // it has the keyboard
    bool CanBeUsed() const { return visible_ && interactable_; }

    void SetVisible(bool visible) { Set(visible_, visible); }
    void SetInteractable(bool interactable) { Set(interactable_, interactable); }
    void SetTooltip(const QString& tooltip) { Set(tooltip_, tooltip); }
    // The control can't be used, and its tooltip says why; an empty reason allows it again.
    void Refuse(const QString& reason);
    void SetHovered(bool hovered);
    void SetFocused(bool focused);

    static Control* Focused() { return focused_; }

    bool forcesTooltip = false;  // shown at once, also to players who want no tooltips

    Listeners<> onPointerEnter;
    Listeners<> onPointerExit;

  Q_SIGNALS:
    void changed();  // for the screen: something to draw anew. Interface code listens to the members on...
    void focusedChanged();

  protected:
    template <typename T>
    bool Set(T& member, const T& value) {
        if (member == value) return false;
        member = value;
        Q_EMIT changed();
        return true;
    }

  private:
    bool visible_ = true;
    bool interactable_ = true;
    bool hovered_ = false;
    QString tooltip_;
    QString refusal_;
    static Control* focused_;
};

// A control with a value that the player can change.
template <typename T>
class ValueControl : public Control {
  public:
    using Control::Control;

    const T& value() const { return value_; }
    void SetValue(const T& value) {
        if (Set(value_, Admit(value))) onValueChanged(T(value_));
    }
    void SetValueWithoutNotify(const T& value) { Set(value_, Admit(value)); }

    Listeners<T> onValueChanged;

  protected:
    virtual T Admit(const T& value) const { return value; }  // the nearest value that the control can hold

    T value_{};
};
