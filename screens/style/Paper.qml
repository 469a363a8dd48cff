import QtQuick

// A sheet of paper: what somebody says.
Rectangle {
    property bool isLifted: true  // above the table
    color: Style.paper
    radius: 2
    border { width: 1; color: Style.paperEdge }
    Shadow { visible: parent.isLifted }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }  // not for the map
}
