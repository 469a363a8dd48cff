// The settings: pages of rows, each with a line that tells what it does, and a field that finds any of them.
// What the player changes counts at once; the file is written when the screen closes.
#pragma once

#include "menus/keys_capture.h"
#include "menus/menu_panel.h"
#include "menus/settings_row.h"

class SettingsPageButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)

  public:
    QString icon;
};

class SettingsMenu : public MenuPanel {
    Q_OBJECT
    CONTROL_ROWS(SettingsPageButton, pages)
    CONTROL(TextField, search)
    CONTROL_ROWS(SettingRow, rows)
    CONTROL(Label, empty)   // nothing was found
    CONTROL(Label, notice)  // why the rules below can't be changed now
    CONTROL(Button, reset)
    CONTROL(Label, awaited)  // the action for which a key is awaited
    Q_PROPERTY(int page READ page NOTIFY refilled)

  public:
    static inline Handle<SettingsMenu> instance;

    void SelectSettingsCategory(int page);
    int page() const;        // -1 while rows of all pages are shown
    void RefreshSettings();  // all controls show the settings
    void ResetSettingsToDefault();
    Q_INVOKABLE void KeepKey();  // the action keeps its key; no other is awaited any more
    bool HoldsEscape() const override { return KeyCapture::IsListening(); }

  Q_SIGNALS:
    void refilled();

  protected:
    void OnCreate() override;
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void FillRows();
    void SetNewKey(const char* action);

    int page_ = 0;
    KeyCapture capture_;
};

void KeepSettings();  // in their file; a failure is told
