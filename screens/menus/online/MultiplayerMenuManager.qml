import QtQuick
import ".."
import "../../style"

// The frame of the online menu, in which its screens lie (OnlinePage). Its heading names the player who is logged in.
Item {
    id: hub
    required property QtObject panel
    enabled: Desk.modals.length === 0

    MenuFrame {
        anchors.fill: parent
        panel: hub.panel
        title: qsTr("btn-multiplayer")
        iconName: "people"
        widest: 1280

        Row {
            anchors {
                right: parent.right; rightMargin: hub.height < Style.low ? 48 : 32
                bottom: parent.top; bottomMargin: hub.height < Style.low ? 15 : 23
            }
            spacing: 6
            Label {
                anchors.verticalCenter: parent.verticalCenter
                model: hub.panel.version_text
                visible: hub.width > 900
                kind: "small"
                rightPadding: 8
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                model: hub.panel.username_text
                weight: Font.Medium; color: Style.brassHigh
                wrapMode: Text.NoWrap
            }
            Avatar { anchors.verticalCenter: parent.verticalCenter; model: hub.panel.avatar; size: 32 }
            Button {
                width: 32; height: 32; model: hub.panel.chat_button; iconName: "chat"
                PresenceDot {
                    readonly property QtObject news: hub.panel.chatNews
                    x: 22; y: -3; visible: news.visible; color: Style.tones[news.tone] || Style.signal
                }
            }
            Button { width: 32; height: 32; model: hub.panel.accountSettings_button; iconName: "gear" }
            Button { width: 32; height: 32; model: hub.panel.ping_button; iconName: "radar" }
            Button { width: 32; height: 32; model: hub.panel.logout_button; iconName: "door" }
        }
    }
}
