import QtQuick

// A ring that closes in on a control again and again, above the panel that holds it.
Rectangle {
    id: glow
    required property Item target
    property real spread: 5
    property point place

    function follow() { place = target.mapToItem(parent, 0, 0) }

    parent: Style.overlay(target)
    visible: target.visible && target.opacity > 0
    x: place.x - spread; y: place.y - spread
    width: target.width + 2 * spread
    height: target.height + 2 * spread
    radius: Style.round + spread
    color: "transparent"
    border { width: 4; color: Style.signal }
    Rectangle {
        anchors { fill: parent; margins: 1 }
        radius: parent.radius - 1
        color: "transparent"
        border { width: 1; color: Style.brassHigh }
    }
    Component.onCompleted: follow()
    Timer { interval: 100; repeat: true; running: glow.visible; onTriggered: glow.follow() }
    SequentialAnimation on spread {
        loops: Animation.Infinite
        NumberAnimation { from: 14; to: 4; duration: 500; easing.type: Easing.OutCubic }
        PauseAnimation { duration: 700 }
    }
}
