import QtQuick

// A sheet of paper, for texts that somebody writes to the player.
Rectangle {
    property bool isLifted: true  // with a shadow, as above the table
    color: Style.paper
    radius: 2
    border { width: 1; color: Style.paperEdge }
    Shadow { visible: parent.isLifted }
    // So that the map below doesn't hear the mouse.
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
}
