import QtQuick
import Vardenhold
import "../style"

// Clouds and their shadows. The shader draws a small picture, which is stretched over the map: clouds are soft anyway.
Item {
    id: clouds
    required property QtObject panel
    readonly property string level: "map"
    property bool showsRenderScale: false  // shows a line with the size of their picture, to tune them

    KeptPicture {
        parent: Desk.coarseGround || clouds
        anchors.fill: parent
        visible: clouds.panel.isVisible
        pixels: effect.look.texture
        ShaderEffect {
            id: effect
            readonly property var look: clouds.panel.look
            anchors.fill: parent
            fragmentShader: clouds.panel.shader
            onStatusChanged: if (status === ShaderEffect.Error)
                console.error("CloudManager could not find shader resource 'ProceduralCloudOverlay'.")

            // What the shader reads; distances are those of the map.
            readonly property rect view: look.view
            readonly property rect map: clouds.panel.map
            readonly property vector4d seed: clouds.panel.seed
            readonly property real cloudOpacity: look.opacity
            readonly property real amount: look.amount
            readonly property real coverage: look.coverage
            readonly property real drift: look.drift
            readonly property real fineDrift: look.fineDrift

            readonly property vector2d wind: Qt.vector2d(-1, 0)
            readonly property color cloudColor: "#ffffff"
            readonly property real softness: 0.75
            readonly property real baseScale: 62
            readonly property real detailScale: 27
            readonly property real textureScale: 12
            readonly property real warpScale: 30
            readonly property real warpStrength: 0.5
            readonly property color shadowColor: "#101820"
            readonly property vector2d shadowFall: Qt.vector2d(11, -11)
            readonly property real shadowStrength: 1
            readonly property real innerShadow: 0.1
        }
    }
    Rectangle {
        x: 10; y: 10; width: 700; height: 26
        visible: clouds.showsRenderScale
        color: "#80000000"
        Text {
            readonly property var look: effect.look
            readonly property bool isCoarse: look.texture.width < look.screen.width
            readonly property string mode: !clouds.panel.isVisible ? "Hidden" : isCoarse ? "Downscaled" : "Direct"
            anchors { fill: parent; leftMargin: 8 }
            verticalAlignment: Text.AlignVCenter
            color: "white"
            font.pixelSize: 12
            text: `Clouds ${mode} | Scale ${(100 * look.texture.width / look.screen.width).toFixed(2)}% | ` +
                  `Source ${look.screen.width}x${look.screen.height} | Target ${look.texture.width}x${look.texture.height}`
        }
    }
}
