import QtQuick

// A hairline between things. Smooth, so that no scale of the interface loses it.
Rectangle {
    implicitWidth: 100
    implicitHeight: 1
    color: Style.brass
    opacity: 0.4
    antialiasing: true
}
