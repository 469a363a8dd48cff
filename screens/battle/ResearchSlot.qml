import QtQuick
import "../style"

// A class of units on the timeline: on brass once it is known, dark while older classes have to come first.
Item {
    id: tile
    property QtObject slot
    property bool isShown
    readonly property bool isKnown: slot.state === 0
    readonly property bool isUnderWay: slot.state === 1
    readonly property bool isLocked: slot.state === 3

    height: 104
    Button { anchors.fill: parent; model: tile.slot.button; lit: hovered || tile.isShown }
    Rectangle {  // a known class lies flat in the panel, since there is nothing left to press
        anchors.fill: parent; radius: 3
        visible: tile.isKnown && !tile.isShown
        color: Style.steelDeep
        border { width: 1; color: Style.steelEdge }
    }
    Item {
        anchors.fill: parent
        opacity: tile.isLocked ? 0.5 : 1
        Portrait {
            anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: 2 }
            width: 58; height: 58
            model: tile.slot.portrait
        }
        Label {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 4; bottomMargin: tile.isUnderWay ? 13 : 6 }
            height: 38
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
            model: tile.slot.unitName_text
            kind: "small"
            color: Style.chalk
            wrapMode: Text.WordWrap
            fontSizeMode: Text.Fit
            minimumPixelSize: 11
            lineHeight: 0.92
        }
    }
    Icon {
        anchors { right: parent.right; top: parent.top; margins: 5 }
        visible: tile.isKnown
        name: "check"; size: 17; color: Style.brassHigh
    }
    Icon {
        anchors { right: parent.right; top: parent.top; margins: 5 }
        visible: tile.isLocked
        name: "lock"; size: 16; color: Style.chalkDim
    }
    Label {
        anchors { right: parent.right; top: parent.top; margins: 5 }
        model: tile.slot.progress_text
        kind: "small"; weight: Font.Bold; color: Style.brassHigh
    }
    Progress {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 5 }
        height: 7
        model: tile.slot.progress_slider
        tone: Style.brassHigh
    }
}
