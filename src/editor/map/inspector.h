// The right side of the map editor: the properties of the chosen hex. It is hidden while no hex is chosen.
// Each of its tabs is a component of its own that defines an InspectorTab in its .cpp:
//     static const InScene<OwnerTab> kOwnerTabInScene({Scene::MapEditor}, {.isHidden = true});
//     static const InspectorTab kTownTab({.place = 30,
//                                         .caption = "txt-town",
//                                         .panel = [] { return Scenes::Root().Find<OwnerTab>(); }});
//
// The open tab is shown, the others are hidden. A tab's screen lies in an InspectorPage, which places it.
#pragma once

#include "host/component.h"
#include "host/controls/controls.h"
#include "host/offered.h"

class TileGO;

struct InspectorTab {
    struct Form {
        int place = 0;  // from the left
        const char* caption = "";
        std::function<Component*()> panel;
    };

    explicit InspectorTab(Form form) { Offered<Form>::Add(std::move(form), &Form::place); }

    static const std::vector<Form>& all() { return Offered<Form>::All(); }
};

TileGO& TheHex();  // the chosen hex, Hand::now().selectedPlacedTile

class Inspector : public Component {
    Q_OBJECT
    CONTROL(Dropdown, tabs)
    CONTROL(Label, title)  // the hex's name or kind
    CONTROL(Label, place)  // its column and row
    CONTROL(Button, close)

  public:
    static inline Handle<Inspector> instance;
    void Open(const char* caption);  // opens the tab with this caption

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void ShowTab();
};
