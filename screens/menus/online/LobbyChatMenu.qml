import QtQuick
import "../../style"

// The chat, on the right of the open tab.
GamesPage {
    id: menu
    Frame {
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        width: menu.isNarrow ? parent.width : menu.sideWidth
        title: menu.isLow ? "" : qsTr("btn-chat")
        iconName: "chat"
        padding: 12
        closes: true
        onCloseAsked: menu.panel.close_button.Click()
        ChatView { anchors.fill: parent; panel: menu.panel.chat }
    }
}
