import QtQuick
import "../style"

// The staff map under a lamp that sways a little, while the attacks that are planned on it move on.
Rectangle {
    id: wallpaper
    required property QtObject panel
    readonly property string level: "map"
    property real time: 0  // in seconds

    color: "#0c1114"
    Timer {
        interval: 50  // as smooth as so slow a movement needs
        running: wallpaper.panel.moves && map.visible && Qt.application.state === Qt.ApplicationActive
        repeat: true
        onTriggered: wallpaper.time += interval / 1000
    }

    Picture { id: table; visible: false; path: "pictures/table"; asynchronous: true; mipmap: false }
    Picture { id: attacks; visible: false; path: "pictures/attacks"; asynchronous: true; mipmap: false }
    ShaderEffect {
        id: map
        anchors.fill: parent
        visible: table.status === Image.Ready && attacks.status === Image.Ready && !own.covers && !video.covers
        opacity: visible ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 400 } }
        fragmentShader: wallpaper.panel.lamp
        blending: opacity < 1

        readonly property var land: table
        readonly property var plan: attacks
        readonly property real time: wallpaper.time
        // The part of the picture that has the window's shape: at its right edge, where the armies stand.
        readonly property real shape: (width / height) / (16 / 9)
        readonly property real wide: Math.min(1, shape)
        readonly property real high: 1 / Math.max(1, shape)
        readonly property rect view: Qt.rect(1 - wide, (1 - high) * 0.4, wide, high)
    }

    // The wallpaper of a mod.
    Picture {
        id: own
        readonly property bool covers: path && status === Image.Ready
        anchors.fill: parent
        path: wallpaper.panel.picture
        cache: false
        asynchronous: true
        fillMode: Image.PreserveAspectCrop
        onStatusChanged: if (status === Image.Error) wallpaper.panel.PictureFailed()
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
