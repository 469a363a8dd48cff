import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property int tall: height < 560 ? 40 : 46

    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
    Frame {
        anchors.centerIn: parent
        padding: 22
        Column {
            spacing: 10
            Button { model: menu.panel.resume; width: 280; height: menu.tall; wanted: true }
            Button { model: menu.panel.quicksave; iconName: "save"; width: 280; height: menu.tall }
            Button { model: menu.panel.saveLoad; iconName: "list"; width: 280; height: menu.tall }
            Button { model: menu.panel.settings; iconName: "gear"; width: 280; height: menu.tall }
            Button { model: menu.panel.statistics; iconName: "chart"; width: 280; height: menu.tall }
            Rule { width: 280 }
            Button { model: menu.panel.forfeit; iconName: "flag"; width: 280; height: menu.tall }
            Button { model: menu.panel.mapEditor; width: 280; height: menu.tall }
            Button { model: menu.panel.mainMenu; width: 280; height: menu.tall }
            Button { model: menu.panel.quitGame; width: 280; height: menu.tall }
        }
    }
}
