import QtQuick
import "../style"

// What all nations have done since the last turn, in a low strip: most of the map stays in sight.
Item {
    id: summary
    required property QtObject panel

    Frame {
        visible: Desk.covers === 0
        // The front is in the middle: it keeps to the foot where it fits between the card of a unit under the pointer and
        // the end of the turn, unless the orders of a selected one lie there.
        readonly property real middle: (parent.width - width) / 2
        readonly property real atFoot: Math.max(middle, Desk.leftEdge, 360)
        readonly property bool isAtFoot: !Desk.isLow && !Desk.hasUnit && atFoot + width <= parent.width - 320
        // Elsewhere beside the slips that tell what happened, where they lie open
        x: isAtFoot ? atFoot : Math.max(middle, Math.min(Desk.leftEdge + (Desk.isLow ? 0 : 290), parent.width - width - 8))
        y: isAtFoot ? parent.height - height - Desk.gap : Desk.isLow ? 102 : Desk.switchesEnd + Desk.gap
        width: Desk.isLow ? Math.min(800, parent.width - 16) : Math.min(760, parent.width - 24)
        height: Math.min(210, table.implicitHeight + head.height + 2 * padding)
        padding: 8
        Item {
            id: head
            width: parent.width; height: 30
            Label {
                x: 8; anchors.verticalCenter: parent.verticalCenter
                width: parent.width - close.width - 16
                text: qsTr("txt-summary title")
                weight: Font.Bold; color: Style.brassHigh
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Button {
                id: close
                y: -2; anchors.right: parent.right
                width: Style.touch(30); height: 30
                iconName: "close"
                onClicked: summary.panel.close.Click()
            }
        }
        NationTable {
            id: table
            anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: parent.bottom }
            model: summary.panel.table
            high: 26
        }
    }
}
