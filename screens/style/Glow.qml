import QtQuick

// A ring that breathes around a control, above whatever holds it.
Rectangle {
    id: glow
    required property Item target
    readonly property Item table: Style.layer(target)

    function follow() {
        const place = target.mapToItem(table, 0, 0)
        x = place.x - 5
        y = place.y - 5
    }

    parent: table
    z: 90000
    visible: target.visible && target.opacity > 0
    width: target.width + 10
    height: target.height + 10
    radius: Style.round + 5
    color: "transparent"
    border { width: 3; color: Style.signal }
    Component.onCompleted: follow()
    Timer { interval: 100; repeat: true; running: glow.visible; onTriggered: glow.follow() }
    SequentialAnimation on opacity {
        loops: Animation.Infinite
        NumberAnimation { from: 0.25; to: 1; duration: 500; easing.type: Easing.InOutSine }
        NumberAnimation { from: 1; to: 0.25; duration: 500; easing.type: Easing.InOutSine }
    }
}
