import QtQuick

// Turns while something is on its way.
Icon {
    id: wheel
    property real speed: 180  // degrees a second

    name: "wheel"
    RotationAnimation on rotation { running: wheel.visible; loops: Animation.Infinite; from: 0; to: 360; duration: 360000 / wheel.speed }
}
