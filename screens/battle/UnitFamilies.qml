import QtQuick
import "../style"

// The families of units, one of which is chosen.
Row {
    id: line
    property QtObject model  // UnitFamilies
    property real room  // for the whole line
    property int widest: 88  // of one picture
    property bool isSmall

    spacing: 4
    Repeater {
        model: line.model.rows
        Item {
            id: family
            required property QtObject row
            width: Math.min(line.widest, (line.room - 9 * line.spacing) / 10); height: line.isSmall ? 38 : 52
            Button { anchors.fill: parent; model: family.row.button; lit: hovered || family.row.isChosen }
            Rectangle {
                anchors.fill: parent
                visible: family.row.isChosen
                radius: Style.round
                color: "transparent"
                border { width: 2; color: Style.brassHigh }
            }
            Picture { anchors.centerIn: parent; model: family.row.image; width: parent.width - 10; height: parent.height - 8 }
        }
    }
}
