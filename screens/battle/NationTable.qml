import QtQuick
import "../style"

// A line for each nation, with its figures. A press on a heading sorts the table by that column.
Rectangle {
    id: table
    required property QtObject model
    property int high: 30  // of a row
    readonly property int wide: width < 560 ? 132 : width < 720 ? 180 : 210  // of the nation's name
    readonly property real column: (width - wide - 24) / Math.max(1, model.headings.count - 1)

    color: Style.steelDeep
    radius: Style.round
    implicitHeight: 50 + model.nations.count * (high + 1) + 6

    Row {
        id: head
        x: 8; y: 5
        Repeater {
            model: table.model.headings
            Item {
                id: heading
                required property QtObject row
                required property int index
                width: index ? table.column : table.wide
                height: 42
                Rectangle {
                    anchors { fill: parent; margins: 1 }
                    radius: Style.round
                    color: press.pressed ? Style.steel : Style.steelHigh
                    opacity: press.containsMouse || heading.row.order ? 1 : 0
                    Behavior on opacity { NumberAnimation { duration: Style.quick } }
                }
                Icon {
                    id: order
                    anchors { verticalCenter: parent.verticalCenter; left: parent.left; leftMargin: 4 }
                    visible: heading.row.order
                    name: "chevron"
                    size: 13
                    color: Style.brassHigh
                    rotation: heading.row.order > 0 ? 180 : 0
                }
                Label {
                    anchors { fill: parent; leftMargin: heading.row.order ? 19 : heading.index ? 2 : 8; rightMargin: 8 }
                    text: heading.row.sort.text
                    kind: "small"
                    color: heading.row.order ? Style.brassHigh : Style.chalkDim
                    horizontalAlignment: heading.index ? Text.AlignRight : Text.AlignLeft
                    verticalAlignment: Text.AlignVCenter
                    fontSizeMode: Text.Fit
                    minimumPixelSize: 8
                    wrapMode: Text.WordWrap
                    maximumLineCount: 2
                    lineHeight: 0.85
                }
                MouseArea { id: press; anchors.fill: parent; hoverEnabled: true; onClicked: heading.row.sort.Click() }
            }
        }
    }
    Rule { id: line; anchors { left: parent.left; right: parent.right; top: head.bottom; margins: 8; topMargin: 0 } }
    RowList {
        anchors {
            left: parent.left; leftMargin: 8; right: parent.right; rightMargin: 2
            top: line.bottom; bottom: parent.bottom; bottomMargin: 6
        }
        rowHeight: table.high
        model: table.model.nations
        delegate: Item {
            id: nation
            required property QtObject row
            required property int index
            width: ListView.view.width
            height: table.high
            Rectangle {
                width: parent.width - 12; height: parent.height
                color: nation.row.isOwn ? Style.brassHigh : "white"
                opacity: nation.row.isOwn ? 0.2 : nation.index % 2 ? 0 : 0.035
            }
            Rectangle { visible: nation.row.isOwn; width: 3; height: parent.height; color: Style.brassHigh }
            Item {
                width: 42; height: parent.height
                Picture { anchors.centerIn: parent; model: nation.row.flag; height: 18 }
            }
            Label {
                x: 44
                anchors.verticalCenter: parent.verticalCenter
                width: table.wide - 48
                model: nation.row.country
                weight: nation.row.isOwn ? Font.Bold : Font.Normal
                elide: Text.ElideRight
                wrapMode: Text.NoWrap
            }
            Repeater {
                model: nation.row.figures
                Label {
                    required property var modelData
                    required property int index
                    x: table.wide + index * table.column
                    width: table.column - 8
                    anchors.verticalCenter: parent.verticalCenter
                    horizontalAlignment: Text.AlignRight
                    text: modelData.text
                    color: Style.tones[modelData.tone] || Style.chalk
                    opacity: text === "0" ? 0.3 : 1  // so that figures above 0 stand out
                }
            }
        }
    }
}
