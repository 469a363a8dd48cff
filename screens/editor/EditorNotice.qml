import QtQuick
import "../style"

// A strip at the lower edge that tells the author how a command went. Windows end above it, the palette beside it.
Item {
    id: notice
    required property QtObject panel
    readonly property string level: "messages"

    Paper {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 2 }
        width: words.width + 72; height: words.height + 20
        Rectangle { x: 0; width: 5; height: parent.height; color: notice.panel.isGood ? "#3d7f4b" : Style.signal }
        Label {
            id: words
            anchors { left: parent.left; leftMargin: 20; verticalCenter: parent.verticalCenter }
            width: Math.min(Math.ceil(implicitWidth), Math.max(360, notice.width - 560) - 72)
            model: notice.panel.error_Description
            color: Style.ink; linkColor: Style.signal
            weight: Font.Medium
        }
        Button {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            width: 30; height: 30
            model: notice.panel.close
            iconName: "close"
        }
    }
}
