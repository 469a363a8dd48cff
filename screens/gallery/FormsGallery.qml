import QtQuick
import "../style"

// What forms and editors are made of.
Item {
    id: gallery
    required property QtObject panel

    MapTable { anchors.fill: parent }
    Frame {
        id: form
        x: 16; y: 16
        width: 560; height: parent.height - 32
        title: "A form"
        iconName: "pen"
        Tabs { id: pages; width: parent.width; model: gallery.panel.pages }
        Column {
            anchors { left: parent.left; right: parent.right; top: pages.bottom; topMargin: 10 }
            spacing: 4
            Section {
                title: "Strength"
                note: "2 changed"
                FormRow { caption: "Name"; TextField { width: parent.width; height: parent.height; model: gallery.panel.name } }
                FormRow { caption: "Health points"; isChanged: true; NumberField { height: parent.height; model: gallery.panel.health } }
                FormRow {
                    caption: "Attack range"
                    problem: gallery.panel.range.problem
                    NumberField { height: parent.height; model: gallery.panel.range }
                }
                FormRow {
                    caption: "How far it sees in fog, in hexes"
                    isChanged: true
                    tip: "Two hexes are usual."
                    NumberField { height: parent.height; model: gallery.panel.sight }
                }
                FormRow { caption: "Country"; Dropdown { width: parent.width; height: parent.height; model: gallery.panel.country } }
            }
            Section {
                title: "What it can do"
                CheckGrid { model: gallery.panel.abilities }
            }
            Section { title: "Costs"; note: "as the game has them"; isOpen: false }
        }
    }
    Frame {
        anchors { left: form.right; leftMargin: 16; right: parent.right; rightMargin: 16; top: form.top; bottom: form.bottom }
        title: "A palette"
        iconName: "terrain"
        TilePalette { anchors.fill: parent; model: gallery.panel.terrain }
    }
}
