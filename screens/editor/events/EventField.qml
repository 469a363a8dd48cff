import QtQuick
import "../../style"

// A control below its caption, and below both what is wrong with what was written.
Column {
    id: entry
    property QtObject model
    property string caption
    property int room: 110
    property int lines: 1
    default property alias content: place.data
    readonly property string problem: model && model.problem ? model.problem : ""

    visible: !model || model.visible
    width: Math.max(room, Math.ceil(name.implicitWidth))
    spacing: 1
    Label { id: name; text: entry.caption || " "; kind: "small"; wrapMode: Text.NoWrap }
    Item { id: place; width: entry.room; height: Style.formRow + 2 + (entry.lines - 1) * 22 }
    Label { visible: entry.problem; width: entry.width; text: entry.problem; kind: "small"; color: Qt.lighter(Style.signal, 1.25) }
}
