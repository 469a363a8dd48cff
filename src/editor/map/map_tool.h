// A button of the panel of tools, which act on the whole map at once. Whatever offers one defines it in its
// own .cpp:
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
        const char* tooltip = "";  // likewise
        std::function<void()> press;
        std::function<bool()> isPossible;  // without one always
        std::function<QString()> refusal;  // where one has to be told why not; empty while it can be done
        const char* question = "";         // asked first, for what nothing takes back
    };

    explicit MapTool(Form form) {
        Offered<Form>::Add(std::move(form),
                           [](const Form& one) { return std::tuple(one.section, one.place); });
    }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }  // in order
};
