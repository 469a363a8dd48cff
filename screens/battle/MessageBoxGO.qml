import QtQuick
import "../style"

Item {
    id: screen
    required property QtObject panel
    readonly property int level: 1

    MessageFrame {
        panel: screen.panel
        highest: screen.height * 0.84 - 120  // also on the pile
        HoverHandler { onHoveredChanged: screen.panel.isPointedAt = hovered }
        opacity: screen.panel.isFading ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 250 } }
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.horizontalCenterOffset: screen.panel.place % 5 * 18
        y: parent.height * 0.16 + screen.panel.place % 5 * 26
    }
}
