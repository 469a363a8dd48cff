import QtQuick
import Vardenhold
import "../style"

Item {
    id: ground
    required property QtObject panel
    readonly property int level: -2

    MapPicture { id: map; anchors.fill: parent; camera: ground.panel }
    Rectangle {  // kept with the land, not drawn below it each time
        parent: map.ground
        anchors.fill: parent
        z: -1
        color: ground.panel.backgroundColor
    }
    Binding { target: Desk; property: "coarseGround"; value: map.isCoarse ? map.ground : null }
    Item {  // above the weather
        parent: ground.parent
        anchors.fill: parent
        z: ground.z + 500000
        visible: ground.visible
        clip: true
        Component.onCompleted: map.standing.parent = this
    }
}
