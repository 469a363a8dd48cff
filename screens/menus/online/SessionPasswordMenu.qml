import QtQuick
import "../../style"

OnlineDialog {
    id: menu
    title: qsTr("txt-password")
    first: password
    iconName: "lock"

    Label { width: parent.width; text: qsTr("txt-session password protected"); color: Style.chalkDim }
    PasswordField { id: password; width: parent.width; model: menu.panel.password_inputfield }
    Button { width: parent.width; model: menu.panel.verify_button; chosen: true }
}
