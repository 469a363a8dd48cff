import QtQuick
import "../style"

BoardFrame {
    id: board
    title: qsTr("btn-manual")
    iconName: "book"
    widest: 980
    property QtObject shown

    RowList {
        id: list
        width: board.isSmall ? 200 : 280; height: parent.height
        model: board.panel.topics
        delegate: Button {
            id: topic
            required property QtObject row
            width: list.width - 14; height: list.rowHeight
            isQuiet: true
            chosen: board.shown === row
            onClicked: board.shown = row
            Component.onCompleted: if (!board.shown) board.shown = row
            Label {
                anchors { left: parent.left; right: parent.right; margins: 12; verticalCenter: parent.verticalCenter }
                text: topic.row.title.text
                color: topic.writing
                weight: Font.Medium
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
        }
    }
    Paper {
        anchors { left: list.right; leftMargin: 14; right: parent.right; top: parent.top; bottom: parent.bottom }
        ScrollArea {
            id: area
            anchors { fill: parent; margins: board.isSmall ? 14 : 26; rightMargin: 10 }
            contentHeight: words.height
            Column {
                id: words
                width: area.width - 16
                spacing: 12
                Label { width: parent.width; model: board.shown?.title ?? null; kind: "heading"; color: Style.ink }
                Rectangle { width: 60; height: 3; color: Style.brass }
                Repeater {
                    model: board.shown ? board.shown.body.text.trim().split("\n\n") : []
                    Label {
                        required property string modelData
                        width: words.width
                        text: modelData
                        color: Style.ink; lineHeight: 1.2
                    }
                }
            }
        }
    }
}
