import QtQuick
import "../../style"

// The tabs of the online games. The screens that they open lie below them (GamesPage).
OnlinePage {
    id: menu

    component Tab: Button {
        id: tab
        required property QtObject toggle
        text: toggle.text
        isQuiet: true
        height: 42
        width: name.implicitWidth + (menu.isLow ? 28 : 60)
        onClicked: toggle.Click()
        contentItem: Item {
            Icon {
                id: sign
                x: 14; anchors.verticalCenter: parent.verticalCenter
                visible: !menu.isLow
                name: tab.iconName; size: 20
                color: tab.toggle.value ? Style.brassHigh : Style.chalkDim
            }
            Text {
                id: name
                anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
                text: tab.text
                textFormat: Text.PlainText
                font: Style.text(Style.sizes.text, Font.Medium)
                color: tab.toggle.value ? Style.brassHigh : Style.chalkDim
            }
        }
        Rectangle { y: parent.height - 1; width: parent.width; height: 3; visible: tab.toggle.value; color: Style.brass }
    }

    Row {
        Tab { toggle: menu.panel.joinGameTab_toggle; iconName: "mail" }
        Tab {
            toggle: menu.panel.continueGameTab_toggle; iconName: "hourglass"
            PresenceDot { x: parent.width - 14; y: 4; visible: menu.panel.ownTurn.visible; color: Style.signal }
        }
        Tab { toggle: menu.panel.hostGameTab_toggle; iconName: "flag" }
        Tab { toggle: menu.panel.realtimeMultiplayerTab_toggle; iconName: "people" }
        Tab { toggle: menu.panel.archivedGamesTab_toggle; iconName: "book" }
    }
    Rule { y: 43; width: parent.width }
    Button { anchors.right: parent.right; width: 40; height: 38; model: menu.panel.refresh_button; iconName: "refresh" }
}
