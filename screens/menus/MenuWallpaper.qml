import QtQuick
import "../map"
import "../style"

// The camera glides over the map in wide loops while night falls and lifts again.
Rectangle {
    id: wallpaper
    required property QtObject panel
    readonly property int level: -2
    property real time: 0  // in seconds

    color: "#0c1114"
    Timer {
        interval: 50  // as smooth as so slow a movement needs
        running: dusk.visible && Qt.application.state === Qt.ApplicationActive
        repeat: true
        onTriggered: wallpaper.time += interval / 1000
    }

    Picture { id: land; visible: false; path: "pictures/dusk map"; asynchronous: true; mipmap: false }
    Picture { id: lights; visible: false; path: "pictures/dusk lights"; asynchronous: true; mipmap: false }
    ShaderEffect {
        id: dusk
        anchors.fill: parent
        visible: land.status === Image.Ready && lights.status === Image.Ready && !own.covers && !video.covers
        opacity: visible ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 400 } }
        fragmentShader: wallpaper.panel.dusk
        blending: opacity < 1

        readonly property var land: land
        readonly property var lights: lights
        readonly property real time: wallpaper.time
        readonly property real night: 0.55 - 0.45 * Math.cos(time * 0.035)
        // A part of the picture with the window's shape
        readonly property real shape: (width / height) / (16 / 9)
        readonly property real size: 0.62 + 0.04 * Math.sin(time * 0.021)
        readonly property real wide: size * Math.min(1, shape)
        readonly property real high: size / Math.max(1, shape)
        readonly property rect view: Qt.rect((1 - wide) * (0.5 + 0.45 * Math.sin(time * 0.017)), (1 - high) * (0.5 - 0.45 * Math.cos(time * 0.023)), wide, high)
    }
    QtObject {
        id: sky
        readonly property url shader: wallpaper.panel.clouds
        readonly property vector4d seed: Qt.vector4d(12, 47, 31, 85)
        readonly property bool isVisible: true
        readonly property rect map: Qt.rect(0, 0, 420, 236)  // the whole picture
        readonly property var look: ({
            view: Qt.rect(dusk.view.x * map.width, (1 - dusk.view.y - dusk.view.height) * map.height, dusk.view.width * map.width, dusk.view.height * map.height),
            screen: Qt.size(wallpaper.width, wallpaper.height),
            texture: Qt.size(wallpaper.width / 5, wallpaper.height / 5),
            opacity: 0.13, amount: 0.7, coverage: 0.6,
            drift: wallpaper.time * 2, fineDrift: wallpaper.time * 3.2
        })
    }
    Loader {
        anchors.fill: parent
        active: dusk.visible
        sourceComponent: CloudManager { panel: sky }
    }

    // What mods bring
    Picture {
        id: own
        readonly property bool covers: path && status === Image.Ready
        anchors.fill: parent
        path: wallpaper.panel.picture
        asynchronous: true
        fillMode: Image.PreserveAspectCrop
    }
    Loader {
        id: video
        readonly property bool covers: item && item.covers
        anchors.fill: parent
        active: wallpaper.panel.video != ""
        source: "WallpaperVideo.qml"
        onLoaded: item.panel = wallpaper.panel
        onStatusChanged: if (status === Loader.Error) wallpaper.panel.VideoFailed("QtMultimedia")
    }
}
