import QtQuick
import "../style"

// What a tab of the inspector shows: rows below each other, in its place on the right.
Item {
    id: page
    required property QtObject panel
    default property alias content: rows.data

    ScrollArea {
        id: area
        anchors {
            right: parent.right; rightMargin: 20
            top: parent.top; topMargin: Style.topBar + 96; bottom: parent.bottom; bottomMargin: 20
        }
        width: 296
        contentHeight: rows.height
        Column {
            id: rows
            width: area.width - 12
            spacing: 6
        }
    }
}
