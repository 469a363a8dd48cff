import QtQuick
import "../style"

// News between nations, read from flag to flag.
Item {
    id: screen
    required property QtObject panel
    readonly property string level: "messages"

    component Nation: Column {
        id: nation
        property QtObject flag
        property QtObject name
        visible: flag.visible
        width: 112
        spacing: 6
        Picture { anchors.horizontalCenter: parent.horizontalCenter; model: nation.flag; height: 56 }
        Label { width: parent.width; model: nation.name; kind: "small"; color: Style.ink; horizontalAlignment: Text.AlignHCenter }
    }

    Cover {}
    Paper {
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.horizontalCenterOffset: screen.panel.place % 5 * 18
        y: parent.height * 0.12 + screen.panel.place % 5 * 28
        width: 500
        height: news.height + Style.height + 52

        Row {
            id: news
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 20 }
            spacing: 14
            Nation { id: first; flag: screen.panel.Player1; name: screen.panel.name1 }
            Label {
                width: parent.width - (first.width + parent.spacing) * (second.visible ? 2 : 1)
                height: Math.max(implicitHeight, first.height)
                model: screen.panel.text
                kind: "heading"
                color: Style.ink
                horizontalAlignment: Text.AlignHCenter
                verticalAlignment: Text.AlignVCenter
            }
            Nation { id: second; flag: screen.panel.Player2; name: screen.panel.name2 }
        }
        Button {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 16 }
            model: screen.panel.close_button
        }
    }
}
