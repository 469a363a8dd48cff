// A button of the map editor's upper line. Each window or command defines its own in its .cpp; there is no
// list of them to add to.
//
//     static const EditorButton kNationsButton({.group = EditorButton::Windows,
//                                               .place = 10,
//                                               .icon = "people",
//                                               .caption = "txt-nations and rules",
//                                               .tooltip = "tooltip-nations and rules",
//                                               .panel = [] { return ScenarioSettings::instance; }});
//
// A wide window is a MenuPanel that stands hidden in Scene::MapEditor; its screen lies in a MenuFrame. Only
// one is open at a time; Escape closes it.
#pragma once

#include "host/offered.h"

#include <QString>

#include <tuple>

class Component;
struct PlayerSettings;
enum class KeyCode : int32_t;

struct EditorButton {
    enum Group { File, Windows, Play };  // from left to right

    struct Form {
        Group group = Windows;
        int place = 0;                             // in its group, lower first
        const char* icon = "";                     // of screens/style/icons
        const char* caption = "";                  // the text's key; without one the icon stands alone
        const char* tooltip = "";                  // the key of the tooltip's text
        QString (*explain)() = nullptr;            // the whole tooltip, where a text alone is too little
        KeyCode PlayerSettings::*bound = nullptr;  // a key that does the same
        std::function<Component*()> panel;  // a press opens or closes it; the button is lit while it is shown
        std::function<void()> press;        // what a press does instead
        std::function<bool()> isOn;         // for a switch: the button is lit while this is true
        std::function<QString()> refusal;   // why the button can't be pressed now; empty while it can
    };

    explicit EditorButton(Form form) {
        Offered<Form>::Add(std::move(form), [](const Form& one) { return std::tuple(one.group, one.place); });
    }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }  // in order
};
