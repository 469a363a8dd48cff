import QtQuick
import "../style"

Item {
    id: chat
    required property QtObject panel

    Frame {
        x: Math.max((parent.width - width) / 2, Math.min(Desk.armyEnd + 8, parent.width - width - 12))
        y: (Desk.isLow ? Style.topBar : Desk.upperFoot) + 12
        width: Math.min(460, parent.width - 24)
        height: Math.min(chat.panel.chat ? 520 : 420, parent.height - y - 12)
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
