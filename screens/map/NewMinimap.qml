import QtQuick
import Vardenhold
import "../style"

Item {
    id: minimap
    required property QtObject panel

    Binding {
        target: Desk; property: "minimap"
        value: sheet.visible ? Qt.rect(sheet.x, sheet.y, sheet.width, sheet.height) : Qt.rect(0, 0, 0, 0)
    }
    Frame {
        id: sheet
        visible: !Desk.isLow || !Desk.hasUnit
        anchors { right: parent.right; bottom: parent.bottom; rightMargin: Desk.gap; bottomMargin: Desk.turnHeight + Desk.gap }
        // As large as there is room for, in the shape of the map.
        readonly property size room: Desk.isLow ? Qt.size(162, 136) : minimap.width < 1200 ? Qt.size(206, 200) : Qt.size(286, 246)
        readonly property real wide: Math.min(room.width, room.height * minimap.panel.shape)
        width: wide + 2 * padding; height: wide / minimap.panel.shape + 2 * padding
        padding: 7

        Rectangle {
            id: picture
            anchors.fill: parent
            color: "#1b2a33"
            clip: true
            function tell() { minimap.panel.SetPictureSize(width, height) }
            onWidthChanged: tell()
            onHeightChanged: tell()

            MapPicture { anchors.fill: parent; camera: minimap.panel; isMinimap: true }
            Rectangle {  // what the main camera shows
                readonly property rect view: minimap.panel.rectangle
                x: view.x * parent.width; y: view.y * parent.height
                width: view.width * parent.width; height: view.height * parent.height
                color: "transparent"
                border { width: 2; color: Style.signal }
            }
            MouseArea {
                anchors.fill: parent
                hoverEnabled: true
                onEntered: minimap.panel.PointerEnters()
                onExited: minimap.panel.PointerLeaves()
                onPressed: minimap.panel.PointerPresses()
                onReleased: mouse => minimap.panel.PointerReleases(mouse.x / width, 1 - mouse.y / height)
                onWheel: {}  // the panel reads the wheel itself
            }
        }
    }
}
