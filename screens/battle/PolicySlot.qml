import QtQuick
import "../style"

// A policy on the board: brass when it is in force, dim when the headquarters can't afford it.
Item {
    id: tile
    property QtObject slot
    property bool isShown
    readonly property color writing: slot.isHeld ? Style.ink : Style.chalk

    height: 58
    Button { anchors.fill: parent; model: tile.slot.button; chosen: tile.slot.isHeld; lit: hovered || tile.isShown }
    Item {
        anchors.fill: parent
        opacity: tile.slot.isTooExpensive ? 0.5 : 1
        Rectangle {
            x: 7; anchors.verticalCenter: parent.verticalCenter
            width: Math.min(44, parent.height - 8); height: width; radius: 3
            color: Style.steel
            Picture { anchors { fill: parent; margins: 4 } model: tile.slot.representation_image }
        }
        Label {
            anchors { left: parent.left; right: price.left; leftMargin: 60; rightMargin: 6; verticalCenter: parent.verticalCenter }
            model: tile.slot.policyName_text
            kind: "small"
            color: tile.writing
            height: parent.height - 8
            verticalAlignment: Text.AlignVCenter
            fontSizeMode: Text.Fit
            wrapMode: Text.WordWrap
            minimumPixelSize: 11
            lineHeight: 0.95
        }
        Label {
            id: price
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            model: tile.slot.cost
            visible: !tile.slot.isHeld
            weight: Font.Bold
            color: Style.brassHigh
        }
        Icon {
            anchors { right: parent.right; rightMargin: 8; verticalCenter: parent.verticalCenter }
            visible: tile.slot.isHeld
            name: "check"; size: 20; color: Style.ink
        }
    }
}
