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
            anchors {
                left: parent.left; leftMargin: 20; right: parent.right; rightMargin: 8
                top: line.bottom; topMargin: 12; bottom: parent.bottom; bottomMargin: 16
            }
            contentHeight: text.height
            Column {
                id: text
                // A goal begins with a dash; its towns and units are set in below it.
                readonly property var lines: objectives.panel.objectiveScenarioDescription_Text.richText.split("<br>").filter(line => line)
                width: parent.width - 14
                spacing: 7
                Repeater {
                    model: text.lines
                    Item {
                        id: entry
                        required property string modelData
                        readonly property bool isGoal: modelData.startsWith("- ")
                        readonly property bool isPart: modelData.startsWith("&nbsp;") || modelData.startsWith(" ")
                        readonly property bool isChoice: modelData === qsTr("txt-or")
                        readonly property string saying: modelData.replace(/^(- |(&nbsp;| )+)/, "")
                        width: text.width; height: words.height
                        Icon { visible: entry.isGoal; y: 2; name: "target"; size: 18; color: Style.signal }
                        Label {
                            id: words
                            x: entry.isGoal || entry.isPart ? 28 : 0
                            width: parent.width - x
                            text: entry.saying.replace(/\(\d+, \d+\)$/, place => `<font color="${Style.inkDim}">${place}</font>`)
                            textFormat: Text.StyledText
                            weight: entry.isGoal ? Font.Bold : Font.Normal
                            color: entry.isGoal || entry.isPart ? Style.ink : Style.inkDim
                        }
                        Rule {
                            x: words.implicitWidth + 10; anchors.verticalCenter: parent.verticalCenter
                            width: parent.width - x
                            visible: entry.isChoice
                            color: Style.paperEdge
                            opacity: 1
                        }
                    }
                }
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
