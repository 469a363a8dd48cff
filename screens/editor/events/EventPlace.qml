import QtQuick
import "../../style"

// A hex by column and row, and what lies there.
Row {
    id: place
    required property QtObject column
    required property QtObject row
    required property QtObject place

    visible: column.control.visible
    spacing: 8
    EventField {
        room: 64
        caption: place.column.name.text
        model: place.column.control
        TextField { anchors.fill: parent; model: place.column.control }
    }
    EventField {
        room: 64
        caption: place.row.name.text
        model: place.row.control
        TextField { anchors.fill: parent; model: place.row.control }
    }
    EventField {
        room: name.implicitWidth
        Label {
            id: name
            height: parent.height
            model: place.place
            color: Style.brassHigh
            verticalAlignment: Text.AlignVCenter
            wrapMode: Text.NoWrap
        }
    }
}
