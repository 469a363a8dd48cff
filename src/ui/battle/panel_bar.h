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
    bool Answers() const;  // whether its key was pressed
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
    void HandleMenuStacking(const Component& opened);  // closes the panels that give way to this one
    Button* ButtonOf(const Component& panel);          // null if the panel has no button
    bool IsPanelOpen() const;
    bool IsCovered(const Component& panel) const;  // by a panel that was opened later
    void CloseAll();                               // all but the panels that stay open
    void CloseWithTurn();                          // all but those that stay open or outlive the turn

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;

  private:
    std::vector<const PanelButton::Form*> opened_;  // the forms of all open panels, the last opened on top
};
