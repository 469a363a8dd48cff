// What the program opens with, and where every game returns to. Each entry is defined beside the screen to
// which it leads (menu_entry.h).
#pragma once

#include "menus/menu_entry.h"
#include "menus/menu_panel.h"
#include "ui/glance.h"

class MenuRow : public QObject {
    Q_OBJECT
    CONTROL(Button, entry)
    CONTROL(Label, note)
    Q_PROPERTY(QString icon READ icon CONSTANT)

  public:
    void Offer(const MenuEntry::Form& form);
    void ShowNote();
    QString icon() const { return form_->icon; }

  private:
    const MenuEntry::Form* form_ = nullptr;
};

class MainMenu : public Component {
    Q_OBJECT
    CONTROL_ROWS(MenuRow, entries)  // of the section that is shown
    CONTROL(Button, back)           // to the first section
    CONTROL(Label, gameVersion_text)
    CONTROL(Label, problem)  // what went wrong in StartUp
    Q_PROPERTY(bool isCovered READ isCovered NOTIFY panelChanged)

  public:
    static inline Handle<MainMenu> instance;

    void PickSection(MenuSection section);
    void CheckContinueButton();  // and all entries that are offered only sometimes
    void CloseAllPanel();        // back to the menu; keeps the settings that were changed
    void Quit();

    MenuPanel* panel() const { return panel_; }  // that is open, or none
    void SetPanel(MenuPanel* panel);
    bool isCovered() const { return panel_; }

  Q_SIGNALS:
    void panelChanged();

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnQuit() override;

  private:
    MenuSection section_ = MenuSection::Menu;
    Glance language_;
    Handle<MenuPanel> panel_;
};
