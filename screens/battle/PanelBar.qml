import QtQuick
import "../style"

Item {
    id: bar
    required property QtObject panel
    // Else the buttons have a row of their own below it.
    readonly property bool isInTopBar: width >= row.width + 2 * (Desk.readoutsEnd + Desk.gap)

    Binding { target: Desk; property: "buttonsWidth"; value: row.width }
    Binding { target: Desk; property: "upperFoot"; value: bar.isInTopBar ? Style.topBar : row.y + row.height }

    Row {
        id: row
        visible: !Desk.isLow || !Desk.hasUnit
        x: bar.isInTopBar ? (parent.width - width) / 2 : 8
        y: bar.isInTopBar ? 4 : Style.topBar + 6
        spacing: 3
        Repeater {
            model: bar.panel.buttons
            Button {
                id: button
                required property QtObject row
                model: row.button
                iconName: row.icon
                chosen: row.isOpen
                width: 40; height: 38
                Rectangle {
                    visible: number.text
                    anchors { right: parent.right; top: parent.top; margins: -3 }
                    width: Math.max(height, number.width + 8); height: 18
                    radius: 9
                    color: Style.signal
                    border { width: 1; color: Style.steelEdge }
                    Text {
                        id: number
                        anchors.centerIn: parent
                        text: button.row.badge.text
                        textFormat: Text.PlainText
                        font: Style.text(13, Font.Bold)
                        color: "#fff6ea"
                    }
                }
                Rectangle {
                    visible: button.row.isMaking
                    anchors { right: parent.right; top: parent.top; margins: -3 }
                    width: height; height: 18
                    radius: 9
                    color: Style.steelDeep
                    border { width: 1; color: Style.brass }
                    Icon { anchors.centerIn: parent; name: "hourglass"; size: 13; color: Style.brassHigh }
                }
            }
        }
    }
}
