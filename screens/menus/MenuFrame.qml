import QtQuick
import "../style"

// The frame of a panel of the main menu. It covers the menu; what stands inside fills the room below its heading.
Item {
    id: frame
    required property QtObject panel  // a MenuPanel
    property string title
    property string iconName
    property int widest: 1280
    property int above: 0  // the height of a line above the panel that stays in use
    readonly property bool isLow: height < Style.low
    readonly property int edge: isLow ? 6 : 36
    default property alias content: keys.data
    property alias around: keys.around

    Veil { anchors.topMargin: frame.above; color: Qt.alpha("#0c1114", 0.45) }
    Frame {
        anchors {
            horizontalCenter: parent.horizontalCenter
            top: parent.top; topMargin: Math.max(frame.edge, frame.above + 6); bottom: parent.bottom
            margins: frame.edge
        }
        width: Math.min(parent.width - 2 * frame.edge, frame.widest)
        implicitHeight: 0
        padding: frame.isLow ? 10 : 18
        title: frame.title
        iconName: frame.iconName
        closes: true
        onCloseAsked: frame.panel.GoBack()

        ArrowKeys { id: keys; anchors.fill: parent }
    }
}
