import QtQuick
import "../style"

// What all nations have done since the last turn: first a strip about the player's own nation, so that the map stays in sight, and all of
// it when he asks for that.
Item {
    id: summary
    required property QtObject panel

    Frame {
        id: frame
        visible: Desk.covers === 0
        // The front is in the middle of the map, so the strip lies at the lower edge, where it fits between the card of a unit under the
        // pointer and the end of the turn, unless the orders of a selected unit lie there.
        readonly property real middle: (parent.width - width) / 2
        readonly property real first: Math.max(Desk.leftEdge, 360)
        readonly property real room: parent.width - 320 - first
        readonly property bool isAtFoot: !Desk.isLow && !Desk.hasUnit && width <= room
        readonly property real widest: Desk.isLow ? Math.min(800, parent.width - 16) : Math.max(560, Math.min(760, room))
        readonly property real strip: title.implicitWidth + figures.implicitWidth + buttons.width + 2 * padding + 40
        // Elsewhere it lies beside the news, where that is open.
        x: isAtFoot ? Math.max(middle, first) : Math.max(middle, Math.min(Desk.leftEdge + (Desk.isLow ? 0 : 290), parent.width - width - 8))
        y: isAtFoot ? parent.height - height - Desk.gap : Desk.isLow ? 102 : Desk.switchesEnd + Desk.gap
        width: summary.panel.isWhole ? widest : Math.min(Math.max(widest, room), strip)
        height: summary.panel.isWhole ? Math.min(210, table.implicitHeight + head.height + 2 * padding) : head.height + 2 * padding
        padding: 8
        Item {
            id: head
            width: parent.width; height: summary.panel.isWhole ? 30 : Math.max(30, figures.height)
            Label {
                id: title
                x: 8; anchors.verticalCenter: parent.verticalCenter
                width: Math.min(implicitWidth, parent.width - buttons.width - 16)
                text: qsTr("txt-summary title")
                weight: Font.Bold; color: Style.brassHigh
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Label {
                id: figures
                visible: !summary.panel.isWhole
                x: title.x + title.width + 16; anchors.verticalCenter: parent.verticalCenter
                width: parent.width - x - buttons.width - 8
                model: summary.panel.own
                kind: "small"; color: Style.chalk
            }
            Row {
                id: buttons
                y: -2; anchors.right: parent.right
                spacing: 4
                Button {
                    visible: !summary.panel.isWhole
                    width: Style.touch(30); height: 30
                    iconName: "plus"
                    model: summary.panel.unfold
                }
                Button {
                    width: Style.touch(30); height: 30
                    iconName: "close"
                    onClicked: summary.panel.close.Click()
                }
            }
        }
        NationTable {
            id: table
            visible: summary.panel.isWhole
            anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: parent.bottom }
            model: summary.panel.table
            high: 26
        }
    }
}
