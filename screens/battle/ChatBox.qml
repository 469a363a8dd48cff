import QtQuick
import "../style"

Item {
    id: chat
    required property QtObject panel

    Frame {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.top; topMargin: Style.topBar + 12 }
        width: Math.min(460, parent.width - 24)
        height: Math.min(chat.panel.chat ? 520 : 420, parent.height - Style.topBar - 24)
        title: qsTr("btn-chat")
        iconName: "chat"
        padding: 12
        closes: true
        onCloseAsked: chat.panel.close.Click()
        Loader {
            anchors.fill: parent
            active: Boolean(chat.panel.chat)
            sourceComponent: ChatView { panel: chat.panel.chat }
        }
        RowList {
            visible: !chat.panel.chat
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: writing.top; bottomMargin: Style.gap }
            model: chat.panel.lines
            delegate: Label {
                required property QtObject row
                width: ListView.view.width - 16
                model: row.text
                bottomPadding: 6
            }
        }
        Row {
            id: writing
            visible: !chat.panel.chat
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            spacing: Style.gap
            TextField { model: chat.panel.chat_inputfield; width: parent.width - button.width - Style.gap }
            Button { id: button; model: chat.panel.send }
        }
    }
}
