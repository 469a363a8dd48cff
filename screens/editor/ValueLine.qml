import QtQuick
import "../style"

// A value of the map editor in a line of a form, without a button that takes a change back.
FormRow {
    id: line
    required property QtObject row
    caption: row.name.text
    tip: row.name.tooltip
    problem: row.control.problem || ""
    hasWayBack: false
    visible: row.control.visible
    ValueControl { anchors.fill: parent; row: line.row }
}
