import QtQuick
import "../style"

Item {
    id: menu
    required property QtObject panel
    readonly property bool isLow: height < Style.low

    component Entry: Button { width: menu.isLow ? 220 : 280; height: menu.isLow ? 40 : 46 }

    Veil { color: "#90000000" }
    ArrowKeys {
        anchors.fill: parent
        Frame {
            anchors { centerIn: parent; horizontalCenterOffset: menu.width < 1100 && !menu.isLow ? -190 : 0 }  // beside the sounds
            padding: menu.isLow ? 16 : 22
            Flow {  // side by side on a phone
                flow: menu.isLow ? Flow.LeftToRight : Flow.TopToBottom
                width: menu.isLow ? 450 : 280
                spacing: 10
                Entry { model: menu.panel.resume; chosen: true }
                Entry { model: menu.panel.quicksave; iconName: "save" }
                Entry { model: menu.panel.saveLoad; iconName: "folder" }
                Entry { model: menu.panel.settings; iconName: "gear" }
                Entry { model: menu.panel.statistics; iconName: "chart" }
                Entry { model: menu.panel.manual; iconName: "book" }
                Rule { visible: !menu.isLow; width: 280 }
                Entry { model: menu.panel.forfeit; iconName: "flag" }
                Entry { model: menu.panel.mapEditor }
                Entry { model: menu.panel.mainMenu }
                Entry { model: menu.panel.quitGame }
            }
        }
    }
}
