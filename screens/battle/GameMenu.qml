import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel

    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Frame {
        anchors.centerIn: parent
        padding: 22
        Column {
            spacing: 10
            Button { model: menu.panel.resume; width: 280; height: 46; wanted: true }
            Button { model: menu.panel.quicksave; iconName: "save"; width: 280; height: 46 }
            Button { model: menu.panel.statistics; iconName: "chart"; width: 280; height: 46 }
            Rule { width: 280 }
            Button { model: menu.panel.mainMenu; width: 280; height: 46 }
            Button { model: menu.panel.quitGame; width: 280; height: 46 }
        }
    }
}
