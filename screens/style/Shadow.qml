import QtQuick

// The shadow of what lies on the table.
Rectangle {
    anchors { fill: parent; topMargin: 5; leftMargin: 3; rightMargin: -3; bottomMargin: -6 }
    z: -1
    radius: Style.round + 2
    color: "black"
    opacity: 0.28
}
