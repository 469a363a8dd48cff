import QtQuick
import "../style"

// All controls in all their states and scripts, laid out like a screen of the game.
Item {
    id: gallery
    required property QtObject panel

    MapTable { anchors.fill: parent }
    Timer { running: true; interval: 50; onTriggered: country.open = true }

    // --- Readouts
    Frame {
        id: bar
        x: 16; y: 16
        width: parent.width - 32; height: 60
        padding: 10
        Row {
            anchors.verticalCenter: parent.verticalCenter
            leftPadding: 8
            spacing: 32
            Picture { anchors.verticalCenter: parent.verticalCenter; path: "Flags/Finland"; height: 30 }
            Repeater {
                model: [["coin", gallery.panel.money], ["person", gallery.panel.manpower], ["map", gallery.panel.date]]
                Row {
                    required property var modelData
                    spacing: 8
                    Icon { anchors.verticalCenter: parent.verticalCenter; name: parent.modelData[0]; color: Style.brassHigh }
                    Label { anchors.verticalCenter: parent.verticalCenter; model: parent.modelData[1]; kind: "readout" }
                }
            }
        }
        Row {
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            spacing: Style.gap
            LoadingWheel { anchors.verticalCenter: parent.verticalCenter; size: 26 }
            RefreshButton {}
            Repeater {
                model: ["pause", "play", "speed", "save", "undo", "next", "gear"]
                Button { required property string modelData; iconName: modelData; lit: modelData === "play" }
            }
            Button { model: gallery.panel.endTurn; iconName: "arrow" }
        }
    }

    // --- Controls and their states
    Frame {
        id: controls
        anchors { left: bar.left; top: bar.bottom; topMargin: 16 }
        width: 424; height: 600
        title: "Controls"
        iconName: "gear"
        Column {
            width: parent.width
            spacing: 12
            Grid {
                columns: 3
                spacing: Style.gap
                Button { model: gallery.panel.ready; width: 125; iconName: "flag" }
                Button { text: "Hovered"; lit: true; width: 125 }
                Button { text: "Pressed"; down: true; width: 125 }
                Button { text: "Wanted"; wanted: true; width: 125 }
                Button { text: "Keyboard"; ringed: true; width: 125 }
                Button { model: gallery.panel.refused; width: 125 }
            }
            Row {
                spacing: 14
                Toggle { model: gallery.panel.fog }
                Toggle { model: gallery.panel.weather }
                Toggle { model: gallery.panel.locked }
            }
            Column {
                width: parent.width
                Label { model: gallery.panel.volumeText }
                Slider { model: gallery.panel.volume; width: parent.width }
            }
            Column {
                width: parent.width
                Label { model: gallery.panel.difficultyText }
                Slider { model: gallery.panel.difficulty; width: parent.width }
            }
            TextField { model: gallery.panel.search; iconName: "search"; width: parent.width }
            Row {
                spacing: Style.gap
                TextField { model: gallery.panel.name; width: 192; focus: true }
                TextField { model: gallery.panel.password; iconName: "lock"; width: 192 }
            }
            Row {
                spacing: Style.gap
                Dropdown { model: gallery.panel.type; width: 192 }
                Dropdown { id: country; model: gallery.panel.country; width: 192 }
            }
            Label { model: gallery.panel.links; width: 192 }
        }
    }

    // --- Scripts
    Frame {
        id: scripts
        anchors { left: controls.right; leftMargin: 16; top: controls.top }
        width: 584; height: 600
        title: "Order of battle"
        iconName: "flag"
        Column {
            width: parent.width
            Repeater {
                model: gallery.panel.samples
                Item {
                    id: sample
                    required property QtObject row
                    required property int index
                    width: parent.width; height: 86
                    Rule { visible: sample.index > 0; width: parent.width }
                    Column {
                        anchors.verticalCenter: parent.verticalCenter
                        spacing: 4
                        Label { model: sample.row.heading; kind: "heading"; language: sample.row.language }
                        Label { model: sample.row.text; language: sample.row.language; color: Style.chalkDim }
                    }
                    Button {
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        model: sample.row.action
                        language: sample.row.language
                        width: 132
                    }
                }
            }
        }
    }

    // --- A window with a list
    WindowFrame {
        id: reserve
        model: gallery.panel.reserve
        iconName: "sword"
        RowList {
            anchors.fill: parent
            model: gallery.panel.units
            delegate: Rectangle {
                id: unit
                required property QtObject row
                required property int index
                width: ListView.view.width - 14
                height: 52
                radius: 2
                color: index === 1 ? Style.steelHigh : Style.steelDeep
                Icon { id: picture; x: 12; anchors.verticalCenter: parent.verticalCenter; name: unit.row.picture; color: Style.brassHigh }
                Column {
                    anchors { left: picture.right; leftMargin: 12; verticalCenter: parent.verticalCenter }
                    Label { model: unit.row.name; weight: Font.Medium }
                    Label { model: unit.row.place; kind: "small" }
                }
                Progress {
                    anchors { right: price.left; rightMargin: 14; verticalCenter: parent.verticalCenter }
                    width: 90
                    model: unit.row.strength
                }
                Label {
                    id: price
                    anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
                    width: 32
                    model: unit.row.price
                    kind: "readout"
                    horizontalAlignment: Text.AlignRight
                }
            }
        }
    }

    // --- What somebody says
    MessageFrame {
        id: message
        anchors { left: reserve.left; right: reserve.right; top: reserve.bottom; topMargin: 16 }
        panel: gallery.panel.message
    }
    Item {
        anchors { left: reserve.left; right: reserve.right; top: message.bottom; topMargin: 16; bottom: parent.bottom; bottomMargin: 16 }
        clip: true
        ConfirmationFrame { anchors.fill: parent; panel: gallery.panel.question }
    }
    TooltipFrame {
        model: gallery.panel.tooltips
        rested: true
        pointer: Qt.point(60, parent.height - 24)
    }

    // --- Icons and pictures
    Frame {
        anchors { left: scripts.left; right: scripts.right; top: scripts.bottom; topMargin: 16; bottom: parent.bottom; bottomMargin: 16 }
        Flow {
            id: icons
            width: parent.width
            spacing: 11
            Repeater {
                model: gallery.panel.icons
                Icon { required property string modelData; name: modelData; size: 22 }
            }
        }
        Row {
            anchors { top: icons.bottom; topMargin: 14 }
            spacing: 6
            Repeater {
                model: gallery.panel.pictures
                Picture { required property QtObject row; model: row; height: 48 }
            }
        }
    }
}
