import QtQuick
import "../style"

// A unit in the basket. A press on it adds another one.
Item {
    id: entry
    property QtObject slot

    Button { anchors.fill: parent; model: entry.slot.duplicate }
    Rectangle {
        visible: entry.slot.isCoreUnit
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 2 }
        height: 3; color: Style.brassHigh
    }
    Portrait {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 6 }
        width: height * 4 / 3; height: parent.height - 32
        model: entry.slot.portrait
    }
    Row {
        anchors { left: parent.left; leftMargin: 4; bottom: parent.bottom; bottomMargin: 22 }
        spacing: -4
        Repeater {
            model: entry.slot.loads
            Picture { required property string modelData; path: modelData; height: 18 }
        }
    }
    Label {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 4 }
        model: entry.slot.price_text
        kind: "small"
        color: Style.brassHigh
        weight: Font.Bold
    }
    Button {
        anchors { right: parent.right; top: parent.top; margins: -2 }
        width: 26; height: 26
        model: entry.slot.remove
        Icon { anchors.centerIn: parent; name: "close"; size: 13 }
    }
}
