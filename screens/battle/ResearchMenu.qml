import QtQuick
import QtQuick.Templates as T
import "../style"

BoardFrame {
    id: research
    readonly property int columnWidth: Math.max(118, Math.floor((timeline.width - 4) / Math.max(1, research.panel.years.count)))

    title: qsTr("txt-research")
    iconName: "flask"
    widest: 1720
    start: research.panel.shownSlot ? research.panel.shownSlot.button : null
    aside: Label {
        anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
        model: research.panel.numberOfResearchPoints
        kind: "readout"
        color: Style.brassHigh
    }

    UnitFamilies {
        id: families
        model: research.panel.families
        room: timeline.width
        isSmall: research.isSmall
    }
    Item {  // the years stay in sight
        id: heads
        anchors { left: parent.left; right: details.left; rightMargin: 14; top: families.bottom; topMargin: 10 }
        height: 30
        clip: true
        Row {
            x: -timeline.contentX
            Repeater {
                model: research.panel.years
                Item {
                    id: head
                    required property QtObject row
                    width: research.columnWidth; height: 30
                    Label {
                        anchors.centerIn: parent
                        model: head.row.year
                        kind: "readout"; weight: Font.Bold
                        color: head.row.isNow ? Style.brassHigh : Style.chalkDim
                    }
                }
            }
        }
        Rule { anchors { left: parent.left; right: parent.right; bottom: parent.bottom } }
    }
    Flickable {
        id: timeline
        anchors { left: heads.left; right: heads.right; top: heads.bottom; bottom: parent.bottom }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        contentWidth: columns.width
        contentHeight: Math.max(height, columns.height)
        // This year's column begins on the left, unless the next unit to research would then be out of sight.
        function start() {
            const today = research.columnWidth * (research.panel.thisYear - 1)
            const next = research.columnWidth * (research.panel.firstShownYear + 1) - width
            contentX = Math.max(0, Math.min(contentWidth - width, Math.max(today, next)))
        }
        onContentWidthChanged: start()
        Connections { target: research.panel.families.chosenName; function onChanged() { Qt.callLater(timeline.start) } }
        T.ScrollBar.vertical: ScrollBar {}

        Row {
            id: columns
            Repeater {
                model: research.panel.years
                Item {
                    id: year
                    required property QtObject row
                    width: research.columnWidth
                    height: stack.height + 16
                    Rectangle {  // marks this year
                        visible: year.row.isNow
                        width: parent.width; height: timeline.contentHeight
                        color: Style.brass; opacity: 0.16
                    }
                    Rule { x: parent.width - 1; width: 1; height: timeline.contentHeight; color: Style.steelEdge; opacity: 0.6 }
                    Column {
                        id: stack
                        x: 4; y: 8
                        width: parent.width - 9
                        spacing: 6
                        Repeater {
                            model: year.row.units
                            ResearchSlot {
                                required property QtObject row
                                slot: row
                                width: stack.width
                                isShown: research.panel.shownSlot === row
                            }
                        }
                    }
                }
            }
        }
    }

    Paper {
        id: details
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: research.isSmall ? 262 : 320

        Label {
            anchors { fill: parent; margins: 20 }
            visible: !research.panel.shownSlot
            text: qsTr("txt-empty research")
            color: Style.inkDim
        }
        ScrollArea {
            visible: !!research.panel.shownSlot
            anchors { fill: parent; margins: research.isSmall ? 12 : 20; bottomMargin: decision.height + 24 }
            contentHeight: words.height
            Column {
                id: words
                width: parent.width - (parent.parent.way > 0 ? 14 : 0)
                spacing: 8
                Row {
                    spacing: 12
                    Portrait { width: research.isSmall ? 52 : 72; height: width; model: research.panel.portrait }
                    Column {
                        anchors.verticalCenter: parent.verticalCenter
                        width: words.width - (research.isSmall ? 64 : 84)
                        spacing: 4
                        Label { width: parent.width; model: research.panel.unitName; weight: Font.Bold; color: Style.ink }
                        Row {
                            spacing: 5
                            Icon { anchors.verticalCenter: parent.verticalCenter; name: "coin"; size: 17; color: Style.inkDim }
                            Label { model: research.panel.cost; color: Style.ink; weight: Font.Bold }
                        }
                    }
                }
                FigureHead { width: parent.width; columns: research.panel.compared }
                Grid {
                    columns: research.isLow ? 2 : 1
                    columnSpacing: 10
                    rowSpacing: research.isLow ? 0 : 5
                    Repeater {
                        model: research.panel.figures
                        FigureRow {
                            required property QtObject row
                            width: research.isLow ? (words.width - 10) / 2 : words.width
                            figure: row
                            isBrief: research.isLow
                        }
                    }
                }
            }
        }
        Column {
            id: decision
            visible: !!research.panel.shownSlot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: research.isSmall ? 12 : 20 }
            spacing: Style.gap
            Item {
                visible: research.panel.researchTime.visible
                readonly property bool isTight: turns.implicitWidth + date.implicitWidth + 12 > width
                width: parent.width; height: date.y + turns.height
                Label {
                    id: turns
                    width: Math.min(implicitWidth, parent.width)
                    model: research.panel.researchTime
                    kind: research.isSmall ? "small" : "text"; weight: Font.Medium
                    color: Style.inkTones[model.tone] || Style.ink  // red for what would be ready only after the last turn
                }
                Label {
                    id: date
                    x: parent.isTight ? 0 : parent.width - width
                    y: parent.isTight ? turns.height : 0
                    model: research.panel.doneBy
                    kind: research.isSmall ? "small" : "text"
                    color: Style.inkDim
                }
            }
            Label { width: parent.width; model: research.panel.obstacle; color: Style.inkDim; kind: "small" }
            Button { width: parent.width; model: research.panel.cancel }
            Button { width: parent.width; model: research.panel.decide; chosen: enabled }
        }
    }
    Label {
        anchors {
            left: parent.left; leftMargin: families.width + 18
            verticalCenter: parent.top; verticalCenterOffset: families.height / 2
        }
        visible: x + width < timeline.width
        model: research.panel.families.chosenName
        kind: "heading"
    }
}
