import QtQuick
import "../style"

Item {
    id: tools
    required property QtObject panel

    Frame {
        anchors { left: parent.left; top: parent.top; margins: 12 }
        padding: 10
        Row {
            spacing: 10
            Label {
                anchors.verticalCenter: parent.verticalCenter
                model: tools.panel.scenario
                leftPadding: 6; rightPadding: 10
            }
            Button { model: tools.panel.politicalMap; iconName: "flag" }
            Slider { model: tools.panel.politicalMapOpacity; width: 140 }
            Button { model: tools.panel.minimap; iconName: "map" }
            Button { model: tools.panel.sound; iconName: "sound" }
            Button { model: tools.panel.quit }
            Button { model: tools.panel.start }
            Button { model: tools.panel.endTurn }
        }
    }
}
