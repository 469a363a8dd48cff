import QtQuick
import "../style"

Rectangle {
    required property QtObject panel

    color: "#d00c1114"
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Column {
        anchors.centerIn: parent
        spacing: 12
        LoadingWheel { anchors.horizontalCenter: parent.horizontalCenter; size: 64; color: Style.brassHigh }
        Label { text: qsTr("txt-loading"); kind: "heading" }
    }
}
