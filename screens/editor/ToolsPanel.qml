import QtQuick
import "../style"

// The tools for the whole map. They open beside the palette, so that the map on which they work stays in sight.
Item {
    id: tools
    required property QtObject panel

    component Group: Section {
        id: group
        property int number
        Grid {
            columns: 2
            spacing: 6
            Repeater {
                model: tools.panel.tools
                Button {
                    required property QtObject row
                    visible: row.section === group.number && row.button.visible
                    width: (rows.width - 6) / 2; height: 40
                    model: row.button
                    iconName: row.icon
                }
            }
        }
    }

    Frame {
        anchors { top: parent.top; topMargin: Style.topBar + 48; left: parent.left; leftMargin: 280 }
        width: 420; height: Math.min(implicitHeight, parent.height - Style.topBar - 56)
        implicitHeight: rows.height + 2 * padding
        padding: 12
        ScrollArea {
            id: area
            anchors.fill: parent
            contentHeight: rows.height
            Column {
                id: rows
                width: area.width - 12
                Group { number: 0; title: qsTr("txt-land") }
                Group { number: 1; title: qsTr("txt-roads railways rivers") }
                Group { number: 2; title: qsTr("txt-units") }
                Section {
                    title: qsTr("txt-resize map")
                    note: tools.panel.mapSize_Text.text
                    Repeater {
                        model: tools.panel.sides
                        Row {
                            id: side
                            required property QtObject row
                            spacing: 6
                            Label { width: 84; anchors.verticalCenter: parent.verticalCenter; model: side.row.side }
                            NumberField { width: 110; height: Style.formRow + 4; model: side.row.count }
                            Button { width: 86; height: Style.formRow + 4; model: side.row.add }
                            Button { width: 86; height: Style.formRow + 4; model: side.row.remove }
                        }
                    }
                }
            }
        }
    }
}
