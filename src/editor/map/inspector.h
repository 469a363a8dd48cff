// The right side of the map editor: what can be said of the hex at hand. It is shown while there is one. Each
// of its tabs is a component of its own that defines an InspectorTab in its .cpp:
//
//     static const InScene<OwnerTab> kOwnerTabInScene({Scene::MapEditor}, {.isHidden = true});
//     static const InspectorTab kTownTab({.place = 30,
//                                         .caption = "txt-town",
//                                         .panel = [] { return Scenes::Root().Find<OwnerTab>(); }});
//
// The open one is shown, the others are hidden. Its screen lies in an InspectorPage, which places it.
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

TileGO& TheHex();  // at hand, Hand::now().selectedPlacedTile

class Inspector : public Component {
    Q_OBJECT
    CONTROL(Dropdown, tabs)
    CONTROL(Label, title)  // the hex: its name or kind
    CONTROL(Label, place)  // its column and row
    CONTROL(Button, close)

  public:
    static inline Handle<Inspector> instance;
    void Open(const char* caption);  // the tab that has it

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnHide() override;

  private:
    void ShowTab();
};
