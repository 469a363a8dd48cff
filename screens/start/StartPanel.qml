import QtQuick
import "../style"

Item {
    id: start
    required property QtObject panel

    MapTable { anchors.fill: parent }
    Column {
        x: Math.max(32, parent.width * 0.06)
        anchors.verticalCenter: parent.verticalCenter
        anchors.verticalCenterOffset: -parent.height * 0.06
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
        Repeater {
            model: start.panel.scenarios
            Button { required property QtObject row; model: row.play; width: 300; height: 48 }
        }
        Label { model: start.panel.problem; width: 480; wrapMode: Text.Wrap; visible: text }
        Item { width: 1; height: 8 }
        Button { model: start.panel.quit_button; width: 300; height: 48 }
    }
}
