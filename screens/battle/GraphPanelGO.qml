import QtQuick
import "../style"

Item {
    id: graph
    required property QtObject panel

    Veil { color: "#a0000000" }
    Paper {
        anchors {
            fill: parent
            leftMargin: Math.max(24, (parent.width - 1360) / 2)
            rightMargin: Math.max(24, (parent.width - 1360) / 2)
            topMargin: graph.height < 560 ? 8 : 40
            bottomMargin: graph.height < 560 ? 8 : 40
        }

        ScrollArea {
            id: choice
            anchors { left: parent.left; top: parent.top; bottom: parent.bottom; margins: graph.height < 560 ? 14 : 22 }
            width: Math.min(226, parent.width * 0.28)
            contentHeight: names.height
            Column {
                id: names
                width: choice.width - (choice.way > 0 ? 14 : 0)
                spacing: 5
                Button { model: graph.panel.swap; iconName: "chart"; width: parent.width }
                Item { width: 1; height: 6 }
                Repeater {
                    model: graph.panel.statistics
                    Button {
                        required property QtObject row
                        required property int index
                        model: row
                        width: names.width; height: 36
                        chosen: index === graph.panel.chosen
                    }
                }
            }
        }
        Label {
            id: title
            anchors { left: choice.right; leftMargin: 28; top: parent.top; topMargin: 20 }
            model: graph.panel.graphTitle_text
            kind: "title"
            color: Style.ink
        }
        Loader {
            anchors {
                left: choice.right; right: parent.right; top: title.bottom; bottom: parent.bottom
                margins: graph.height < 560 ? 14 : 24; topMargin: 16
            }
            sourceComponent: graph.panel.isBarChart ? bars : lines
        }
        Component { id: bars; BarChart { series: graph.panel.series; grows: graph.panel.isMoving } }
        Component { id: lines; LineChart { series: graph.panel.series; names: graph.panel.dates; nothing: qsTr("refusal.first turn") } }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 14 }
            width: 36; height: 36
            model: graph.panel.close
            iconName: "close"
        }
    }
}
