// A row of the settings screen: what is set, what that means, and the one control with which it is changed.
#pragma once

#include "host/controls/controls.h"
#include "menus/settings_table.h"

class SettingRow : public QObject {
    Q_OBJECT
    CONTROL(Label, heading)  // the group's, in its first row
    CONTROL(Label, name)
    CONTROL(Label, meaning)
    CONTROL(Label, note)  // when it counts, unless that is at once
    // Which control the row has: "toggle", "slider", "list", "steps", "field" or "button"
    Q_PROPERTY(QString kind MEMBER kind CONSTANT)
    CONTROL(Toggle, toggle)
    CONTROL(Slider, slider)
    CONTROL(Dropdown, list)
    CONTROL(Picture, picture)
    CONTROL(Button, easier)
    CONTROL(Label, step)
    CONTROL(Button, harder)
    CONTROL(TextField, field)
    CONTROL(Button, button)

  public:
    void Offer(const Setting& setting, const char* groupCaption);
    void Refresh();  // shows the setting as it is
    Q_INVOKABLE void ReleaseSlider() { onReleased_(); }

    QString kind;
    Listeners<> onChanged;  // by the player; others may have changed with it
    Listeners<const char*> onKeyAsked;

  private:
    void SetUp(const SwitchSetting& way);
    void SetUp(const ScaleSetting& way);
    void SetUp(const ListSetting& way);
    void SetUp(const DifficultySetting& way);
    void SetUp(const ColorSetting& way);
    void SetUp(const FolderSetting& way);
    void SetUp(const KeySetting& way);
    void ShowScale(const ScaleSetting& way, float value);
    void Hold();  // a rule of the game that is being played

    const Setting* setting_ = nullptr;
    std::function<void()> show_;
    Listeners<> onReleased_;  // the player has let go of the slider
};
