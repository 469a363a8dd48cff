import QtQuick
import "../style"

Item {
    id: objectives
    required property QtObject panel

    Paper {
        readonly property real upper: Desk.isLow ? 58 : Desk.upperFoot + Desk.gap
        readonly property real room: parent.height - upper - (Desk.isLow ? 8 : Math.max(Desk.gap, Desk.unitHeight))
        anchors { left: parent.left; top: parent.top; leftMargin: Desk.leftEdge; topMargin: upper }
        width: Math.min(384, parent.width * 0.48)
        height: Math.min(room, head.height + text.height + 64)

        Column {
            id: head
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 20; rightMargin: 56 }
            spacing: 3
            Label { text: qsTr("btn-objectives"); kind: "small"; color: Style.inkDim }
            Label { width: parent.width; model: objectives.panel.objectiveScenarioName_Text; kind: "heading"; color: Style.ink }
        }
        Rectangle { id: line; anchors { left: head.left; top: head.bottom; topMargin: 8 } width: 60; height: 3; color: Style.brass }
        ScrollArea {
            anchors { left: parent.left; right: parent.right; top: line.bottom; bottom: parent.bottom; leftMargin: 20; rightMargin: 8; topMargin: 12; bottomMargin: 16 }
            contentHeight: text.height
            Label {
                id: text
                width: parent.width - 14
                model: objectives.panel.objectiveScenarioDescription_Text
                color: Style.ink
                lineHeight: 1.15
            }
        }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 12 }
            model: objectives.panel.close
            iconName: "close"
            width: 34; height: 34
        }
    }
}
