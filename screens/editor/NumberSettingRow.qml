import QtQuick
import "../style"

// A NumberRow of the map editor.
FormRow {
    id: line
    required property QtObject row
    caption: row.name.text
    tip: row.name.tooltip
    problem: row.field.problem
    visible: row.field.visible
    NumberField { anchors.fill: parent; model: line.row.field }
}
