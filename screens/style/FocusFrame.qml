import QtQuick

// Shows which control the keyboard works on.
Rectangle {
    anchors.fill: parent
    anchors.margins: -3
    color: "transparent"
    radius: Style.round + 2
    border { width: 2; color: Style.brassHigh }
}
