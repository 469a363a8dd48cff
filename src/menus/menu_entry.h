// An entry of the main menu. The screen to which it leads defines it in its own .cpp; there is no list of
// entries to add to.
//
//     static const MenuEntry kSettingsEntry({.section = MenuSection::Menu,
//                                            .place = 60,
//                                            .icon = "gear",
//                                            .caption = "btn-settings",
//                                            .panel = [] { return SettingsMenu::instance; }});
#pragma once

#include "host/offered.h"

#include <QString>

class MenuPanel;

enum class MenuSection { Menu, Play, Editors, Help, Community };

struct MenuEntry {
    // An entry with neither a panel nor a press comes with a later version, and says so.
    struct Form {
        MenuSection section = MenuSection::Menu;
        int place = 0;                      // in its section, lower first
        const char* icon = "";              // of screens/style/icons
        const char* caption = "";           // the text's key
        const char* tooltip = "";           // likewise
        std::function<MenuPanel*()> panel;  // that a press opens
        std::function<void()> press;        // what a press does instead
        std::function<bool()> isOffered;    // without one always
        std::function<QString()> note;      // a small line below the caption
    };

    explicit MenuEntry(Form form) { Offered<Form>::Add(std::move(form), &Form::place); }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }  // in order
};
