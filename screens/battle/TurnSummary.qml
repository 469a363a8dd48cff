import QtQuick
import "../style"

Item {
    id: summary
    required property QtObject panel

    readonly property bool isLow: height < 560

    Frame {
        visible: Desk.covers === 0
        readonly property int above: summary.isLow ? 102 : Desk.switchesEnd + Desk.gap
        readonly property int below: summary.isLow ? 8 : Math.max(Desk.turnHeight + Desk.gap, Desk.unitHeight)
        x: Math.max((parent.width - width) / 2, Math.min(Desk.leftEdge, parent.width - width - 8))
        y: above
        width: summary.isLow ? Math.min(800, parent.width - 16)
                             : Math.max(Math.min(800, parent.width - 640), Math.min(640, parent.width - 24))  // beside the minimap
        height: Math.min(table.implicitHeight + 76, parent.height - above - below)
        title: qsTr("txt-summary title")
        iconName: "list"
        padding: 12
        closes: true
        onCloseAsked: summary.panel.close.Click()
        NationTable { id: table; anchors.fill: parent; model: summary.panel.table }
    }
}
