import QtQuick
import "../style"

Item {
    id: summary
    required property QtObject panel

    Frame {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 118 }  // below the switches
        width: Math.max(Math.min(800, parent.width - 640), Math.min(640, parent.width - 24))  // beside the minimap
        height: Math.min(table.implicitHeight + 76, parent.height - 118 - 214)  // above the unit's card
        title: qsTr("txt-summary title")
        iconName: "list"
        padding: 12
        closes: true
        onCloseAsked: summary.panel.close.Click()
        NationTable { id: table; anchors.fill: parent; model: summary.panel.table }
    }
}
