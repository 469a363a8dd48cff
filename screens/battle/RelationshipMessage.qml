import QtQuick
import "../style"

// News between nations: their flags and one line.
Item {
    id: screen
    required property QtObject panel
    readonly property int level: 1

    Paper {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.horizontalCenterOffset: screen.panel.place % 5 * 18
        y: parent.height * 0.2 + screen.panel.place % 5 * 28
        width: 420
        height: column.height + 40

        Column {
            id: column
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 20 }
            spacing: 14
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 26
                Picture { model: screen.panel.Player1; height: 64 }
                Picture { model: screen.panel.Player2; height: 64 }
            }
            Label {
                width: parent.width
                model: screen.panel.text
                kind: "heading"
                color: Style.ink
                horizontalAlignment: Text.AlignHCenter
            }
            Button { anchors.horizontalCenter: parent.horizontalCenter; model: screen.panel.close_button }
        }
    }
}
