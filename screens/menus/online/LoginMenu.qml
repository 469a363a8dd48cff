import QtQuick
import "../../style"

SignInPage {
    id: menu
    title: qsTr("btn-multiplayer")
    first: panel.username_inputfield.value ? password : name
    letter: qsTr("tutorial.content.multiplayer")

    Label { width: parent.width; text: qsTr("txt-sign in"); kind: "heading"; visible: !menu.isNarrow }
    TextField { id: name; width: parent.width; model: menu.panel.username_inputfield; iconName: "person" }
    PasswordField { id: password; width: parent.width; model: menu.panel.password_inputfield }
    Button { width: parent.width; height: 48; model: menu.panel.login_button; chosen: true }
    Button { width: parent.width; isQuiet: true; model: menu.panel.forgotPassword_button }
    Rule { width: parent.width }
    Button { width: parent.width; isQuiet: true; model: menu.panel.register_button }
}
