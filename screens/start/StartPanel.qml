import QtQuick
import "../style"

Item {
    id: start
    required property QtObject panel

    MapTable { anchors.fill: parent }
    Column {
        x: Math.max(32, parent.width * 0.06)
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -parent.height * 0.2
        spacing: 14
        Text {
            text: "Vardenhold"
            font: Style.heading(Math.min(76, start.width * 0.07), Font.Bold)
            color: Style.paper
            style: Text.Raised
            styleColor: "#80000000"
        }
        Rectangle { width: 120; height: 4; color: Style.brass }
        Item { width: 1; height: 22 }
        Button { model: start.panel.quit_button; width: 240; height: 48 }
    }
}
