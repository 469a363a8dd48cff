import QtQuick
import "../style"

Item {
    id: end
    required property QtObject panel
    readonly property bool hasEnded: panel.victoryDefeat_Text.text
    readonly property bool isLow: height < 560
    readonly property int gap: isLow ? 16 : 28

    onVisibleChanged: if (visible) appear.restart()
    Component.onCompleted: appear.start()
    NumberAnimation { id: appear; target: end; property: "opacity"; from: 0; to: 1; duration: 140; easing.type: Easing.OutCubic }

    Rectangle { anchors.fill: parent; color: "#a0000000" }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Paper {
        anchors.centerIn: parent
        width: Math.min(end.hasEnded ? 1240 : 960, parent.width - (end.isLow ? 16 : 48))
        height: Math.min(parent.height - (end.isLow ? 16 : 48),
                         head.height + Math.max(table.implicitHeight, end.hasEnded ? words.height : 0) + foot.height + end.gap * (end.hasEnded ? 3 : 2.6))
        Column {
            id: head
            anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: end.gap; topMargin: end.isLow ? 10 : 22 }
            spacing: end.isLow ? 2 : 10
            Label {
                text: end.hasEnded ? end.panel.victoryDefeat_Text.text : qsTr("txt-statistics")
                kind: "title"
                color: !end.hasEnded ? Style.ink : end.panel.isVictory ? "#3d6a2d" : "#8e2f1a"
            }
            Rectangle { width: 90; height: 3; color: Style.brass }
        }
        // What has come of it
        ScrollArea {
            id: report
            visible: end.hasEnded
            anchors { left: parent.left; top: head.bottom; bottom: foot.top; leftMargin: end.gap; topMargin: end.gap / 2; bottomMargin: end.gap / 2 }
            width: end.hasEnded ? Math.min(380, parent.width * 0.36) : 0
            contentHeight: words.height
            Column {
                id: words
                width: report.width - 16
                spacing: 12
                Label { visible: text; model: end.panel.endOfScenario_Text; width: parent.width; color: Style.ink; lineHeight: 1.2 }
                Label { visible: text; model: end.panel.timePlayed_Text; width: parent.width; kind: "small"; color: Style.inkDim }
                Rectangle { visible: end.panel.award_Text.text; width: parent.width; height: 1; color: Style.paperEdge }
                Label { visible: text; model: end.panel.award_Text; width: parent.width; color: Style.ink; lineHeight: 1.15 }
            }
        }
        NationTable {
            id: table
            anchors { left: report.right; right: parent.right; top: head.bottom; leftMargin: end.hasEnded ? 12 : 0; rightMargin: end.gap; topMargin: end.gap / 2 }
            height: Math.min(implicitHeight, foot.y - y - end.gap / 2)
            model: end.panel.statistics
        }
        Row {
            id: foot
            readonly property int high: end.isLow ? 40 : 46
            height: end.hasEnded ? high : 0
            anchors { right: parent.right; bottom: parent.bottom; rightMargin: end.gap; bottomMargin: end.isLow ? 12 : 22 }
            spacing: end.isLow ? 8 : 12
            Button { model: end.panel.continue_Button; height: foot.high }
            Button { model: end.panel.mainMenu_Button; height: foot.high }
            Button { model: end.panel.nextScenarioChoice1_Button; height: foot.high; chosen: true }
            Button { model: end.panel.nextScenarioChoice2_Button; height: foot.high; chosen: true }
        }
        Button {
            anchors { right: parent.right; top: parent.top; rightMargin: end.hasEnded ? end.gap : 62; topMargin: end.isLow ? 12 : 22 }
            model: end.panel.charts
            iconName: "chart"
        }
        Button { anchors { right: parent.right; top: parent.top; margins: 14 } model: end.panel.closeEndOfGameMenu_button; iconName: "close"; width: 36; height: 36 }
    }
}
