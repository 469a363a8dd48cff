import QtQuick
import "../style"

// The frame of a panel that covers the map below the upper line. What stands inside fills the room below its heading.
Item {
    id: board
    required property QtObject panel
    property string title
    property string iconName
    property int widest
    property alias start: keys.start
    property alias aside: corner.data  // stands in the heading, beside the close button
    default property alias content: keys.data
    readonly property bool isSmall: width < 1100
    readonly property bool isLow: height < 600
    readonly property int edge: isSmall ? 10 : 16

    anchors { leftMargin: Desk.lessonsEdge; bottomMargin: Desk.lessonsFoot }

    Veil {  // the bar of panels' buttons may lie on the frame
        anchors.topMargin: board.isLow ? 0 : 47
        color: "#90000000"
        enabled: false
        isBesideLessons: true
    }
    Frame {
        id: frame
        anchors {
            horizontalCenter: parent.horizontalCenter
            top: parent.top; topMargin: board.isLow ? 4 : 56
            bottom: parent.bottom; bottomMargin: board.isLow ? 4 : 12
        }
        width: Math.min(board.widest, parent.width - (board.isSmall ? 8 : 32))
        padding: board.edge
        title: board.title
        iconName: board.iconName
        closes: true
        onCloseAsked: board.panel.close.Click()

        ArrowKeys { id: keys; anchors.fill: parent }
    }
    Item {
        id: corner
        anchors { left: frame.left; right: frame.right; rightMargin: 56; top: frame.top }
        height: 56
    }
}
