import QtQuick

// Dims what lies below and keeps the pointer from it.
Item {
    id: veil
    property alias color: shade.color
    property real above  // the height of a line that stays bright

    anchors.fill: parent

    Rectangle { id: shade; anchors { fill: parent; topMargin: veil.above } color: Qt.rgba(0, 0, 0, 0.45) }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
}
