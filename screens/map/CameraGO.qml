import QtQuick
import Vardenhold

Rectangle {
    id: ground
    required property QtObject panel
    readonly property int level: -2

    color: panel.backgroundColor
    MapPicture { id: map; anchors.fill: parent; camera: ground.panel }
    Item {  // above the weather
        parent: ground.parent
        anchors.fill: parent
        z: ground.z + 500000
        visible: ground.visible
        clip: true
        Component.onCompleted: map.standing.parent = this
    }
}
