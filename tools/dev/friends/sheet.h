// A panel as a player knows it who only sees the screen: its controls by the names by which the screen shows
// them. What can't be seen or used can't be pressed, and reads as nothing.
#pragma once

#include "host/controls/controls.h"
#include "in_sight.h"

class Sheet {
  public:
    Sheet() = default;
    explicit Sheet(QObject* owner) : owner_(owner) {}
    // The open panel with a control of that name, or with a list of that name that isn't empty.
    static Sheet With(const char* part);
    explicit operator bool() const { return owner_; }

    template <typename T = Control>
    T* Find(const char* part) const {
        auto* const found = qobject_cast<T*>(Part(part));
        const auto* const control = qobject_cast<const Control*>(found);
        return control && control->visible() && InSight::Holds(*control) ? found : nullptr;
    }
    bool Is(const char* what) const { return owner_ && owner_->property(what).toBool(); }
    QString Read(const char* part) const;  // the control's text, without markup
    bool Press(const char* part) const;    // a button or a switch; false when it can't be pressed
    bool Write(const char* part, const QString& text) const;
    std::vector<Sheet> Rows(const char* list) const;
    QString Everything() const;  // all texts of the panel

  private:
    QObject* Part(const char* name) const;

    QObject* owner_ = nullptr;
};

void TouchDevice();  // moves the mouse: the game sees that its player is there
