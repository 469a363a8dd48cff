import QtQuick
import "../style"

// A setting with its meaning, and its control at the right edge.
Column {
    id: entry
    required property QtObject row
    property bool isNarrow
    readonly property real room: width - leftPadding

    leftPadding: 8  // a list places its entries itself

    Item {
        visible: entry.row.heading.visible
        width: entry.room
        height: 46
        Label {
            id: heading
            anchors { left: parent.left; bottom: parent.bottom; bottomMargin: 6 }
            model: entry.row.heading
            kind: "heading"; color: Style.brassHigh
        }
        Rule { anchors { left: heading.right; leftMargin: 14; right: parent.right; verticalCenter: heading.verticalCenter } }
    }
    Item {
        id: line
        width: entry.room
        height: Math.max(52, words.height + 18)

        Rectangle {
            anchors { fill: parent; leftMargin: -8; rightMargin: -4 }
            radius: Style.round
            color: Style.steelHigh
            opacity: over.hovered ? 0.45 : 0
            Behavior on opacity { NumberAnimation { duration: Style.quick } }
        }
        HoverHandler { id: over }
        TapHandler { enabled: entry.row.kind === "toggle"; onTapped: entry.row.control.Click() }
        Column {
            id: words
            anchors { left: parent.left; right: control.left; rightMargin: 20; verticalCenter: parent.verticalCenter }
            spacing: 1
            Label { width: parent.width; model: entry.row.name; weight: Font.Medium }
            Label { width: parent.width; model: entry.row.meaning; kind: "small" }
            Label { width: parent.width; model: entry.row.note; kind: "small"; color: Style.brassHigh }
        }
        Loader {
            id: control
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            sourceComponent: ({ toggle: toggle, slider: slider, list: list, steps: steps, line: field, button: button })[entry.row.kind]
        }
    }
    readonly property int wide: isNarrow ? 190 : 260

    Component { id: toggle; Toggle { model: entry.row.control; width: 46; lit: over.hovered } }
    Component {
        id: slider
        Slider {
            width: entry.wide
            model: entry.row.slider
            onPressedChanged: if (!pressed) entry.row.ReleaseSlider()
        }
    }
    Component {
        id: list
        Row {
            spacing: 10
            Picture { anchors.verticalCenter: parent.verticalCenter; visible: path; model: entry.row.picture; height: 22 }
            Dropdown { model: entry.row.control; width: entry.wide }
        }
    }
    Component {
        id: steps
        Row {
            spacing: 6
            Button { model: entry.row.easier; iconName: "minus" }
            Rectangle {
                width: entry.wide - 92; height: Style.height
                radius: Style.round
                color: Style.steelDeep
                Label { anchors.centerIn: parent; model: entry.row.step; weight: Font.Medium }
            }
            Button { model: entry.row.harder; iconName: "plus" }
        }
    }
    Component {
        id: field
        Row {
            spacing: 10
            Rectangle {
                readonly property string written: entry.row.control.value
                width: Style.height; height: Style.height
                radius: Style.round
                color: /^#([0-9a-f]{3}|[0-9a-f]{6}|[0-9a-f]{8})$/i.test(written) ? written : "transparent"
                border { width: 1; color: Style.brass }
            }
            TextField { model: entry.row.control; width: entry.wide - 50 }
        }
    }
    Component { id: button; Button { model: entry.row.button; width: Math.max(150, implicitWidth) } }
}
