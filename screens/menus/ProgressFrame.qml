import QtQuick
import "../style"

// Covers the menu during a long task. Most tasks end before anybody could read this.
KeyboardScope {
    id: window
    readonly property string level: "messages"
    property QtObject progress  // a slider
    property alias title: frame.title
    property alias iconName: frame.iconName
    property alias closes: frame.closes
    default property alias content: lines.data
    signal closeAsked()

    // Meanwhile no other control hears keys, except for Escape where that closes the frame.
    Keys.onPressed: event => event.accepted = !closes || event.key !== Qt.Key_Escape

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
            id: frame
            anchors.centerIn: parent
            width: 480
            onCloseAsked: window.closeAsked()
            Column {
                width: parent.width
                spacing: 6
                Column { id: lines; width: parent.width; spacing: 6 }
                Progress { width: parent.width; model: window.progress; height: 10 }
            }
        }
    }
}
