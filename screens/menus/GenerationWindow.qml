import QtQuick
import "../style"

// Shown while a war is being made.
ProgressFrame {
    required property QtObject panel

    title: qsTr("txt-random scenario generator")
    iconName: "shuffle"
    progress: panel.progress
    closes: true
    onCloseAsked: panel.stop.Click()
    Label { width: parent.width; model: panel.stage }
}
