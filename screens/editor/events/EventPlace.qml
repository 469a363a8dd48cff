import QtQuick
import "../../style"

// A hex by column and row, and what lies there.
Row {
    id: place
    required property QtObject column
    required property QtObject row
    required property QtObject place

    visible: column.visible
    spacing: 8
    EventField { room: 64; caption: qsTr("txt-column"); TextField { anchors.fill: parent; model: place.column } }
    EventField { room: 64; caption: qsTr("txt-row"); TextField { anchors.fill: parent; model: place.row } }
    EventField { room: name.implicitWidth; Label { id: name; height: parent.height; verticalAlignment: Text.AlignVCenter; model: place.place; color: Style.brassHigh; wrapMode: Text.NoWrap } }
}
