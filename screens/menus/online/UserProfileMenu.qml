import QtQuick
import "../../style"

// What is known of a player, as a page of the army's files.
Modal {
    id: menu
    required property QtObject panel

    component Figure: Column {
        id: figure
        property QtObject model
        readonly property var words: model.text.split(/\s*[:：]\s*/)  // from a text such as "Games won: 12"
        width: 112
        Label {
            width: parent.width
            text: figure.words[figure.words.length - 1]
            kind: "title"; color: Style.ink
            horizontalAlignment: Text.AlignHCenter
        }
        Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: figure.words[0]; kind: "small"; color: Style.inkDim }
    }

    Paper {
        anchors.centerIn: parent
        width: Math.min(560, menu.width - 20)
        height: Math.min(file.height + 60, menu.height - 12)

        Column {
            id: file
            x: 30; y: 28
            width: parent.width - 60
            spacing: 14
            Row {
                spacing: 20
                Avatar { id: picture; model: menu.panel.avatar_image; size: 128; rotation: -1.2 }
                Column {
                    width: file.width - 148
                    spacing: 4
                    Label {
                        width: parent.width - 30
                        model: menu.panel.username_text
                        kind: "title"; color: Style.ink
                        wrapMode: Text.NoWrap; elide: Text.ElideRight
                    }
                    Label { model: menu.panel.banned_indicator; color: Style.signal; weight: Font.Bold }
                    Label { width: parent.width; model: menu.panel.accountCreationDate_text; color: Style.inkDim }
                    Label { width: parent.width; model: menu.panel.lastLogin_text; color: Style.inkDim }
                    Label { width: parent.width; model: menu.panel.language_text; color: Style.inkDim }
                }
            }
            Label { width: parent.width; model: menu.panel.bio_text; color: Style.ink }
            Rule { width: parent.width; color: Style.inkDim }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: 12
                Figure { model: menu.panel.wins_text }
                Figure { model: menu.panel.losses_text }
                Figure { model: menu.panel.forfeits_text }
                Figure { model: menu.panel.turnsPlayed_text }
            }
            Button { anchors.right: parent.right; height: 34; model: menu.panel.report_button; iconName: "flag" }
        }
        Rectangle {  // a stamp on the picture
            visible: menu.panel.banned_indicator.visible
            x: parent.width - width - 26; y: 120
            width: stamp.implicitWidth + 28; height: 44
            rotation: -14
            color: "transparent"
            border { width: 3; color: Style.signal }
            opacity: 0.75
            Label {
                id: stamp
                anchors.centerIn: parent
                text: Style.capitals(menu.panel.banned_indicator.text)
                kind: "heading"; color: Style.signal
            }
        }
        Button {
            anchors { right: parent.right; top: parent.top; margins: 12 }
            width: 34; height: 34
            model: menu.panel.close_button
            iconName: "close"
        }
        LoadingWheel { anchors.centerIn: parent; visible: menu.panel.loadingIndicator.visible; size: 40; color: Style.inkDim }
    }
}
