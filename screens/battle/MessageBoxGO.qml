import QtQuick
import "../style"

Item {
    id: screen
    required property QtObject panel
    readonly property string level: "messages"
    readonly property real margin: height * 0.16
    readonly property int step: 48  // the first line of each message on the pile stays in sight
    property bool isLow

    // The control that the player has just used stays in sight.
    onHeightChanged: isLow = panel.givesWay && Style.table(screen).pointer.y < height * 0.45

    MessageFrame {
        readonly property int onPile: screen.panel.place % 5
        panel: screen.panel
        highest: screen.height - screen.margin - 16 - onPile * screen.step
        HoverHandler { onHoveredChanged: screen.panel.isPointedAt = hovered }
        opacity: screen.panel.isFading ? 0 : 1
        Behavior on opacity { NumberAnimation { duration: 250 } }
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.horizontalCenterOffset: onPile * 18
        y: (screen.isLow ? Math.max(0, screen.height - screen.margin - height - 120) : screen.margin) + onPile * screen.step
    }
}
