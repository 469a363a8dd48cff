import QtQuick
import "../style"

Item {
    id: end
    required property QtObject panel
    readonly property bool hasEnded: panel.victoryDefeat_Text.text

    Rectangle { anchors.fill: parent; color: "#a0000000" }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Paper {
        anchors.centerIn: parent
        width: Math.min(960, parent.width - 48)
        height: Math.min(parent.height - 48, head.height + table.implicitHeight + foot.height + 72)
        Column {
            id: head
            anchors { left: parent.left; right: parent.right; top: parent.top; margins: 28; topMargin: 22 }
            spacing: 12
            Label {
                text: end.hasEnded ? end.panel.victoryDefeat_Text.text : qsTr("txt-statistics")
                kind: "title"
                color: !end.hasEnded ? Style.ink : end.panel.isVictory ? "#3d6a2d" : "#8e2f1a"
            }
            Rectangle { width: 90; height: 3; color: Style.brass }
            Label { visible: text; model: end.panel.endOfScenario_Text; width: parent.width; color: Style.ink; lineHeight: 1.25 }
            Label { visible: text; model: end.panel.timePlayed_Text; color: Style.inkDim }
        }
        NationTable {
            id: table
            anchors { left: parent.left; right: parent.right; top: head.bottom; bottom: foot.top; leftMargin: 24; rightMargin: 24; topMargin: 14; bottomMargin: 14 }
            model: end.panel.statistics
        }
        Row {
            id: foot
            anchors { right: parent.right; bottom: parent.bottom; margins: 22 }
            spacing: 12
            Button { model: end.panel.charts; iconName: "chart"; height: 46 }
            Button { model: end.panel.continue_Button; height: 46 }
            Button { model: end.panel.mainMenu_Button; height: 46 }
        }
        Button { anchors { right: parent.right; top: parent.top; margins: 14 } model: end.panel.closeEndOfGameMenu_button; iconName: "close"; width: 36; height: 36 }
    }
}
