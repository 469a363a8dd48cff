import QtQuick

// A bar for each series, which has a name, a color and a value. The names stand beside the bars: no colour has to be known.
ScrollArea {
    id: chart
    property var series: []
    property bool grows  // the bars grow from the edge
    readonly property real most: Math.max(1, ...series.map(one => one.value))
    readonly property bool areFew: line > 60  // there is room for larger words
    readonly property int line: Math.max(24, Math.min(170, height / Math.max(1, series.length)))  // a few bars spread over the sheet

    contentHeight: series.length * line
    Repeater {
        model: chart.series
        Item {
            id: bar
            required property var modelData
            required property int index
            y: index * chart.line
            width: chart.width - 16; height: chart.line
            Label {
                width: 190; height: parent.height
                text: bar.modelData.name
                kind: chart.areFew ? "heading" : "text"
                color: Style.ink
                horizontalAlignment: Text.AlignRight
                verticalAlignment: Text.AlignVCenter
                elide: Text.ElideRight
                wrapMode: Text.NoWrap
            }
            Rectangle {  // the length of the longest bar
                anchors.verticalCenter: parent.verticalCenter
                x: 204
                width: parent.width - x; height: body.height
                color: Style.paperEdge
                opacity: 0.35
            }
            Rectangle {
                id: body
                readonly property real full: (parent.width - 204 - 90) * Math.max(0, bar.modelData.value) / chart.most
                x: 204
                anchors.verticalCenter: parent.verticalCenter
                width: Math.max(2, full); height: Math.min(56, parent.height * 0.66)
                color: bar.modelData.color
                border { width: 1; color: Style.ink }
                NumberAnimation on width {
                    running: chart.grows
                    from: 2; to: Math.max(2, body.full)
                    duration: 350; easing.type: Easing.OutCubic
                }
            }
            Label {
                anchors { left: body.right; leftMargin: 8; verticalCenter: parent.verticalCenter }
                text: bar.modelData.value.toLocaleString(Qt.locale("C"), "f", 0)
                kind: chart.areFew ? "heading" : "text"
                color: Style.ink
                weight: Font.Bold
            }
        }
    }
}
