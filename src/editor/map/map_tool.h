// A button of the panel of tools, which act on the whole map at once. Each tool defines its own in its .cpp:
//
//     static const MapTool kTool({.section = MapTool::Units,
//                                 .place = 10,
//                                 .icon = "shield",
//                                 .caption = "btn-spawn garrisons in vps",
//                                 .tooltip = "tooltip-spawn garrisons in vps",
//                                 .press = [] { FillTowns(Garrisons::OnlyGarrisons); }});
#pragma once

#include "host/offered.h"

#include <QString>

#include <functional>
#include <tuple>

struct MapTool {
    enum Section { Land, Ways, Units };

    struct Form {
        Section section = Land;
        int place = 0;             // in its section, lower first
        const char* icon = "";     // of screens/style/icons
        const char* caption = "";  // the text's key
        const char* tooltip = "";  // the key of the tooltip's text
        std::function<void()> press;
        std::function<bool()> isPossible;  // without this the button can always be pressed
        std::function<QString()> refusal;  // why the tool can't be used now; empty while it can
        const char* question = "";         // asked before a tool whose work can't be undone
    };

    explicit MapTool(Form form) {
        Offered<Form>::Add(std::move(form),
                           [](const Form& one) { return std::tuple(one.section, one.place); });
    }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }  // in order
};
