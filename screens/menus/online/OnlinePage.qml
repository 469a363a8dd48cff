import QtQuick
import "../../style"

// A screen inside the online menu's frame.
Item {
    id: page
    required property QtObject panel  // an OnlineScreen
    readonly property bool isLow: height < Style.low
    readonly property int edge: isLow ? 16 : 54  // the frame's margin and padding
    readonly property int room: isLow ? 10 : 18
    property Item first  // the field that gets the keyboard first
    default property alias content: keys.data

    enabled: Desk.modals.length === 0
    function begin() { if (visible && first && !isLow) Qt.callLater(first.forceActiveFocus) }
    onVisibleChanged: Qt.callLater(begin)
    Component.onCompleted: Qt.callLater(begin)

    ArrowKeys {
        id: keys
        anchors {
            horizontalCenter: parent.horizontalCenter
            top: parent.top; topMargin: page.edge + 50; bottom: parent.bottom; bottomMargin: page.edge
        }
        width: Math.min(parent.width - 2 * (page.edge - page.room), 1280) - 2 * page.room
    }
    Rectangle {
        anchors.centerIn: keys
        z: 1
        visible: page.panel.loadingIndicator.visible
        width: 76; height: 76; radius: 38
        color: Style.steelDeep
        border { width: 1; color: Style.brass }
        LoadingWheel { anchors.centerIn: parent; size: 52; color: Style.brassHigh }
    }
}
