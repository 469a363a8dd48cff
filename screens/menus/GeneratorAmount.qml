import QtQuick
import "../style"

// How much of one kind of terrain the land has.
Item {
    id: amount
    required property QtObject row

    height: 34
    Label {
        anchors { left: parent.left; right: slider.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
        model: amount.row.name
        kind: "small"; color: Style.chalk
    }
    Slider {
        id: slider
        anchors { right: percent.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
        width: amount.width * 0.44; height: 34
        model: amount.row.slider
    }
    Label {
        id: percent
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 46
        model: amount.row.text
        kind: "small"; color: Style.chalk
        horizontalAlignment: Text.AlignRight
    }
}
