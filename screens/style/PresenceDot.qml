import QtQuick

// A dot that tells whether a player is there: filled in colour, or hollow if he isn't.
Rectangle {
    property bool isHere: true
    width: 11; height: 11
    radius: 6
    antialiasing: true
    border { width: 2; color: Qt.darker(color, isHere ? 1.5 : 1) }
    Rectangle { anchors { fill: parent; margins: 2.5 } visible: !parent.isHere; radius: 5; color: Style.steelDeep }
}
