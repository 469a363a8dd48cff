import QtQuick

// The button's icon makes half a turn with each press; a press during a turn adds none.
Button {
    id: button
    iconName: "refresh"
    iconRotation: turn
    property real turn
    onClicked: if (!half.running) half.start()

    NumberAnimation { id: half; target: button; property: "turn"; to: button.turn + 180; duration: 350; easing.type: Easing.InOutSine }
}
