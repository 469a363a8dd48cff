// The buttons of all panels that a battle offers: each comes from its panel's own PanelButton.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "ui/panel_button.h"

class PanelBarButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Label, badge)
    Q_PROPERTY(QString icon READ icon CONSTANT)
    Q_PROPERTY(bool isOpen READ isOpen NOTIFY refreshed)
    Q_PROPERTY(bool isMaking READ isMaking NOTIFY refreshed)

  public:
    void Offer(const PanelButton::Form& form);
    void Refresh();
    bool Opens(const Component& panel) const { return form_->panel && form_->panel() == &panel; }
    bool Answers() const;  // its key
    void Press() const;
    QString icon() const { return form_->icon; }
    bool isOpen() const { return isOpen_; }
    bool isMaking() const { return isMaking_; }

  Q_SIGNALS:
    void refreshed();

  private:
    const PanelButton::Form* form_ = nullptr;
    bool isOpen_ = false;
    bool isMaking_ = false;
};

class PanelBar : public Component {
    Q_OBJECT
    CONTROL_ROWS(PanelBarButton, buttons)

  public:
    static inline Handle<PanelBar> instance;

    void ReadKeys();
    void HandleMenuStacking(const Component& opened);  // what gives way closes
    Button* ButtonOf(const Component& panel);          // none if it has no button
    bool IsPanelOpen() const;
    bool IsCovered(const Component& panel) const;  // by one that was opened later
    void CloseAll();                               // but what stays open
    void CloseWithTurn();                          // nor what outlives it

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    std::vector<const PanelButton::Form*> opened_;  // whose panels are shown, the last on top
};
