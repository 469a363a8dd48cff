import QtQuick
import "../style"

Item {
    id: speed
    required property QtObject panel

    Rectangle { anchors.fill: parent; color: "#0c1216"; opacity: speed.panel.veil * 0.45 }
    Icon { anchors.centerIn: parent; name: "pause"; size: 120; opacity: speed.panel.veil * 0.5 }
    Frame {
        visible: speed.panel.timeSpeed_text.visible
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 62 }
        padding: 12
        Label { model: speed.panel.timeSpeed_text; kind: "readout" }
    }
}
