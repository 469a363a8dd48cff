import QtQuick
import "../style"

// Shown while files of mods are read.
ProgressFrame {
    id: window
    required property QtObject panel

    title: qsTr("txt-loading mods")
    iconName: "layers"
    progress: panel.progress
    Label { width: parent.width; model: window.panel.modBeingLoaded; wrapMode: Text.NoWrap; elide: Text.ElideRight }
    Label { width: parent.width; model: window.panel.fileBeingLoaded; kind: "small"; wrapMode: Text.NoWrap; elide: Text.ElideMiddle }
}
