import QtQuick

// Dims what lies below and keeps the pointer from it.
Item {
    anchors.fill: parent

    Rectangle { anchors.fill: parent; color: "black"; opacity: 0.45 }
    MouseArea { anchors.fill: parent; acceptedButtons: Qt.AllButtons; hoverEnabled: true; onWheel: {} }
}
