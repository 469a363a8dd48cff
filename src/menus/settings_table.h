// What the settings screen offers: pages of groups, in each a row a setting, in the order of the screen.
#pragma once

#include "core/settings/player_settings.h"
#include "core/settings/rules.h"

#include <QStringList>

#include <variant>

// On or off.
struct SwitchSetting {
    std::variant<bool PlayerSettings::*, bool Rules::*> option;
    void (*apply)() = nullptr;  // once it has changed
};

// A number on a scale. The caption tells it: "Zoom speed: x2".
struct ScaleSetting {
    std::variant<float PlayerSettings::*, int32_t PlayerSettings::*, int32_t Rules::*> number;
    float from, to;
    QString (*text)(float value);  // what stands behind the caption
    void (*apply)(float value) = nullptr;
    bool waitsForRelease = false;  // the change would pull the slider from under the pointer
    bool hasOwnText = false;       // without the caption
};

// One of a list.
struct ListSetting {
    QStringList (*options)();
    int (*chosen)();
    void (*choose)(int index);
    QString (*picture)() = nullptr;  // of the chosen one
    QString (*meaning)() = nullptr;  // likewise, in place of the setting's
};

struct DifficultySetting {};  // easier and harder
struct ColorSetting {
    QString PlayerSettings::*color;  // written in hexadecimal form
};
struct FolderSetting {
    const char* folder;  // in the player's data folder
};
struct KeySetting {
    const char* action;  // the member of PlayerSettings
};

struct Setting {
    enum class Works { AtOnce, InNextBattle, AfterRestart };

    const char* caption;  // keys of texts
    const char* meaning;  // empty for none
    std::variant<SwitchSetting, ScaleSetting, ListSetting, DifficultySetting, ColorSetting, FolderSetting,
                 KeySetting>
        way;
    Works works = Works::AtOnce;
    bool (*isOffered)() = nullptr;  // without one always

    bool IsRule() const;  // a rule of the game, which stays as it is while one is played
};

struct SettingsGroup {
    const char* caption;
    std::vector<Setting> settings;
};

struct SettingsPage {
    const char* caption;
    const char* icon;
    std::vector<SettingsGroup> groups;
};

const std::vector<SettingsPage>& AllSettings();
SettingsPage KeyBindings();  // the last page
