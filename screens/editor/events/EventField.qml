import QtQuick
import "../../style"

// A value with its caption above it and, below it, what is wrong with it. Another control can stand in place of the value's own: its model
// is then given as `model`.
Column {
    id: entry
    property QtObject row
    property QtObject model: row ? row.control : null
    property string caption: row && row.kind !== "toggle" ? row.name.text : ""
    property int room: 110
    property int lines: 1
    default property alias content: place.data
    readonly property string problem: model && model.problem ? model.problem : ""

    visible: !model || model.visible
    width: Math.max(room, Math.ceil(name.implicitWidth))
    spacing: 1
    Label { id: name; text: entry.caption || " "; kind: "small"; wrapMode: Text.NoWrap }
    Item {
        id: place
        width: entry.room
        height: Style.formRow + 2 + (entry.lines - 1) * 22
        ValueControl { anchors.fill: parent; row: entry.row }
    }
    Label { visible: entry.problem; width: entry.width; text: entry.problem; kind: "small"; color: Qt.lighter(Style.signal, 1.25) }
}
