import QtQuick
import "../style"

// Covers the menu while files of mods are read. Most loads are over before anybody could read it.
KeyboardScope {
    id: window
    required property QtObject panel
    readonly property int level: 1

    Keys.onPressed: event => event.accepted = true  // meanwhile they are for nobody

    Item {
        anchors.fill: parent
        opacity: 0
        SequentialAnimation on opacity {
            running: window.visible
            PropertyAction { value: 0 }
            PauseAnimation { duration: 200 }
            NumberAnimation { to: 1; duration: 150 }
        }
        Veil {}
        Frame {
            anchors.centerIn: parent
            width: 480; height: 170
            title: qsTr("txt-loading mods")
            iconName: "layers"
            Column {
                width: parent.width
                spacing: 6
                Label { width: parent.width; model: window.panel.modBeingLoaded; wrapMode: Text.NoWrap; elide: Text.ElideRight }
                Label { width: parent.width; model: window.panel.fileBeingLoaded; kind: "small"; wrapMode: Text.NoWrap; elide: Text.ElideMiddle }
                Progress { width: parent.width; model: window.panel.progress; height: 10 }
            }
        }
    }
}
