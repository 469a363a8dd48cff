import QtQuick
import "../style"

// News between nations: their flags and one line.
Item {
    id: screen
    required property QtObject panel
    readonly property int level: 1

    component Words: Label {
        model: screen.panel.text
        kind: "heading"
        color: Style.ink
        horizontalAlignment: Text.AlignHCenter
    }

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
            Row {  // who, what, whom
                id: news
                readonly property bool isMutual: screen.panel.Player2.visible
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 18
                Picture { id: first; anchors.verticalCenter: parent.verticalCenter; model: screen.panel.Player1; height: 60 }
                Words { visible: news.isMutual; anchors.verticalCenter: parent.verticalCenter; width: column.width - 2 * (first.width + news.spacing) }
                Picture { anchors.verticalCenter: parent.verticalCenter; model: screen.panel.Player2; height: 60 }
            }
            Words { visible: !news.isMutual; width: parent.width }
            Button { anchors.horizontalCenter: parent.horizontalCenter; model: screen.panel.close_button }
        }
    }
}
