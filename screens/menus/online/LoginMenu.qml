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
    Flow {
        id: others
        readonly property int wide: menu.isLow ? (width - spacing) / 2 : width
        width: parent.width
        spacing: parent.spacing
        Button { width: others.wide; isQuiet: true; model: menu.panel.register_button }
        Button { width: others.wide; isQuiet: true; model: menu.panel.hotSeat_button }
    }
}
