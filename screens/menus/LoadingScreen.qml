import QtQuick
import "../style"

Item {
    required property QtObject panel

    Veil { color: "#d00c1114" }
    Column {
        anchors { centerIn: parent; verticalCenterOffset: -56 }  // above the message that tells how far the loading has come
        spacing: 12
        LoadingWheel { anchors.horizontalCenter: parent.horizontalCenter; size: 64; color: Style.brassHigh }
        Label { text: qsTr("txt-loading"); kind: "heading" }
    }
}
