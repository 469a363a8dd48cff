import QtQuick

// A sheet of paper: what somebody says.
Rectangle {
    color: Style.paper
    radius: 2
    border { width: 1; color: Style.paperEdge }
    Shadow {}
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }  // not for the map
}
