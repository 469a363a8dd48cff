import QtQuick
import QtQuick.Window
import Vardenhold

Rectangle {
    id: ground
    required property QtObject panel
    readonly property int level: -2

    color: panel.backgroundColor
    MapPicture {
        readonly property real pixels: (ground.parent ? ground.parent.scale : 1) * Screen.devicePixelRatio
        anchors.fill: parent
        camera: ground.panel
        // Kept as it is while only the weather above it moves.
        layer { enabled: true; textureSize: Qt.size(Math.round(width * pixels), Math.round(height * pixels)) }
        onOutgrown: {
            layer.enabled = false
            layer.enabled = true
        }
    }
}
