import QtQuick
import "../style"

// The names above two columns of figures: the unit, and the class with which it is compared.
Item {
    id: head
    property QtObject columns  // FigureColumns
    readonly property real half: (width - arrow.width - 2 * names.spacing) / 2

    height: 20
    opacity: columns && columns.into.visible ? 1 : 0
    Row {
        id: names
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        spacing: 5
        component Name: Label {
            property real other
            width: Math.min(implicitWidth, Math.max(head.half, 2 * head.half - other))
            kind: "small"
            wrapMode: Text.NoWrap; elide: Text.ElideRight
        }
        Name { id: unit; other: into.implicitWidth; model: head.columns ? head.columns.unit : null; color: Style.inkDim }
        Icon { id: arrow; anchors.verticalCenter: parent.verticalCenter; name: "arrow"; size: 13; color: Style.inkDim }
        Name { id: into; other: unit.implicitWidth; model: head.columns ? head.columns.into : null; color: Style.ink; weight: Font.Bold }
    }
}
