import QtQuick
import "../style"

// The name of a group of settings, with a line to the edge.
Item {
    property alias text: words.text

    width: parent ? parent.width : 0
    height: 34
    Label { id: words; anchors.verticalCenter: parent.verticalCenter; kind: "heading"; color: Style.brassHigh }
    Rule { anchors { left: words.right; leftMargin: 12; right: parent.right; verticalCenter: parent.verticalCenter } }
}
