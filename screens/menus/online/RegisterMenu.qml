import QtQuick
import "../../style"

SignInPage {
    id: menu
    title: qsTr("btn-create account")
    first: name
    letter: qsTr("txt-pbem description")
    isCovered: panel.eula_container.visible

    TextField { id: name; width: parent.width; model: menu.panel.username_inputfield; iconName: "person" }
    TextField { width: parent.width; model: menu.panel.email_inputfield; iconName: "mail" }
    PasswordField { width: parent.width; model: menu.panel.password_inputfield }
    PasswordField { width: parent.width; model: menu.panel.passwordConfirmation_inputfield }
    Toggle { width: parent.width; model: menu.panel.eula_toggle }
    Row {
        width: parent.width
        spacing: 8
        Button { width: 120; height: 48; model: menu.panel.back_button; iconName: "undo" }
        Button {
            id: create
            width: parent.width - 128; height: 48
            model: menu.panel.register_button
            chosen: true
            // The tooltip stands below the button, since the fields of which it speaks stand above.
            onHoveredChanged: Style.table(create).tipPlace = hovered ? mapToItem(Style.table(create), 0, height + 8) : null
        }
        Button { width: parent.width - 128; height: 48; model: menu.panel.resend_mail_button }
    }

    Loader {
        parent: menu
        anchors.fill: parent
        z: 2
        active: menu.panel.eula_container.visible
        sourceComponent: Item {
            Veil {}
            Paper {
                anchors.centerIn: parent
                width: Math.min(760, parent.width - 40); height: Math.min(760, parent.height - 40)
                ScrollArea {
                    id: area
                    anchors { fill: parent; margins: 28; bottomMargin: 84 }
                    contentHeight: words.height
                    Column {
                        id: words
                        width: area.width - 20
                        spacing: 16
                        Label { width: parent.width; text: qsTr("txt-user agreements"); kind: "title"; color: Style.ink }
                        Label { width: parent.width; text: qsTr("txt-eula"); color: Style.ink }
                        Rule { width: parent.width; color: Style.inkDim }
                        Label { width: parent.width; text: qsTr("multiplayer-eula subject"); kind: "heading"; color: Style.ink }
                        Label {
                            width: parent.width
                            text: qsTr("multiplayer-eula body").replace(/\n/g, "<br>").replace(/\u00a0/g, "&nbsp;")
                            color: Style.ink
                            textFormat: Text.StyledText
                        }
                    }
                }
                Row {
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 20 }
                    spacing: 16
                    Button { width: 180; model: menu.panel.disagreeEULA_button }
                    Button { width: 180; model: menu.panel.acceptEULA_button; chosen: true }
                }
            }
        }
    }
}
