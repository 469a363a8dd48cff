// How a panel is reached in a battle: its button in the bar of panels, and its key. The panel defines one in
// its own .cpp; there is no list of them to add to.
//
//     static const PanelButton kResearchButton(
//         {.place = 60,
//          .icon = "flask",
//          .tooltip = "btn-research",
//          .panel = [] { return ResearchMenu::instance; },
//          .press = [] { ResearchMenu::instance->ManageTechTreePanel(); }});
#pragma once

#include "host/offered.h"

#include <QString>

class Component;
struct PlayerSettings;
enum class KeyCode : int32_t;

struct PanelButton {
    // A panel without `press` has no button; Escape closes it all the same.
    struct Form {
        int place = 0;                      // in the bar, lower first
        const char* icon = "";              // of screens/style/icons
        const char* tooltip = "";           // the text's key; the key to press is added to it
        std::function<Component*()> panel;  // the button is lit while this panel is in sight
        std::function<void()> press;        // opens or closes it, or tells why not
        // The panel is about the nation whose turn it is, which must not be a computer's.
        bool needsTurn = false;
        KeyCode PlayerSettings::*key = nullptr;
        std::function<bool()> isOffered;   // without this the button is always there
        std::function<QString()> refusal;  // why the button can't be pressed now; empty when it can
        // What waits in the panel, as short as "3". Asked every frame.
        std::function<QString()> badge;
        // Shows an hourglass: nothing waits in the panel yet, but something will.
        std::function<bool()> isMaking;
        bool staysOpen = false;     // when turns end; Escape closes the panel before anything else
        bool outlivesTurn = false;  // the panel may tell of what has happened in another nation's turn
        bool givesWay = false;      // the panel closes when another one opens that closes others
        bool closesOthers = false;
        bool coversMap = false;  // the map, and all panels that were opened before
    };

    explicit PanelButton(Form form) { Offered<Form>::Add(std::move(form), &Form::place); }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }  // in the bar's order
};
