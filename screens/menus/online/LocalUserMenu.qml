import QtQuick
import "../../style"

OnlineDialog {
    id: menu
    title: qsTr("tooltip-account settings")
    iconName: "person"
    wide: 620

    Row {
        width: parent.width
        spacing: 18
        Column {
            spacing: 8
            Avatar { model: menu.panel.avatar; size: 128 }
            Button { width: 128; height: 34; model: menu.panel.editAvatar_button }
        }
        Column {
            width: parent.width - 146
            spacing: 8
            Label {
                width: parent.width; height: 34
                model: menu.panel.username_text
                kind: "title"
                wrapMode: Text.NoWrap; elide: Text.ElideRight
            }
            Label { width: parent.width; model: menu.panel.accountCreationDate_text; color: Style.chalkDim }
            Item {
                width: parent.width; height: 34
                Label { anchors.verticalCenter: parent.verticalCenter; text: qsTr("txt-spoken language").trim() }
                Dropdown { anchors.right: parent.right; width: 230; height: 34; model: menu.panel.language_dropdown }
            }
        }
    }
    Item {
        width: parent.width; height: 20
        Label { text: qsTr("txt-user bio").trim() }
        Label { anchors.right: parent.right; model: menu.panel.bioRemainingChar_text; kind: "small" }
    }
    TextField { width: parent.width; model: menu.panel.bio_inputfield; iconName: "pen" }
    Rule { width: parent.width }
    Row {
        width: parent.width
        spacing: 10
        Button { width: (parent.width - 10) / 2; model: menu.panel.changePassword_button; iconName: "lock" }
        Button { width: (parent.width - 10) / 2; model: menu.panel.deleteAccount_button; iconName: "trash" }
    }
}
