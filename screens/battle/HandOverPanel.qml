import QtQuick
import "../style"

Item {
    id: panel_
    required property QtObject panel
    readonly property bool isAlone: true  // Tab leads to nothing below this screen

    MapTable { anchors.fill: parent }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Frame {
        anchors.centerIn: parent
        padding: 26
        Column {
            width: 420
            spacing: 14
            Picture { anchors.horizontalCenter: parent.horizontalCenter; model: panel_.panel.flag; height: 72 }
            Label { model: panel_.panel.nextPlayer; kind: "heading"; width: parent.width; horizontalAlignment: Text.AlignHCenter }
            Label { model: panel_.panel.explanation; kind: "small"; width: parent.width; horizontalAlignment: Text.AlignHCenter }
            TextField { model: panel_.panel.password; iconName: "lock"; width: parent.width }
            Button { model: panel_.panel.startTurn; width: parent.width; height: 46; wanted: false; chosen: true }
        }
    }
    Button {
        anchors { right: parent.right; top: parent.top; margins: 8 }
        model: panel_.panel.menu
        iconName: "menu"
        width: 40; height: 34
    }
}
