import QtQuick
import "../style"

Item {
    id: end
    required property QtObject panel

    Rectangle { anchors.fill: parent; color: "#a0000000" }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Paper {
        anchors.centerIn: parent
        width: Math.min(640, parent.width - 48)
        height: sheet.height + 64
        Column {
            id: sheet
            x: 32; y: 32
            width: parent.width - 64
            spacing: 16
            Label { model: end.panel.victoryDefeat_Text; kind: "title"; color: end.panel.isVictory ? "#3d6a2d" : "#8e2f1a" }
            Rectangle { width: 90; height: 3; color: Style.brass }
            Label { model: end.panel.endOfScenario_Text; width: parent.width; color: Style.ink; lineHeight: 1.25 }
            Label { model: end.panel.timePlayed_Text; color: Style.inkDim }
            Row {
                anchors.right: parent.right
                spacing: 12
                Button { model: end.panel.closeEndOfGameMenu_button; height: 46 }
                Button { model: end.panel.mainMenu_Button; height: 46 }
            }
        }
    }
}
