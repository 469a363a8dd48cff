import QtQuick
import "../style"

// Pen, eraser and a picture to trace, beside the map's switches. The pen's colour and width open next to them.
Item {
    id: tool
    required property QtObject panel

    component Tool: Button { width: 38; height: 38 }

    Frame {
        anchors { right: parent.right; top: parent.top; rightMargin: Desk.isLow ? 56 : 330; topMargin: Desk.isLow ? 106 : 58 }
        visible: tool.panel.draw_button.visible && (!Desk.isLow || (Desk.isUnfolded && !Desk.hasUnit))
        padding: 7
        Row {
            spacing: 5
            Row {
                visible: tool.panel.isDrawing || tool.panel.isErasing
                spacing: 5
                rightPadding: 8
                ColorPicker { model: tool.panel.colorPicker; height: 38 }
                Item { width: 3; height: 1 }
                Tool { model: tool.panel.decreaseWidth; iconName: "minus" }
                Item {  // a stroke of the chosen width
                    width: 34; height: 38
                    Label { anchors.horizontalCenter: parent.horizontalCenter; model: tool.panel.width_text }
                    Rectangle {
                        readonly property real size: 2 + 8 * tool.panel.width
                        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -8 }
                        width: parent.width; height: size
                        radius: size / 2
                        color: tool.panel.colorPicker.value
                    }
                }
                Tool { model: tool.panel.increaseWidth; iconName: "plus" }
            }
            Tool { model: tool.panel.draw_button; iconName: "pen"; chosen: tool.panel.isDrawing }
            Tool { model: tool.panel.erase_button; iconName: "eraser"; chosen: tool.panel.isErasing }
            Tool { model: tool.panel.importOverlay; iconName: "picture" }
        }
    }
}
