import QtQuick
import "../style"

// A NumberRow of the map editor. It has no way back, whose room the field takes.
FormRow {
    id: line
    required property QtObject row
    caption: row.name.text
    tip: row.name.tooltip
    problem: row.field.problem
    visible: row.field.visible
    NumberField { anchors { fill: parent; rightMargin: -30 } model: line.row.field }
}
