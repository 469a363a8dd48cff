import QtQuick
import Vardenhold
import "../style"

Item {
    id: ground
    required property QtObject panel
    readonly property string level: "map"

    MapPicture {
        id: map
        readonly property real foot: Desk.turnHeight + (Desk.isLow ? Desk.unitCard.height + Desk.gap : 0)
        anchors.fill: parent
        camera: ground.panel
        panels: [Desk.minimap, Desk.otherCard, Qt.rect(0, 0, width, Desk.switchesEnd), Qt.rect(0, height - foot, width, foot),
                 Qt.rect(0, height - Desk.unitHeight, Desk.unitCard.width + Desk.gap, Desk.unitHeight)]
    }
    Rectangle {  // kept as a picture with the land, not drawn below it each time
        parent: map.ground
        anchors.fill: parent
        z: -1
        color: ground.panel.backgroundColor
    }
    Binding { target: Desk; property: "coarseGround"; value: map.isCoarse ? map.ground : null }
    Item {  // above the weather
        parent: Style.overlay(ground)
        anchors.fill: parent
        visible: ground.visible
        clip: true
        Component.onCompleted: map.standing.parent = this
    }
}
