// A row of the settings screen: what is set, what that means, and the one control with which it is changed.
#pragma once

#include "menus/settings_table.h"
#include "ui/value_row.h"

// Some settings are no values that a ValueRow knows: their kinds are "slider", "steps" and "button".
class SettingRow : public ValueRow {
    Q_OBJECT
    CONTROL(Label, heading)  // the group's, in its first row
    CONTROL(Label, meaning)
    CONTROL(Label, note)  // when a change counts, unless at once
    CONTROL(Slider, slider)
    CONTROL(Picture, picture)
    CONTROL(Button, easier)
    CONTROL(Label, step)
    CONTROL(Button, harder)
    CONTROL(Button, button)

  public:
    void Offer(const Setting& setting, const char* groupCaption);
    void Refresh();  // shows the setting as it is
    Q_INVOKABLE void ReleaseSlider() { onReleased_(); }

    Listeners<> onChanged;  // by the player; other settings may have changed with this one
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
    void Hold();  // refuses changes to a rule of the game that is being played

    const Setting* setting_ = nullptr;
    std::function<void()> show_;
    Listeners<> onReleased_;  // the player has let go of the slider
};
