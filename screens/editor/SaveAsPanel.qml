import QtQuick
import "../style"

// Saves the map under another name. It opens below its button.
Item {
    id: menu
    required property QtObject panel

    Frame {
        anchors { left: parent.left; leftMargin: 8; top: parent.top; topMargin: Style.topBar + 8 }
        width: 380; height: implicitHeight
        padding: 14
        Column {
            width: 352
            spacing: 10
            Label { text: qsTr("tooltip-save as"); kind: "small" }
            Row {
                spacing: 8
                TextField { id: name; width: 236; model: menu.panel.saveAs_inputField; iconName: "pen" }
                Button { width: 108; model: menu.panel.save; iconName: "save" }
            }
            Label {
                width: parent.width
                visible: text
                text: menu.panel.saveAs_inputField.problem
                kind: "small"; color: Qt.lighter(Style.signal, 1.25)
            }
            Rule { width: parent.width }
            Button { width: parent.width; model: menu.panel.convert; iconName: "refresh" }
        }
    }
}
