import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool page: panel.back.visible  // another section has other entries at the same places
    readonly property bool isLow: height < Style.low
    readonly property int side: Math.max(20, width * 0.045)

    Rectangle {  // the words stand on calm ground
        width: menu.isLow ? parent.width : Math.min(parent.width, 760); height: parent.height
        gradient: Gradient {
            orientation: Gradient.Horizontal
            GradientStop { position: 0; color: "#e60c1114" }
            GradientStop { position: menu.isLow ? 0.7 : 0.45; color: "#d00c1114" }
            GradientStop { position: 1; color: "#000c1114" }
        }
    }

    Item {
        id: face
        anchors.fill: parent
        visible: !menu.panel.isCovered

        Text {
            id: title
            x: menu.side; y: menu.isLow ? 10 : menu.height * 0.075
            text: "Vardenhold"
            font: Style.heading(menu.isLow ? 38 : Math.min(84, menu.height * 0.095), Font.Bold)
            color: Style.paper
            style: Text.Raised
            styleColor: "#a0000000"
        }
        Rectangle {
            id: line
            anchors { left: title.left; top: title.bottom; topMargin: menu.isLow ? 0 : 6 }
            width: 120; height: 3
            color: Style.brass
        }
        ArrowKeys {
            id: entries
            anchors {
                left: parent.left; leftMargin: menu.side - 18
                top: line.bottom; topMargin: menu.isLow ? 14 : 28
                bottom: parent.bottom; bottomMargin: menu.isLow ? 6 : 40
            }
            width: menu.isLow ? parent.width - 2 * menu.side : Math.min(440, parent.width * 0.6)
            readonly property int columns: menu.isLow ? 2 : 1
            readonly property int size: Math.max(17, Math.min(28, height / (Math.ceil(list.count / columns) + 2) / 1.85))
            Grid {
                columns: entries.columns
                flow: Grid.TopToBottom
                rows: Math.ceil((list.count + (menu.panel.back.visible ? 1 : 0)) / columns)
                Repeater {
                    id: list
                    model: menu.panel.entries
                    MenuButton {
                        required property QtObject row
                        model: row.entry
                        iconName: row.icon
                        note: row.note.text
                        size: entries.size
                        room: entries.width / entries.columns
                    }
                }
                MenuButton { model: menu.panel.back; iconName: "undo"; size: entries.size; room: entries.width / entries.columns }
            }
        }
        Label {
            anchors { right: parent.right; bottom: parent.bottom; margins: 14 }
            model: menu.panel.gameVersion_text
            kind: "small"
        }
        Paper {
            visible: menu.panel.problem.text
            anchors { right: parent.right; bottom: parent.bottom; margins: 44 }
            width: Math.min(460, parent.width * 0.4); height: trouble.height + 32
            Label { id: trouble; x: 16; y: 16; width: parent.width - 32; model: menu.panel.problem; color: Style.inkTones.bad }
        }
    }
}
