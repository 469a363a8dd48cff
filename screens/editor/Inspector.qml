import QtQuick
import "../style"

// The frame of the inspector, with its heading and tabs. The open tab's own screen lies in it, in an InspectorPage.
Item {
    id: inspector
    required property QtObject panel

    Frame {
        visible: inspector.panel.close.visible
        anchors {
            right: parent.right; rightMargin: 8
            top: parent.top; topMargin: Style.topBar + 8; bottom: parent.bottom; bottomMargin: 8
        }
        width: 320
        implicitHeight: 0
        padding: 8
        Label {
            id: title
            anchors { left: parent.left; leftMargin: 8; right: place.left; rightMargin: 8 }
            height: 32
            verticalAlignment: Text.AlignVCenter
            model: inspector.panel.title
            kind: "heading"
            wrapMode: Text.NoWrap; elide: Text.ElideRight
        }
        Label {
            id: place
            anchors { right: close.left; rightMargin: 8; verticalCenter: title.verticalCenter }
            model: inspector.panel.place
            kind: "small"
            wrapMode: Text.NoWrap
        }
        Button { id: close; anchors.right: parent.right; width: 32; height: 32; model: inspector.panel.close; iconName: "close" }
        Tabs { anchors { left: parent.left; right: parent.right; top: title.bottom; topMargin: 4 } model: inspector.panel.tabs }
    }
}
