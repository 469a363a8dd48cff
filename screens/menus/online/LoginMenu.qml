import QtQuick
import "../../style"

SignInPage {
    id: menu
    title: qsTr("btn-multiplayer")
    letter: qsTr("tutorial.content.multiplayer")

    Label { width: parent.width; text: qsTr("txt-sign in"); kind: "heading"; visible: !menu.isNarrow }
    TextField { width: parent.width; model: menu.panel.username_inputfield; iconName: "person" }
    PasswordField { width: parent.width; model: menu.panel.password_inputfield }
    Button { width: parent.width; height: 48; model: menu.panel.login_button; chosen: true }
    Button { width: parent.width; isQuiet: true; model: menu.panel.forgotPassword_button }
    Rule { width: parent.width }
    Button { width: parent.width; isQuiet: true; model: menu.panel.register_button }
}
