import QtQuick

// A long list with headings, by any of which it can be sorted. The delegate draws a row; it learns from `at` and
// `wide` where each of its cells stands:
//     LongListEntry { id: room; Label { x: table.at(0); width: table.wide(0); model: room.row.name } }
Item {
    id: table
    property QtObject head  // a TableHead
    property var shares: []  // of the width, one a column
    property alias model: rows.model
    property alias rowHeight: rows.rowHeight
    property alias delegate: rows.delegate
    property string language
    readonly property real sum: shares.reduce((all, one) => all + one, 0)

    function at(column) { return 10 + shares.slice(0, column).reduce((all, one) => all + one, 0) / sum * (rows.rowWidth - 10) }
    function wide(column) { return shares[column] / sum * (rows.rowWidth - 10) - 10 }

    Rectangle {
        anchors.fill: parent
        radius: Style.round
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }
    }
    Repeater {
        model: table.head ? table.head.titles : []
        Button {
            id: title
            required property int index
            required property string modelData
            readonly property bool sorts: table.head.column === index
            x: table.at(index) - 8; y: 2
            width: table.wide(index) + 8; height: 30
            isQuiet: true
            text: modelData
            onClicked: table.head.Press(index)
            contentItem: Item {
                Text {
                    id: words
                    x: 8
                    width: Math.min(implicitWidth, parent.width - 26)
                    anchors.verticalCenter: parent.verticalCenter
                    text: title.modelData
                    textFormat: Text.PlainText
                    font: Style.text(Style.sizes.small, Font.Medium, table.language)
                    color: title.sorts ? Style.brassHigh : Style.chalkDim
                    elide: Text.ElideRight
                }
                Icon {
                    anchors { left: words.right; leftMargin: 2; verticalCenter: parent.verticalCenter }
                    visible: title.sorts
                    name: "chevron"
                    size: 16
                    color: Style.brassHigh
                    rotation: table.head.isDescending ? 0 : 180
                }
            }
        }
    }
    Rule { y: 33; width: parent.width }
    LongList {
        id: rows
        anchors { fill: parent; topMargin: 35; margins: 2 }
        rowHeight: 36
    }
}
