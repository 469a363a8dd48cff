import QtQuick
import "../style"

// A dispatch from the scenario, on a large sheet.
Item {
    id: screen
    required property QtObject panel
    readonly property string level: "messages"

    Veil {}
    Cover {}
    Paper {
        anchors.centerIn: parent
        width: Math.min(680, parent.width - 40)
        height: Math.min(parent.height - 60, story.height + 70 + Style.height)

        ScrollArea {
            id: area
            anchors { fill: parent; margins: 26; bottomMargin: 36 + Style.height }
            contentHeight: story.height
            Column {
                id: story
                width: area.width - 18
                spacing: 10
                Label { model: screen.panel.date; kind: "heading"; color: Style.ink }
                Rectangle { width: 60; height: 3; color: Style.brass }
                Label {
                    width: parent.width
                    model: screen.panel.message_Text
                    color: Style.ink
                    linkColor: "#1d5f86"
                    lineHeight: 1.2
                }
            }
        }
        Button {
            anchors { right: parent.right; bottom: parent.bottom; margins: 18 }
            model: screen.panel.close_button
        }
    }
}
