// The map editor's upper line: every EditorButton.
#pragma once

#include "editor/map/editor_button.h"
#include "host/component.h"
#include "host/controls/controls.h"

// Puts each EditorButton::Form on screen as a control. Offer takes the form, from which icon() and
// group() read directly, while the lit state is the control's own copy, announced through
// refreshed().
class EditorBarButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon READ icon CONSTANT)
    Q_PROPERTY(int group READ group CONSTANT)
    Q_PROPERTY(bool isLit READ isLit NOTIFY refreshed)

  public:
    void Offer(const EditorButton::Form& form);
    void Refresh();
    QString icon() const { return form_->icon; }
    int group() const { return form_->group; }
    bool isLit() const { return isLit_; }

  Q_SIGNALS:
    void refreshed();

  private:
    // Borrowed, not owned. icon() and group() follow it unchecked, so it must be set before either
    // is read.
    const EditorButton::Form* form_ = nullptr;
    bool isLit_ = false;
};

class EditorBar : public Component {
    Q_OBJECT
    CONTROL_ROWS(EditorBarButton, buttons)
    CONTROL(Label, mapName)
    CONTROL(Label, mapCreationTime_text)

  public:
    static inline Handle<EditorBar> instance;

    bool CloseWindow();  // closes the open window; false when there is none
    void OpenFirstWindow();

  protected:
    void OnCreate() override;
    void OnFrame() override;
};
