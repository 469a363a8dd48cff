import QtQuick
import "../style"

// Counters side by side, as large as the window allows.
Rectangle {
    id: sheet
    required property QtObject panel
    readonly property real cell: {
        let width = Math.sqrt(sheet.width * sheet.height / (sheet.panel.cells.length * 0.87))
        while (Math.floor(sheet.width / width) * Math.floor(sheet.height / (width * 0.87)) < sheet.panel.cells.length) width -= 1
        return width
    }
    color: "#b9b291"

    Flow {
        anchors.fill: parent
        Repeater {
            model: sheet.panel.cells
            Item {
                required property var modelData
                width: sheet.cell; height: sheet.cell * 0.87
                Picture { width: parent.width * 0.96; height: width * 0.75; path: parent.modelData.counter }
                Picture {
                    x: parent.width * 0.11; y: parent.width * 0.11
                    width: parent.width * 0.74; height: width * 0.67
                    path: parent.modelData.picture
                }
                Text {
                    anchors { bottom: parent.bottom; left: parent.left; right: parent.right }
                    text: parent.modelData.name
                    font.pixelSize: sheet.cell * 0.13
                    elide: Text.ElideRight
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
    }
}
